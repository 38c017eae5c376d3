import { useFocusEffect } from "@react-navigation/native";
import { useCallback } from "react";
import { overlays } from "@/component/overlay/overlays";
import { toast } from "@/core/look/toast";
import { onBackButton } from "@/core/platform/backButton";
import { quitApp } from "@/core/platform/system";

const SECOND_PRESS_MS = 1500;

/** While the screen has the focus, the back button leaves the app when it is pressed twice. */
export function useExitOnSecondBack(): void {
  useFocusEffect(
    useCallback(() => {
      let hintedAt = 0;
      return onBackButton(() => {
        // What was open before the focus came listens behind this screen.
        if (overlays.layers.length > 0) return false;
        if (Date.now() - hintedAt <= SECOND_PRESS_MS) {
          quitApp();
        } else {
          hintedAt = Date.now();
          toast.show("再按一次退出应用", 1);
        }
        return true;
      });
    }, []),
  );
}
