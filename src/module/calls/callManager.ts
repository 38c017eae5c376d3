import { systemAlert } from "@/component/alert/AppAlert";
import { requestCallPhonePermission, showSettingPermissionAlert } from "@/component/permissions";
import { logFailure } from "@/core/log/failure";
import { nativeModule } from "@/core/platform/nativeModule";
import { CallLimitManager } from "./callLimits";

/** Called once, with true, when the call was placed, and in no other case. */
type OnDone = (placed: boolean) => void;

interface Call {
  number: string;
  /** Without one the phone chooses the SIM card. */
  slotIndex?: number;
  onDone?: OnDone;
}

/** Places calls through the work phone, after checking the number and the call limits. */
export const CallManager = {
  makeCall(number: string, onDone?: OnDone): void {
    void attempt({ number, onDone });
  },
  makeCallWithSim(number: string, slotIndex: number, onDone?: OnDone): void {
    void attempt({ number, slotIndex, onDone });
  },
};

/** The longest wait for a phone that doesn't report what became of a call. */
const ANSWER_MS = 10_000;

/** While one call is checked, asked about or dialled, further presses do nothing. */
let current: Call | undefined;
const release = (call: Call) => {
  if (current === call) current = undefined;
};

async function attempt(call: Call): Promise<void> {
  if (current) return;
  current = call;
  try {
    await makeDirectCall(call);
  } catch (error) {
    logFailure("call", error);
  } finally {
    release(call);
  }
}

async function makeDirectCall(call: Call): Promise<void> {
  const { number, onDone } = call;
  if (!number) return systemAlert("提示", "请输入电话号码");
  if (!(await requestCallPhonePermission())) {
    const message = "拨号权限未授予，可前往设置开启 权限 - 电话 - 允许";
    return showSettingPermissionAlert({ message });
  }
  if (!/^\d+$/.test(number.replace(/\s/g, ""))) return systemAlert("错误", "请输入有效的电话号码");

  await CallLimitManager.init();
  const { pass, message } = CallLimitManager.checkAllLimits(number);
  if (!pass && !(await confirm("拨号限制", message))) return;
  // Checked again: the question may have been open for long.
  if (!(await requestCallPhonePermission())) return showSettingPermissionAlert();

  const unanswered = setTimeout(() => {
    logFailure("call", "the phone hasn't reported what became of it");
    release(call);
  }, ANSWER_MS);
  const failure = await dial(call).finally(() => clearTimeout(unanswered));
  if (failure !== undefined) return systemAlert("拨号失败", failure);
  CallLimitManager.incrementCallCounts(number);
  onDone?.(true);
}

/** Resolves with undefined if the call was placed, else with the phone's reason. */
function dial({ number, slotIndex }: Call): Promise<string | undefined> {
  const phone = nativeModule("PhoneCallModule");
  return new Promise((resolve) => {
    const answer = (placed: boolean, message = "") => resolve(placed ? undefined : message);
    if (!phone?.makeDirectCall || !phone.makeDirectCallWithSim) answer(false, "当前设备不支持拨号");
    else if (slotIndex === undefined) phone.makeDirectCall(number, answer);
    else phone.makeDirectCallWithSim(number, slotIndex, answer);
  });
}

const confirm = (title: string, message: string): Promise<boolean> =>
  new Promise((resolve) =>
    systemAlert(
      title,
      message,
      [
        { text: "取消", onPress: () => resolve(false) },
        { text: "继续拨打", onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );
