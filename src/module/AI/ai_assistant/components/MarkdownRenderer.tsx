/*
 * Splits an answer into text and table blocks and renders them in a column. Link addresses that
 * are still arriving are removed before the split, and each block is memoized, so a growing answer
 * only parses the blocks whose content has changed.
 */
import { memo } from "react";
import { type TextStyle, View } from "react-native";
import { Markdown } from "@/component/markdown/Markdown";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ImageButton } from "./ImageButton";
import { followLink, type LinkHandler, withoutOpenAddress } from "./links";
import { createStyleWithScale } from "./look";
import { renderTableMarkdown } from "./renderTableMarkdown";
import { separateTableContent, type TextBlock } from "./tables";

interface MarkdownRendererProps {
  content: string;
  textStyle: TextStyle;
  onLinkPress: LinkHandler;
  onOpenFullScreen(table: string): void;
}

/**
 * `content` is taken out of the props on purpose: they are spread after the block and would
 * otherwise overwrite its own piece with the whole answer.
 */
export const MarkdownRenderer = ({ content, ...props }: MarkdownRendererProps) => (
  <View>
    {separateTableContent(withoutOpenAddress(content)).map((block, place) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a block keeps its place while the answer grows
      <Block key={place} {...block} {...props} />
    ))}
  </View>
);

/**
 * Skipping works only while `textStyle` and the handlers stay the same objects; an inline style
 * would defeat it.
 */
const Block = memo(function Block(props: MarkdownRendererProps & TextBlock) {
  const { type, content, textStyle, onLinkPress, onOpenFullScreen } = props;
  if (type === "text") {
    // Links in text go through `followLink`, while a table gets the handler itself.
    const follow = (address: string) => followLink(address, onLinkPress);
    return <Markdown pictures text={content} textStyle={textStyle} onLinkPress={follow} />;
  }
  return (
    <View style={styles.table}>
      <View style={styles.bar}>
        <Text style={styles.label}>表格</Text>
        <ImageButton
          source="fullScreen"
          imgProps={{ size: 18, color: theme.color.textSecondary }}
          aria-label="全屏查看表格"
          onPress={() => onOpenFullScreen(content)}
        />
      </View>
      {renderTableMarkdown(content, "table", onLinkPress)}
    </View>
  );
});

/**
 * Only the bar's upper corners are round, as the table follows directly below.
 */
const styles = createStyleWithScale({
  table: { marginVertical: 6 },
  bar: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingLeft: 12,
    borderTopLeftRadius: 8,
    borderTopRightRadius: 8,
    backgroundColor: "#EAF0FB",
  },
  label: { fontSize: 13, color: theme.color.textSecondary },
});
