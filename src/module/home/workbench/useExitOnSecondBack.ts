import { useFocusEffect } from "@react-navigation/native";
import { useCallback, useRef } from "react";
import { useBackStep } from "@/component/overlay/useBackStep";
import { toast } from "@/core/look/toast";
import { quitApp } from "@/core/platform/system";

const SECOND_PRESS_MS = 1500;

/** The back button doesn't leave the screen; pressed twice, it leaves the app. */
export function useExitOnSecondBack(): void {
  const hintedAt = useRef(0);
  useFocusEffect(
    useCallback(() => {
      hintedAt.current = 0;
    }, []),
  );
  useBackStep(true, () => {
    // The phone's clock may have been set back meanwhile.
    if (Math.abs(Date.now() - hintedAt.current) <= SECOND_PRESS_MS) return quitApp();
    hintedAt.current = Date.now();
    toast.show("再按一次退出应用", 1);
  });
}
