import { useRef } from "react";

import type { ScrollView } from "@/component/ScrollView";

/**
 * Props that keep the end of a scroll area in view when its content grows, and when the keyboard
 * shrinks the screen.
 */
export function useStayAtEnd() {
  const ref = useRef<ScrollView>(null);
  const toEnd = () => ref.current?.scrollToEnd({ animated: true });
  return { ref, onContentSizeChange: toEnd, onLayout: toEnd };
}
