import type { ScrollViewProps } from "react-native";

export type Drags = Pick<ScrollViewProps, "onScrollBeginDrag" | "onScrollEndDrag" | "onTouchEnd">;

/** The props by which a scrolling view tells of the user's drags. The phone raises them itself. */
export const useDrags = (drags: Drags): Drags => drags;
