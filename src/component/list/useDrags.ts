import type { ScrollViewProps } from "react-native";

export type Drags = Pick<ScrollViewProps, "onScrollBeginDrag" | "onScrollEndDrag" | "onTouchEnd">;

/** The props by which a scrolling view reports the user's drags. The phone calls them itself. */
export const useDrags = (drags: Drags): Drags => drags;
