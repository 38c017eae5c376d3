import { type ComponentType, type FunctionComponent, useEffect, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { logFailure } from "@/core/log/failure";
import type { ScreenLoader } from "@/core/navigation/routeTable";
import { Boundary } from "./Boundary";
import { Text } from "./Text";

/**
 * A screen whose code is loaded when it is first opened. A failed load, as in the browser on a bad
 * network, can be tried again.
 */
export function lazyScreen<Props extends object = object>(
  load: ScreenLoader,
): ComponentType<Props> {
  let loaded: ComponentType<object> | undefined;

  // biome-ignore lint/correctness/noComponentHookFactories: made once for each route, when it is listed
  return function LazyScreen(props: Props) {
    const [Screen, setScreen] = useState(() => loaded);
    const [attempt, setAttempt] = useState(0);
    const [failed, setFailed] = useState(false);

    // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt loads again
    useEffect(() => {
      if (Screen) return;
      let gone = false;
      setFailed(false);
      loadScreen(load).then(
        (component) => {
          loaded = component;
          if (!gone) setScreen(() => component);
        },
        (error) => {
          logFailure("loading a screen", error);
          if (!gone) setFailed(true);
        },
      );
      return () => {
        gone = true;
      };
    }, [Screen, attempt]);

    if (Screen) {
      return (
        <Boundary fallback={(retry) => <Failure onRetry={retry} />}>
          <Screen {...props} />
        </Boundary>
      );
    }
    if (failed) return <Failure onRetry={() => setAttempt(attempt + 1)} />;
    return (
      <View style={styles.center}>
        <LateIndicator />
      </View>
    );
  };
}

/** On the phone, importing a file that throws can give undefined instead of failing. */
async function loadScreen(load: ScreenLoader): Promise<ComponentType<object>> {
  const component = await load();
  if (!component) throw new Error("the load gave no screen");
  return component as FunctionComponent<object>;
}

const Failure = ({ onRetry }: { onRetry: () => void }) => (
  <View style={styles.center}>
    <Pressable role="button" style={styles.retry} onPress={onRetry}>
      <Text style={styles.text}>页面加载失败，点击重试</Text>
    </Pressable>
  </View>
);

/** Most screens load at once: a flashing spinner would only distract. */
function LateIndicator() {
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), 300);
    return () => clearTimeout(timer);
  }, []);
  return isLate && <ActivityIndicator accessibilityLabel="加载中" />;
}

const styles = StyleSheet.create({
  center: { flex: 1, alignItems: "center", justifyContent: "center" },
  retry: { minHeight: 44, justifyContent: "center", paddingHorizontal: 20 },
  text: { fontSize: 15 },
});
