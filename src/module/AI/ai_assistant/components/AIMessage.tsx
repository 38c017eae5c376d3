/*
 * Draws one chat item: the bubble fades in once, and its form follows from the item's type.
 * Questions stand on the right with their pictures, thoughts and answers share a bubble on the
 * left, and a "timeline" item becomes a divider. An answer is shown as a card if `cardIn` finds
 * one in its text, otherwise as Markdown. Presses leave through the handlers in `MessageActions`,
 * which the parent supplies.
 */
import { memo, useEffect, useState } from "react";
import { Animated, Pressable, type TextStyle, View } from "react-native";
import { Boundary } from "@/component/Boundary";
import { Image } from "@/component/Image";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useNativeDriver } from "@/core/platform/animation";
import type { UploadedImage } from "../../bot/CozeSSESvc";
import type { AIChatItem } from "../chatItems";
import { cardIn } from "./card";
import { DetailCardView } from "./DetailCardView";
import type { LinkHandler } from "./links";
import { ANSWER_COLOR, createStyleWithScale } from "./look";
import { MarkdownRenderer } from "./MarkdownRenderer";
import { useStayAtEnd } from "./useStayAtEnd";

export interface MessageActions {
  onLinkPress: LinkHandler;
  onPreviewImg(uri: string): void;
  /**
   * Gets the table's Markdown source, not a rendered view.
   */
  onOpenFullScreen(table: string): void;
}

type AIMessageProps = Pick<AIChatItem, "type" | "message"> & MessageActions;

/**
 * `memo` compares the props one by one, so a handler created anew in each render of the parent
 * would make every bubble render again.
 */
export const AIMessage = memo(function AIMessage(props: AIMessageProps) {
  // Kept in state so that all renders share one value; a new one would start at 0 and hide the
  // bubble.
  const [opacity] = useState(() => new Animated.Value(0));
  // Runs once per mount. A thought and its answer have the same key in the list, so the change
  // from one to the other doesn't fade in again.
  useEffect(() => {
    const fade = Animated.timing(opacity, { toValue: 1, duration: 200, useNativeDriver });
    fade.start();
    return () => fade.stop();
  }, [opacity]);
  return (
    <Animated.View style={{ opacity }}>
      <Bubble {...props} />
    </Animated.View>
  );
});

function Bubble({ type, message, onPreviewImg, ...actions }: AIMessageProps) {
  // Gives plain text the same shape as a question with pictures, so the code below handles one
  // form.
  const { message: text, imgUris } =
    typeof message === "string" ? { message, imgUris: [] } : message;
  if (type === "user") return <Question text={text} images={imgUris} onPreviewImg={onPreviewImg} />;
  if (type === "timeline") return <Divider text={text} />;
  // Only the answer has a boundary: if its card or Markdown throws, this bubble falls back to the
  // raw text and the rest of the chat stays.
  return (
    <View style={[styles.bubble, styles.left]}>
      {type === "thought" ? (
        <Thought text={text} />
      ) : (
        <Boundary fallback={() => <PlainText text={text} />}>
          <Answer text={text} {...actions} />
        </Boundary>
      )}
    </View>
  );
}

interface QuestionProps extends Pick<MessageActions, "onPreviewImg"> {
  text: string;
  images: UploadedImage[];
}

/**
 * Either part can be absent. The comparison `> 0` matters, since a bare 0 would be rendered as a
 * string outside a `Text`, which React Native doesn't allow.
 */
const Question = ({ text, images, onPreviewImg }: QuestionProps) => (
  <View style={[styles.bubble, styles.right]}>
    {images.length > 0 && (
      <View style={styles.thumbnails}>
        {images.map(({ id, uri }, index) => (
          <Pressable
            key={id}
            role="button"
            aria-label={`查看图片 ${index + 1}`}
            onPress={() => onPreviewImg(uri)}
          >
            <Image source={uri} style={styles.thumbnail} />
          </Pressable>
        ))}
      </View>
    )}
    {text ? <PlainText text={text} look={styles.light} /> : null}
  </View>
);

/**
 * `look` comes last and so overrides the colour or adds a weight to the common text style.
 */
const PlainText = ({ text, look }: { text: string; look?: TextStyle }) => (
  <Text selectable style={[styles.text, look]}>
    {text}
  </Text>
);

/**
 * The reasoning scrolls in a low box of its own; `nestedScrollEnabled` lets Android scroll it
 * inside the message list.
 */
const Thought = ({ text }: { text: string }) => (
  <>
    <Text style={styles.text}>正在思考...</Text>
    <ScrollView {...useStayAtEnd()} nestedScrollEnabled style={styles.reasoning}>
      <PlainText text={text} look={styles.normal} />
    </ScrollView>
  </>
);

/**
 * The card check comes first and sees the whole text at each render. A card takes no
 * `onOpenFullScreen`, which is for tables in Markdown.
 */
function Answer({ text, ...actions }: { text: string } & Omit<MessageActions, "onPreviewImg">) {
  const card = cardIn(text);
  if (card) return <DetailCardView data={card} onLinkPress={actions.onLinkPress} />;
  return <MarkdownRenderer content={text} textStyle={styles.text} {...actions} />;
}

const Divider = ({ text }: { text: string }) => (
  <View style={styles.divider}>
    <View style={styles.line} />
    <Text style={styles.dividerText}>{text}</Text>
    <View style={styles.line} />
  </View>
);

/**
 * Each bubble has one square corner: top left for answers, bottom right for questions.
 */
const styles = createStyleWithScale({
  bubble: { paddingHorizontal: 16, paddingVertical: 10, borderRadius: 22 },
  left: { borderTopLeftRadius: 0, backgroundColor: theme.color.surface },
  right: {
    alignSelf: "flex-end",
    maxWidth: "90%",
    gap: 8,
    borderBottomRightRadius: 0,
    backgroundColor: theme.color.accent,
  },
  text: { fontSize: 14, lineHeight: 20, color: ANSWER_COLOR },
  light: { color: theme.color.textOnAccent },
  normal: { fontWeight: "normal" },
  thumbnails: { flexDirection: "row", flexWrap: "wrap", gap: 10, paddingVertical: 4 },
  thumbnail: { width: 80, height: 80, borderRadius: 8 },
  reasoning: { maxHeight: 80, marginTop: 4 },
  divider: { flexDirection: "row", alignItems: "center", gap: 10, margin: 20 },
  line: { flex: 1, height: 0.5, backgroundColor: theme.color.textHint },
  dividerText: { fontSize: 13, color: theme.color.textSecondary },
});
