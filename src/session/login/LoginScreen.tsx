/*
 * Shows the login form and carries a successful login on to the main stack. One `LoginStore`, made
 * by the screen and passed to its parts, holds the chosen tab, the inputs and the error message;
 * the parts are observers, so each redraws when what it reads changes. The login button picks the
 * flow that belongs to the tab, then starts push messages and navigates.
 */
import { useNavigation } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useEffect, useRef, useState } from "react";
import { Image, KeyboardAvoidingView, Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { Text, type TextInputHandle } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { OneWrite } from "@/core/async/oneWrite";
import { isRefusal } from "@/core/http/errors";
import { logFailure } from "@/core/log/failure";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_STACK } from "@/core/navigation/routeNames";
import { deviceInfo } from "@/core/platform/device";
import { hideSplash } from "@/core/platform/splash";
import { failureText } from "@/core/reading/failureText";
import background from "@/resource/login/background.jpg";
import { CommonStore } from "../commonStore";
import { startPushMessages } from "../pushMessages";
import { LoginField } from "./LoginField";
import { LoginStore, type LoginTab } from "./LoginStore";

/** Login by phone number and code, or by staff code and password. Only the demo build has it. */
export const LoginScreen = observer(() => {
  // The initializer function keeps one store for the life of the screen; `new LoginStore()`
  // without it would build another at each render.
  const [store] = useState(() => new LoginStore());
  const navigation = useNavigation();

  useEffect(() => {
    hideSplash();
    // The serial number is asked for only after the remembered login has been restored. The one
    // catch covers both steps, so a failed restore skips the serial number and is logged under the
    // same name.
    store
      .restoreLoginMemory()
      .then(CommonStore.getSerialNumber)
      .catch((error) => logFailure("serial number", error));
    // Handed to React without its store, so `dispose` has to work when called as a plain function.
    return store.dispose;
  }, [store]);

  return (
    <View style={styles.screen}>
      <Image source={background} style={styles.background} resizeMode="stretch" />
      <NavigationHeader
        navigation={navigation}
        backgroundColor="transparent"
        statusBarStyle="light-content"
        navigationLeftItem={null}
      />
      <KeyboardAvoidingView behavior="padding" style={styles.fill}>
        <ScrollView contentContainerStyle={styles.form} showsVerticalScrollIndicator={false}>
          <Text style={styles.title} role="heading">
            登录
          </Text>
          <View style={styles.tabs} role="tablist">
            <Tab store={store} tab="captcha" title="验证码登录" />
            <Tab store={store} tab="staff" title="账号密码登录" />
          </View>
          {store.loginTab === "captcha" ? (
            <CodeFields store={store} />
          ) : (
            <StaffFields store={store} />
          )}
          {store.errMessage !== "" && (
            <Text style={styles.error} role="alert">
              {store.errMessage}
            </Text>
          )}
          <LoginButton store={store} />
          <Text style={styles.version}>{deviceInfo().appVersion}</Text>
        </ScrollView>
      </KeyboardAvoidingView>
    </View>
  );
});

interface StoreProps {
  store: LoginStore;
}

const Tab = observer(({ store, tab, title }: StoreProps & { tab: LoginTab; title: string }) => {
  const selected = store.loginTab === tab;
  return (
    <Pressable
      style={styles.tab}
      role="tab"
      aria-selected={selected}
      onPress={() => store.setLoginTab(tab)}
    >
      <Text style={[styles.tabText, selected && styles.selectedText]}>{title}</Text>
      <View style={[styles.underline, selected && styles.selectedUnderline]} />
    </Pressable>
  );
});

const CodeFields = observer(({ store }: StoreProps) => {
  const codeInput = useRef<TextInputHandle>(null);
  // Lets the button know that a code is being sent, in addition to the store's own condition for
  // sending.
  const sending = useOwned(() => new OneWrite());
  const canSend = store.enableGetVerifyCode && !sending.running;
  const sendCode = () =>
    sending.run({
      send: store.sendVerifyCode,
      loading: true,
      // Moves on to the code field, so the user can type the code without tapping it first.
      done: () => codeInput.current?.focus(),
    });

  // While a code is being sent the phone number is locked, which also hides its cross, because
  // `LoginField` shows none on a field that isn't editable.
  return (
    <>
      <LoginField
        placeholder="请输入手机号"
        value={store.account}
        onChangeText={store.setAccount}
        keyboardType="phone-pad"
        maxLength={11}
        editable={!store.sendingVerifyCode}
      />
      <LoginField
        ref={codeInput}
        placeholder="请输入验证码"
        value={store.verifyCode}
        onChangeText={store.setVerifyCode}
        keyboardType="number-pad"
        maxLength={6}
      >
        <Pressable style={styles.sendCode} role="button" disabled={!canSend} onPress={sendCode}>
          <Text style={[styles.sendCodeText, canSend && styles.canSend]}>
            {store.verifyBtnTitle}
          </Text>
        </Pressable>
      </LoginField>
    </>
  );
});

