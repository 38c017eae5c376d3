/*
 * Turns a Markdown string into native views in two steps: a block reader yields a tree of nodes,
 * and `drawBlocks` gives each top node to a memoised `Block`. Quotes and list items hold blocks
 * themselves and go through `drawBlocks` again, while headings, paragraphs and tables pass their
 * nodes on to the text and table components. Styling and the link handler travel by `LookContext`,
 * which leaves the node as the only prop of a block.
 */
import { memo, useContext, useMemo, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "../Text";
import { theme } from "../theme";
import { LookContext, type MarkdownLook } from "./look";
import { MarkdownTable } from "./MarkdownTable";
import { MarkdownText, textStyles } from "./MarkdownText";
import { createBlockReader, type MarkdownNode } from "./markdownBlocks";

interface MarkdownProps extends MarkdownLook {
  text: string;
  /** Gets the address as it was written. The view itself opens nothing. */
  onLinkPress: (address: string) => void;
}

/**
 * Renders Markdown. While a text grows, only its last block is parsed and rendered again, if
 * `textStyle` and `tableFrame` stay the same objects. The parser is large: import this only from
 * screens that are loaded when they are opened.
 */
export function Markdown(props: MarkdownProps) {
  const { text, textStyle, pictures, columnWidth, tableFrame } = props;
  // The reader remembers the blocks it has finished, so it must live as long as the view. A new
  // one on every render would parse the whole text again.
  const [read] = useState(createBlockReader);
  const blocks = useMemo(() => read(text), [read, text]);

  // `pressLink` reads the handler from this ref at the time of the tap. A caller may therefore
  // pass a new function on each render without changing `look`, which would redraw every component
  // that reads the context, even inside a memoised block.
  const onLinkPress = useRef(props.onLinkPress);
  onLinkPress.current = props.onLinkPress;
  const look = useMemo(() => {
    const pressLink = (address: string) => onLinkPress.current(address);
    return { textStyle, pictures, columnWidth, tableFrame, pressLink };
  }, [textStyle, pictures, columnWidth, tableFrame]);

  return (
    <LookContext.Provider value={look}>
      <View>{drawBlocks(blocks)}</View>
    </LookContext.Provider>
  );
}

/**
 * Appended text doesn't shift the index of earlier blocks, so they keep their keys and stay
 * mounted.
 */
const drawBlocks = (nodes: MarkdownNode[]) =>
  nodes.map((node) => <Block key={node.place} node={node} />);

/**
 * `memo` compares the node by identity. This works because the reader returns the same objects for
 * finished blocks; a copied node would be drawn again.
 */
const Block = memo(function Block({ node }: { node: MarkdownNode }) {
  switch (node.type) {
    case "heading":
      return (
        <View style={styles.heading}>
          <MarkdownText heading nodes={node.children} style={headingStyle(node.tag)} />
        </View>
      );
    case "bullet_list":
    case "ordered_list":
      return <List node={node} />;
    case "blockquote":
      return <View style={styles.quote}>{drawBlocks(node.children)}</View>;
    // The parser ends the content with a line break. One is cut, so a blank last line written in
    // the code remains.
    case "fence":
    case "code_block":
      return (
        <View style={styles.code}>
          <Text selectable style={[textStyles.plain, textStyles.code]}>
            {node.text.replace(/\n$/, "")}
          </Text>
        </View>
      );
    case "hr":
      return <View style={styles.rule} />;
    case "table":
      return <MarkdownTable node={node} />;
    // Paragraphs land here, and so does a type without a case of its own: its children are drawn
    // as inline content.
    default:
      return (
        <View style={styles.paragraph}>
          <MarkdownText nodes={node.children} />
        </View>
      );
  }
});

function List({ node }: { node: MarkdownNode }) {
  const { textStyle } = useContext(LookContext);
  // The parser sets `start` only if it isn't 1. A list that begins with 3 gives its items, at
  // places 0 and 1, the markers "3." and "4.".
  const first = Number(node.attributes.start ?? 1);
  return (
    <View role="list">
      {node.children.map((item) => (
        <View key={item.place} role="listitem" style={styles.item}>
          <Text style={[textStyles.plain, textStyle, styles.marker]}>
            {node.type === "ordered_list" ? `${first + item.place}.` : "•"}
          </Text>
          <View style={styles.itemBody}>{drawBlocks(item.children)}</View>
        </View>
      ))}
    </View>
  );
}

const HEADING_SIZES: Record<string, number> = { h1: 20, h2: 18, h3: 16 };

/**
 * An `h1` gets size 20 and line height 28; `h4` to `h6` get 15 and 23. `MarkdownText` applies this
 * after the caller's `textStyle`, so the heading's size wins.
 */
function headingStyle(tag: string) {
  const fontSize = HEADING_SIZES[tag] ?? 15;
  return { fontSize, lineHeight: fontSize + 8, fontWeight: "700" } as const;
}

const styles = StyleSheet.create({
  paragraph: { marginVertical: theme.space.xs },
  heading: { marginTop: theme.space.s, marginBottom: theme.space.xs },
  item: { flexDirection: "row" },
  marker: { minWidth: 20, flexShrink: 0, marginTop: theme.space.xs, paddingRight: theme.space.xs },
  itemBody: { flexGrow: 1, flexShrink: 1 },
  quote: {
    marginVertical: theme.space.xs,
    paddingHorizontal: theme.space.m,
    borderLeftWidth: 3,
    borderLeftColor: theme.color.textHint,
    backgroundColor: theme.color.inset,
  },
  code: {
    marginVertical: theme.space.xs,
    padding: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  rule: { height: 1, marginVertical: theme.space.s, backgroundColor: theme.color.line },
});
