/*
 * Draws inline nodes as nested `Text`, with pictures placed between the pieces of text. If
 * pictures are wanted, `MarkdownText` first replaces those it mustn't fetch, then cuts the nodes
 * into runs that end at a picture, and draws each run's words followed by its pictures. `Span`
 * walks down through the marks and reports taps to `pressLink` from the context, while `Picture`
 * finds out the size of its image after it is mounted.
 */
import { Fragment, type ReactNode, useContext, useEffect, useState } from "react";
import { Image as NativeImage, type StyleProp, StyleSheet, type TextStyle } from "react-native";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { isCompanyPicture } from "@/core/settings/companyPages";
import { Image } from "../Image";
import { Text } from "../Text";
import { theme } from "../theme";
import { LookContext } from "./look";
import type { MarkdownNode } from "./markdownBlocks";

interface MarkdownTextProps {
  nodes: MarkdownNode[];
  style?: StyleProp<TextStyle>;
  heading?: boolean;
}

/** The content of a paragraph, a heading or a cell. A picture takes a line of its own. */
export function MarkdownText({ nodes, style, heading }: MarkdownTextProps) {
  const { textStyle, pictures } = useContext(LookContext);
  // Without `pictures` all nodes form one run. A run without words gets no `Text`, so a picture
  // alone has no empty line above it. Only the last run can be empty, which keeps the key "empty"
  // unique.
  return (pictures ? cutAfterPictures(withOwnPictures(nodes)) : [nodes]).map((run) => (
    <Fragment key={run[0]?.place ?? "empty"}>
      {run.some(hasWords) && (
        <Text role={heading ? "heading" : undefined} style={[textStyles.plain, textStyle, style]}>
          {drawSpans(run)}
        </Text>
      )}
      {pictures &&
        run
          .flatMap(picturesIn)
          .map((node) => <Picture key={`${node.place} ${node.attributes.src}`} node={node} />)}
    </Fragment>
  ));
}

/**
 * Turns each picture into a link that mustn't be fetched unasked: one from outside the company, or a
 * call. Inside a link, only its text is left.
 */
const withOwnPictures = (nodes: MarkdownNode[], isLinked = false): MarkdownNode[] =>
  nodes.map((node) => {
    const { type, children } = node;
    if (type !== "image") {
      // Once a link has been entered, `isLinked` stays true for everything below it, however deep
      // the marks are nested.
      return { ...node, children: withOwnPictures(children, isLinked || type === "link") };
    }
    const src = String(node.attributes.src ?? "");
    if (isCompanyPicture(src)) return node;
    const words = { ...node, type: "text", text: pictureName(node), children: [] };
    // `![a](u)` becomes a link to `u` that reads "a". In `[![a](u)](v)` just the text "a" is left,
    // so a tap on it goes to `v`.
    return isLinked
      ? words
      : { ...node, type: "link", attributes: { href: src }, children: [words] };
  });

/**
 * An alternative text of nothing but blanks counts as missing.
 */
const pictureName = ({ text }: MarkdownNode): string => text.trim() || "图片";

const picturesIn = (node: MarkdownNode): MarkdownNode[] =>
  node.type === "image" ? [node] : node.children.flatMap(picturesIn);

/**
 * An image's `text` is its alternative text and doesn't count as words. Breaks have no text
 * either, so a run of breaks draws nothing.
 */
const hasWords = (node: MarkdownNode): boolean =>
  node.type !== "image" && (node.text.trim() !== "" || node.children.some(hasWords));

const isBreak = ({ type }: MarkdownNode) => type === "softbreak" || type === "hardbreak";

/**
 * Drops the breaks on both sides of a picture, which has its own line anyway. Text, break,
 * picture, break, text becomes two runs: text with picture, then text. A picture nested in a mark
 * or link ends the run too, and one at the very end leaves an empty run behind it.
 */
function cutAfterPictures(nodes: MarkdownNode[]): MarkdownNode[][] {
  let run: MarkdownNode[] = [];
  const runs = [run];
  for (const node of nodes) {
    const isPicture = picturesIn(node).length > 0;
    const last = run.at(-1);
    if (isPicture && last && isBreak(last)) run.pop();
    if (last || !isBreak(node)) run.push(node);
    if (isPicture) {
      run = [];
      runs.push(run);
    }
  }
  return runs;
}

const drawSpans = (nodes: MarkdownNode[]): ReactNode[] =>
  nodes.map((node) => <Span key={node.place} node={node} />);

function Span({ node }: { node: MarkdownNode }): ReactNode {
  const { pressLink } = useContext(LookContext);
  if (isBreak(node)) return "\n";
  switch (node.type) {
    case "strong":
    case "em":
    case "s":
      return <Text style={styles[node.type]}>{drawSpans(node.children)}</Text>;
    case "code_inline":
      return <Text style={[textStyles.code, styles.inset]}>{node.text}</Text>;
    case "link":
      return (
        <Text
          role="link"
          style={styles.link}
          onPress={() => pressLink?.(String(node.attributes.href ?? ""))}
        >
          {drawSpans(node.children)}
        </Text>
      );
    // `MarkdownText` draws the picture below the run's text; without `pictures` it is left out
    // altogether.
    case "image":
      return null;
    default:
      return node.text;
  }
}

/**
 * Mounted only for images that `withOwnPictures` has left in place, since this component requests
 * its address at once.
 */
function Picture({ node }: { node: MarkdownNode }) {
  const address = String(node.attributes.src ?? "");
  const [size, setSize] = useState({ width: 160, aspectRatio: 4 / 3 });
  useEffect(() => {
    // Turns false when the address changes or the picture is unmounted, so that a late answer
    // can't set the size of an older picture.
    let shown = true;
    const measured = (width: number, height: number) => {
      // A zero would make the ratio useless. An image of 800 by 600 gets width 800 and ratio 4/3;
      // `maxWidth` then narrows it to the space there is, and the height follows.
      if (shown && width > 0 && height > 0) setSize({ width, aspectRatio: width / height });
    };
    // A picture that fails to load keeps the size of its placeholder.
    if (address) NativeImage.getSize(fetchAddress(address), measured, () => {});
    return () => {
      shown = false;
    };
  }, [address]);
  return (
    <Image
      source={address}
      aria-label={pictureName(node)}
      resizeMode="contain"
      style={[styles.picture, size]}
    />
  );
}

export const textStyles = StyleSheet.create({
  plain: { fontSize: theme.font.body, lineHeight: 20, color: theme.color.text },
  code: { fontFamily: "monospace", fontSize: theme.font.subhead },
});

const styles = StyleSheet.create({
  strong: { fontWeight: "700" },
  em: { fontStyle: "italic" },
  s: { textDecorationLine: "line-through" },
  inset: { backgroundColor: theme.color.inset },
  link: { color: theme.color.accent, textDecorationLine: "underline" },
  picture: { maxWidth: "100%", marginVertical: theme.space.xs, borderRadius: theme.radius.s },
});
