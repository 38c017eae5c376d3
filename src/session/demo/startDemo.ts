/*
 * Logs in, hides the splash screen, starts push messages and opens the main stack, strictly in
 * that order. A failure in any of these steps ends the sequence and is turned into an alert, whose
 * wording comes from matching the error's text against a table. The login and the alert are
 * parameters, so a caller can replace both.
 */
import { systemAlert } from "@/component/alert/AppAlert";
import { LoginStore } from "../login/LoginStore";
import type { StartUpNeeds } from "../login/startUp";

type Needs = Pick<StartUpNeeds, "hideSplash" | "startPushMessages" | "openMainStack">;

/** Logs the configured demo account in. When that fails the user is told what to ask for. */
export async function startDemo(
  { hideSplash, startPushMessages, openMainStack }: Needs,
  logIn: () => Promise<unknown> = () => new LoginStore().demoLoginFlow(),
  tell: (title: string, message: string) => void = systemAlert,
): Promise<void> {
  try {
    await logIn();
    hideSplash();
    await startPushMessages();
    openMainStack();
  } catch (error) {
    // The login can fail before the splash is hidden above. When a later step fails, this is the
    // second call.
    hideSplash();
    const [, title, message] = FAILURES.find(([signs]) => signs.test(textOf(error))) ?? UNKNOWN;
    tell(title, message);
  }
}

const UNKNOWN = [/./, "演示配置获取失败", "请检查网络后重试，或联系管理员"] as const;

/** The first match is shown. */
const FAILURES = [
  [/authc_cred_pass_null/, "演示账号未设置密码", "演示账号未在该环境设置密码，请联系管理员"],
  [/workphoneUrl/, "演示配置异常", "未获取到演示服务地址，请联系管理员"],
  [
    /demo_login_disabled|demo_login_mobile_not_allowed/,
    "演示登录未开启",
    "演示登录未开启或该账号未授权，请联系管理员开启演示开关并加白名单",
  ],
] as const;

function textOf(error: unknown): string {
  const { extErrorInfo, message } = (error ?? {}) as {
    extErrorInfo?: { msgId?: string; msg?: string };
    message?: string;
  };
  // Joined, so that a sign is found whether it stands in the message id, the server's message or
  // the error's own.
  return [extErrorInfo?.msgId, extErrorInfo?.msg, message].map((text) => text ?? "").join("");
}
