import { useState } from "react";
import {
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
} from "react-native";
import { Button } from "@/component/button/Button";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";

interface CollapsibleTextProps {
  text: string;
  /** Kept by the owner, so that it stays with the record when the row is recycled. */
  expanded: boolean;
  onExpand: () => void;
  collapsedHeight?: number;
  textStyle?: StyleProp<TextStyle>;
}

const FOLDED_LINES = 5;

/** A long text shows its first lines and "全文", which unfolds it for good. */
export const CollapsibleText = (props: CollapsibleTextProps) => (
  <MeasuredText key={props.text} {...props} />
);

function MeasuredText({ text, expanded, collapsedHeight = 90, ...props }: CollapsibleTextProps) {
  const [height, setHeight] = useState<number>();
  const isTall = height !== undefined && height > collapsedHeight;
  // Folded until it is measured, so that the rows below don't jump up.
  const isFolded = !expanded && (isTall || height === undefined);
  const look = [styles.text, props.textStyle];
  // A page of a pager is first laid out without a width.
  const measure = ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
    if (layout.width > 0) setHeight(Math.round(layout.height));
  };
  return (
    <View style={styles.box}>
      <Text
        selectable
        numberOfLines={isFolded ? FOLDED_LINES : undefined}
        style={[look, isFolded && { maxHeight: collapsedHeight }]}
      >
        {text}
      </Text>
      {height === undefined && (
        <View aria-hidden style={styles.twin} onLayout={measure}>
          <Text style={look}>{text}</Text>
        </View>
      )}
      {isTall && !expanded && (
        <Button
          text="全文"
          style={reach(13, 10)}
          textStyle={styles.more}
          onPress={props.onExpand}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { gap: theme.space.xs },
  text: { fontSize: 12, lineHeight: 18, color: theme.color.textHint, overflow: "hidden" },
  /** The whole text at the same width, invisible, to measure its height. */
  twin: { position: "absolute", top: 0, left: 0, right: 0, opacity: 0, pointerEvents: "none" },
  more: { fontSize: 12, lineHeight: 18 },
});
