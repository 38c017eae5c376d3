/*
 * Draws a reply's own words and, in an inset below, the message it quotes. Whether the quoted
 * picture has an address decides the form of the inset: a pressable thumbnail that hands the
 * address to `onImagePress`, or a still placeholder. The sender and summary are the same element
 * in both forms.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { ChatIcon } from "../ChatIcon";
import { AMBER, GREY } from "../look";
import { common } from "./layout";
import { QUOTED_PICTURE, type QuotedMessage } from "./presentation";

interface QuoteCardProps {
  title: string;
  quote: QuotedMessage;
  /**
   * May be undefined; a press on the thumbnail then does nothing.
   */
  onImagePress: ((url: string) => void) | undefined;
}

const NO_PICTURE = "引用图片暂不可用";

/** A reply, and below it the message that it quotes. */
export function QuoteCard({ title, quote, onImagePress }: QuoteCardProps) {
  // Empty in two cases: the quote is not a picture with a valid id, or `getHttpImgUrl` gives no
  // address for it. Both lead to the placeholder.
  const url = quote.imageAvailable ? getHttpImgUrl(quote.docId) : "";
  // The note depends on the summary being exactly the default that `quotedMessage` puts in for a
  // picture without words. A picture that came with a summary of its own shows that and no note.
  const texts = (
    <View style={common.texts}>
      <Text numberOfLines={1} style={common.small}>
        {quote.sender ? `引用：${quote.sender}` : "引用消息"}
      </Text>
      <Text numberOfLines={3} style={styles.summary}>
        {quote.summary}
      </Text>
      {!url && quote.summary === QUOTED_PICTURE && (
        <Text style={[common.small, styles.note]}>{NO_PICTURE}</Text>
      )}
    </View>
  );
  return (
    <View style={[common.card, styles.card]}>
      <Text style={styles.words}>{title}</Text>
      {url ? (
        <Pressable
          role="button"
          aria-label="查看被引用的商品图片"
          style={({ pressed }) => [common.inset, common.head, pressed && common.pressed]}
          onPress={() => onImagePress?.(url)}
        >
          <Image source={url} resizeMode="cover" style={styles.picture} />
          {texts}
        </Pressable>
      ) : (
        <View role="group" aria-label={NO_PICTURE} style={[common.inset, common.head]}>
          <View style={[styles.picture, styles.placeholder]}>
            <ChatIcon name="picture" size={20} color={GREY} />
          </View>
          {texts}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { paddingBottom: theme.space.m },
  words: { fontSize: 15, lineHeight: 22, color: theme.color.text },
  picture: { width: 42, height: 42, borderRadius: theme.radius.s },
  placeholder: { alignItems: "center", justifyContent: "center", backgroundColor: "#E3E6EB" },
  summary: { fontSize: theme.font.subhead, lineHeight: 19, color: theme.color.text },
  note: { color: AMBER },
});
