import { useEffect, useState } from "react";
import { onKeyboardChange } from "@/core/platform/keyboard";

/** Whether the software keyboard is open, for components that make room for it. */
export function useIsTyping(): boolean {
  const [isTyping, setIsTyping] = useState(false);
  useEffect(() => onKeyboardChange((height) => setIsTyping(height > 0)), []);
  return isTyping;
}
