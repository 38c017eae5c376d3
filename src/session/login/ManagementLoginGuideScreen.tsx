import { useCallback, useEffect, useRef, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { hideSplash } from "@/core/platform/splash";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import { openManagementApp } from "../loginEntry";

const OPEN = "打开客户工作机管理端";

/**
 * Sends the employee to the management app, where this work phone logs in. Opens that app once
 * automatically. When the employee returns to this app, the session check leads to the tabs.
 */
export function ManagementLoginGuideScreen() {
  const { opening, errorText, open } = useManagementApp();

  useEffect(() => {
    hideSplash();
    open();
  }, [open]);

  return (
    <View style={styles.screen}>
      <View style={styles.badge}>
        <Text style={styles.badgeText}>!</Text>
      </View>
      <Text style={styles.title} role="heading">
        请在客户工作机管理端登录
      </Text>
      <Text style={styles.description}>登录完成后返回员工端，系统会自动恢复当前工作机会话。</Text>
      {errorText !== "" && (
        <Text style={styles.error} role="alert">
          {errorText}
        </Text>
      )}
      <Pressable
        style={({ pressed }) => [styles.button, (opening || pressed) && styles.dimmed]}
        role="button"
        aria-label={OPEN}
        aria-busy={opening}
        disabled={opening}
        onPress={() => {
          trackUse(UsageFeature.AUTH_GUIDE);
          open();
        }}
      >
        {opening ? (
          <ActivityIndicator color={theme.color.textOnAccent} />
        ) : (
          <Text style={styles.buttonText}>{OPEN}</Text>
        )}
      </Pressable>
      <Text style={styles.hint}>无需在员工端输入手机号、验证码或密码</Text>
    </View>
  );
}

function useManagementApp() {
  const [opening, setOpening] = useState(false);
  const [errorText, setErrorText] = useState("");
  const isRunning = useRef(false);

  const open = useCallback(async () => {
    if (isRunning.current) return;
    isRunning.current = true;
    setOpening(true);
    setErrorText("");
    try {
      await openManagementApp();
    } catch (error) {
      setErrorText(failureText(error));
    } finally {
      isRunning.current = false;
      setOpening(false);
    }
  }, []);

  return { opening, errorText, open };
}

function failureText(error: unknown): string {
  const { code, message } = (error ?? {}) as { code?: string; message?: string };
  const isMissing =
    code === "MANAGEMENT_APP_NOT_INSTALLED" || message === "MANAGEMENT_APP_LAUNCHER_UNAVAILABLE";
  return isMissing
    ? "暂时无法打开客户工作机管理端，请确认管理端已正确安装"
    : "打开客户工作机管理端失败，请稍后重试";
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 28,
    backgroundColor: theme.color.surface,
  },
  badge: {
    width: 64,
    height: 64,
    marginBottom: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 32,
    backgroundColor: "#2C5DE81A",
  },
  badgeText: { fontSize: 32, lineHeight: 40, fontWeight: "700", color: theme.color.accent },
  title: { fontSize: 20, lineHeight: 28, fontWeight: "700", color: theme.color.text },
  description: {
    marginTop: theme.space.m,
    maxWidth: 230,
    fontSize: theme.font.body,
    lineHeight: 22,
    textAlign: "center",
    color: theme.color.textSecondary,
  },
  error: {
    maxWidth: 270,
    marginTop: theme.space.l,
    fontSize: theme.font.body,
    lineHeight: 20,
    textAlign: "center",
    color: theme.color.danger,
  },
  button: {
    alignSelf: "stretch",
    height: 48,
    marginTop: 32,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.accent,
  },
  dimmed: { opacity: 0.65 },
  buttonText: { fontSize: theme.font.base, fontWeight: "700", color: theme.color.textOnAccent },
  hint: {
    marginTop: theme.space.l,
    fontSize: theme.font.subhead,
    color: theme.color.textHint,
  },
});
