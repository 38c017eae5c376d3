/*
 * Draws the current toast in the centre of a layer that fills its parent. The layer stays mounted
 * while there is no toast, and a toast only adds the box inside it. The text is also the key of
 * the boundary, so a different text mounts a fresh one.
 */
import { observer } from "mobx-react-lite";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { toast } from "@/core/look/toast";
import { asText } from "@/core/reading/answer";
import { Boundary } from "./Boundary";
import { Text } from "./Text";
import { theme } from "./theme";

/** Shows the app's toast above everything else; touches pass through it. */
export const ToastHost = observer(() => {
  // Reading `current` here, inside the observer, is what makes a new toast redraw the component. A
  // loading toast may have an empty text: then only the spinner is drawn, and it carries the label
  // instead.
  const { current } = toast;
  return (
    <View style={[StyleSheet.absoluteFill, styles.host]} role="status" aria-live="polite">
      {current && (
        <Boundary key={asText(current.text)}>
          <View style={styles.box}>
            {current.kind === "loading" && (
              <ActivityIndicator
                color={theme.color.textOnAccent}
                accessibilityLabel={current.text ? undefined : "加载中"}
              />
            )}
            {current.kind === "success" && <Text style={styles.tick}>✓</Text>}
            {current.text !== "" && <Text style={styles.text}>{current.text}</Text>}
          </View>
        </Boundary>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  host: { alignItems: "center", justifyContent: "center", pointerEvents: "none" },
  box: {
    maxWidth: 280,
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.m,
    gap: theme.space.s,
    alignItems: "center",
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.toast,
  },
  text: { fontSize: theme.font.body, lineHeight: 20, color: "#fff", textAlign: "center" },
  tick: { fontSize: 24, lineHeight: 28, color: "#fff" },
});
