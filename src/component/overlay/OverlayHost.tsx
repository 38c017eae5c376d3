import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { KeyboardAvoidingView, StyleSheet, View } from "react-native";
import { toast } from "@/core/look/toast";
import { Boundary } from "../Boundary";
import { outOfReach } from "./outOfReach";
import { type Layer, LayerContext, overlays } from "./overlays";

/**
 * Wraps the navigator and renders everything that opens above the screens, in one stack:
 * `<OverlayHost><Navigator /></OverlayHost>`, with `<ToastHost />` after it. While something is
 * open, what lies under it can neither be pressed nor read out. Screens and overlays end where the
 * keyboard begins, so that no input hides behind it.
 */
export const OverlayHost = observer(({ children }: { children?: ReactNode }) => {
  const { layers, shown } = overlays;
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.host}>
      <View style={styles.host}>
        <View style={styles.host} {...outOfReach(shown.length > 0)}>
          {children}
        </View>
        {layers.map((layer) => (
          <LayerView
            key={layer.id}
            layer={layer}
            hidden={!shown.includes(layer)}
            covered={layer !== shown.at(-1)}
          />
        ))}
      </View>
    </KeyboardAvoidingView>
  );
});

interface LayerViewProps {
  layer: Layer;
  hidden: boolean;
  covered: boolean;
}

const LayerView = observer(({ layer, hidden, covered }: LayerViewProps) => (
  <View
    style={[StyleSheet.absoluteFill, hidden && styles.hidden]}
    pointerEvents={hidden ? "none" : "box-none"}
    {...outOfReach(covered)}
  >
    <Boundary onFailure={() => closeBroken(layer)}>
      <LayerContext.Provider value={layer}>{layer.content}</LayerContext.Provider>
    </Boundary>
  </View>
));

/** Closes a layer that failed to render: it would block the screen under it. Tells its owner. */
function closeBroken(layer: Layer): void {
  overlays.remove(layer);
  (layer.onOrphaned ?? layer.onBack)();
  toast.show("显示失败，请重试");
}

const styles = StyleSheet.create({
  host: { flex: 1 },
  /** Keeps its size: a list whose rows measure nothing would load and render all of them. */
  hidden: { opacity: 0 },
});