/**
 * Automatic capitals are off for the staff code, as the keyboard would otherwise change its first
 * letter.
 */
const StaffFields = observer(({ store }: StoreProps) => (
  <>
    <LoginField
      placeholder="请输入工号"
      value={store.staffCode}
      onChangeText={store.setStaffCode}
      autoCapitalize="none"
    />
    <LoginField
      placeholder="请输入密码"
      value={store.staffPwd}
      onChangeText={store.setStaffPwd}
      secureTextEntry
    />
  </>
));

const LoginButton = observer(({ store }: StoreProps) => {
  const [isRunning, setIsRunning] = useState(false);

  async function logIn() {
    // The button below is only announced as disabled and dimmed; it still receives presses, so the
    // check has to be made here.
    if (!store.enableLogin || isRunning) return;
    // Noted before the wait: the user can switch tabs while the login runs, and the catch below
    // must judge the login that was sent.
    const isStaff = store.loginTab === "staff";
    setIsRunning(true);
    toast.loading();
    try {
      const data = await (isStaff ? store.staffLoginFlow() : store.login());
      // An error that the flow returns is shown as a toast, while one that it throws goes into the
      // form's message. `finally` runs after this return too, so the button works again.
      if (data?.error) return toast.show(data.error);
      toast.dismiss();
      // Not awaited: a failure here is only logged and doesn't keep the user from the main stack.
      startPushMessages().catch((error) => logFailure("push messages", error));
      // The timer lets this function finish first, so `isRunning` is reset before the navigation
      // starts.
      setTimeout(() => NavigationService.navigate(MAIN_STACK), 0);
    } catch (error) {
      // Only a refused staff login gets the text about a wrong code or password. A refused login
      // by phone code, or a staff login that failed in another way, passes no text of its own.
      const isWrongLogin = isStaff && isRefusal(error);
      store.setErrMessage(failureText(error, isWrongLogin ? "工号或密码错误" : undefined));
      toast.dismiss();
    } finally {
      setIsRunning(false);
    }
  }

  return (
    <Pressable
      style={({ pressed }) => [styles.login, (!store.enableLogin || pressed) && styles.dimmed]}
      role="button"
      aria-disabled={!store.enableLogin || isRunning}
      onPress={logIn}
    >
      <Text style={styles.loginText}>登录</Text>
    </Pressable>
  );
});

/**
 * The background is positioned absolutely, so it takes up no room and the form is drawn over it.
 * The form grows to at least the height of the scroll view, which lets the automatic top margin
 * push the version to the bottom.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: "#1B2F66" },
  background: { position: "absolute", width: "100%", height: "100%" },
  fill: { flex: 1 },
  form: { flexGrow: 1, paddingTop: 40, paddingHorizontal: 28, paddingBottom: 24 },
  title: { fontSize: 30, lineHeight: 40, fontWeight: "bold", color: "#fff" },
  tabs: { flexDirection: "row", gap: 28, marginTop: 28, marginBottom: 20 },
  tab: { minHeight: theme.touch, justifyContent: "center", alignItems: "center", gap: 6 },
  tabText: { fontSize: theme.font.base, lineHeight: 22, color: "#FFFFFF99" },
  selectedText: { fontWeight: "bold", color: "#fff" },
  underline: { width: 28, height: 3, borderRadius: 2 },
  selectedUnderline: { backgroundColor: colors.businessActive },
  sendCode: { height: "100%", justifyContent: "center", paddingHorizontal: theme.space.l },
  sendCodeText: { fontSize: theme.font.body, color: colors.fontGray },
  canSend: { color: theme.color.text },
  error: { fontSize: theme.font.body, lineHeight: 20, color: colors.fontError },
  login: {
    height: 50,
    marginTop: 24,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 25,
    backgroundColor: theme.color.accent,
  },
  dimmed: { opacity: 0.4 },
  loginText: { fontSize: 17, fontWeight: "700", color: "#fff" },
  version: {
    marginTop: "auto",
    paddingTop: 32,
    fontSize: theme.font.caption,
    textAlign: "center",
    color: colors.fontGray,
  },
});
