/*
 * Shows the login form for a test account and leaves its state and rules to a `PartnerLoginStore`.
 * Typing goes to the store's setters, and the observer redraws the fields, the error and the
 * button from what the store then holds. The button and the keyboard's go key both call `submit`.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StatusBar, StyleSheet } from "react-native";
import { useInsets } from "@/component/insets";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { LoginField } from "@/session/login/LoginField";
import { Button } from "./Button";
import { PartnerLoginStore } from "./PartnerLoginStore";

export const PartnerLogin = observer(({ onLoggedIn }: { onLoggedIn(): void }) => {
  // The initializer runs on the first render only, so the typed text survives redraws. The store
  // also keeps the `onLoggedIn` of that first render; a later one is ignored.
  const [store] = useState(() => new PartnerLoginStore(onLoggedIn));
  // The status bar is translucent, so the top inset keeps the form from starting beneath it. The
  // go key isn't held back by the button's `disabled`; `submit` checks `canSubmit` itself.
  return (
    <GradientContainer style={{ paddingTop: useInsets().top }}>
      <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
      <ScrollView contentContainerStyle={styles.form}>
        <Text role="heading" style={styles.title}>
          Lunoa · Pelmar联调
        </Text>
        <Text style={styles.hint}>请使用发给你的Lunoa测试账号</Text>
        <LoginField
          placeholder="测试账号"
          value={store.account}
          onChangeText={store.setAccount}
          autoCapitalize="none"
          editable={!store.submitting}
        />
        <LoginField
          placeholder="密码"
          value={store.password}
          onChangeText={store.setPassword}
          autoCapitalize="none"
          secureTextEntry
          editable={!store.submitting}
          returnKeyType="go"
          onSubmitEditing={store.submit}
        />
        {store.error !== "" && (
          <Text role="alert" style={styles.error}>
            {store.error}
          </Text>
        )}
        <Button
          text={store.submitting ? "登录中…" : "登录"}
          disabled={!store.canSubmit}
          style={styles.submit}
          onPress={store.submit}
        />
      </ScrollView>
    </GradientContainer>
  );
});

const { color, font, space } = theme;

/**
 * The submit button's radius is half its height, which gives it round ends.
 */
const styles = StyleSheet.create({
  form: { paddingTop: 120, paddingHorizontal: 28, paddingBottom: 24 },
  title: { fontSize: 26, lineHeight: 36, fontWeight: "bold", color: color.text },
  hint: { marginTop: space.s, marginBottom: 32, fontSize: font.body, color: color.textSecondary },
  error: { fontSize: font.body, lineHeight: 20, color: color.danger },
  submit: { height: 50, marginTop: space.l, borderRadius: 25 },
});
