/*
 * Draws one chat message: its body, the transcript control of a voice message and the time, on the
 * left or right by sender. The body's form depends on the message type and on whether there is a
 * document to show; what has no form of its own ends up as a text bubble.
 */
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { AudioPlayback } from "@/component/player/AudioPlayback";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { gradient } from "@/core/platform/gradient";
import type { Id } from "@/core/reading/answer";
import { Type49Card } from "../card/Type49Card";
import { BLUE, GREY } from "../look";
import type { ChatRecordMessage } from "../messages";
import { formatChatContent, formatChatTime } from "./chatText";
import { MessageType, mediaLabel } from "./messageTypes";
import { VoiceTranscript } from "./VoiceTranscript";

interface ChatBubbleProps {
  message: ChatRecordMessage;
  wxContactId: Id;
  /**
   * Gets the address of the pressed picture. Without it a press on a picture does nothing.
   */
  onImagePress?: (url: string) => void;
  /** The message that the chat was opened for. */
  highlighted?: boolean;
  /**
   * Shown only while the message is highlighted.
   */
  highlightLabel?: string;
}

/** One message on its sender's side. Rows are recycled, so all state is keyed by the message. */
export const ChatBubble = memo((props: ChatBubbleProps) => {
  // `memo` compares the props one by one by identity, so a message altered in place would not be
  // drawn again. It has to come as a new object.
  const { message, wxContactId, highlighted, highlightLabel } = props;
  // The empty default serves the transcript's key alone. `Body` reads `docId` from the message
  // itself, where a missing one matters.
  const { msgId, docId = "", voiceTranscript } = message;
  // Any other value, a missing one included, puts the message on the left as received.
  const outgoing = message.isSend === 1;
  const side = outgoing ? styles.right : styles.left;
  const time = formatChatTime(message.msgDate);
  return (
    <View
      role="article"
      aria-label={outgoing ? "发出的消息" : "收到的消息"}
      style={[styles.row, side]}
    >
      <View style={[styles.column, side, highlighted && styles.highlighted]}>
        {highlighted && highlightLabel ? <Text style={styles.label}>{highlightLabel}</Text> : null}
        <Body message={message} outgoing={outgoing} onImagePress={props.onImagePress} />
        {message.type === MessageType.Voice && voiceTranscript !== undefined && (
          <VoiceTranscript
            key={`${wxContactId}/${msgId}/${docId}`}
            wxContactId={wxContactId}
            msgId={msgId}
            savedText={voiceTranscript}
            style={side}
          />
        )}
        {time !== "" && <Text style={styles.time}>{time}</Text>}
      </View>
    </View>
  );
});

type BodyProps = Pick<ChatBubbleProps, "message" | "onImagePress"> & { outgoing: boolean };

/**
 * Tries the special forms first and falls through to the text bubble. Pictures and voice messages
 * need a `docId`: a picture without one can't be loaded, so it shows its label "[图片]" instead.
 */
function Body({ message, outgoing, onImagePress }: BodyProps) {
  const { msgId, type, content, docId, extProps } = message;
  // The key gives each message a card of its own. Without it a card opened for one message would
  // still be open when the row is reused for the next.
  if (type === MessageType.AppMessage || type === MessageType.Quote) {
    return (
      <Type49Card
        key={msgId}
        extProps={extProps}
        fallbackContent={content}
        docId={docId}
        onImagePress={onImagePress}
      />
    );
  }
  if (type === MessageType.File) {
    // The content of a file message is the file's name. Markup is stripped first, so content such
    // as "<x>" reaches the card as an empty name.
    return <Type49Card key={msgId} standaloneFileName={formatChatContent(content)} docId={docId} />;
  }
  if (type === MessageType.Picture && docId) {
    // The same address goes to the thumbnail and to the press handler.
    const url = getHttpImgUrl(docId);
    return (
      <Pressable role="button" aria-label="查看图片" onPress={() => onImagePress?.(url)}>
        <Image key={msgId} source={url} resizeMode="cover" style={styles.picture} />
      </Pressable>
    );
  }
  if (type === MessageType.Voice && docId) {
    // Keyed so that a reused row gets a new player and carries no playback state over from another
    // message.
    return <Voice key={msgId} docId={docId} outgoing={outgoing} />;
  }
  // A label wins over the content: type 10000 with the content "撤回" shows "[系统消息]". Type 9999 has
  // no label, so its content is shown without tags.
  return (
    <View style={[styles.words, outgoing && styles.ownWords]}>
      <Text style={[styles.text, outgoing && styles.ownText]}>
        {mediaLabel(type) || formatChatContent(content)}
      </Text>
    </View>
  );
}

/**
 * The bubble's tail is a small square turned by 45 degrees that sticks out 4 beyond the sender's
 * edge. It comes before the player, so the player is painted over it.
 */
const Voice = ({ docId, outgoing }: { docId: string; outgoing: boolean }) => (
  <View style={[styles.voice, outgoing && styles.ownVoice]}>
    <View style={[styles.pointer, outgoing ? styles.ownPointer : styles.theirPointer]} />
    <AudioPlayback
      data={{ audioId: docId, audioDuration: 0, showPlay: true, compact: true, outgoing }}
      playerStyle={styles.player}
    />
  </View>
);

/**
 * Bubble and player share this width, so that the player fills the bubble exactly.
 */
const VOICE_WIDTH = 170;
/**
 * Bubble and tail must have the same colour, or the tail would stand out as a separate square.
 */
const GREEN = "#A9EA7A";
const { surface, text, textOnAccent } = theme.color;

/**
 * `BLUE` has to be a six-digit hex colour, since the highlight appends "14" to it as an alpha of
 * about 8%. The tail's middle lies at 18 + 5 = 23, half the least height of a voice bubble, so
 * changing one of these moves it off centre.
 */
const styles = StyleSheet.create({
  row: { paddingVertical: 6 },
  left: { alignItems: "flex-start" },
  right: { alignItems: "flex-end" },
  column: { maxWidth: "76%", marginHorizontal: theme.space.m },
  highlighted: {
    maxWidth: "82%",
    padding: theme.space.s,
    borderWidth: 1,
    borderColor: BLUE,
    borderRadius: theme.radius.l,
    backgroundColor: `${BLUE}14`,
  },
  label: {
    marginBottom: 6,
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    fontSize: 11,
    lineHeight: 18,
    color: textOnAccent,
    backgroundColor: BLUE,
  },
  time: { marginTop: theme.space.xs, fontSize: 11, lineHeight: 16, color: GREY },
  words: {
    maxWidth: "100%",
    minHeight: 40,
    paddingHorizontal: theme.space.m,
    paddingVertical: 9,
    borderRadius: theme.radius.l,
    backgroundColor: surface,
  },
  ownWords: { backgroundColor: BLUE, ...gradient([BLUE, "#3293FE"]) },
  text: { fontSize: 15, lineHeight: 22, color: text },
  ownText: { color: textOnAccent },
  picture: { width: 160, height: 160, borderRadius: theme.radius.m },
  voice: { width: VOICE_WIDTH, minHeight: 46, borderRadius: 6, backgroundColor: surface },
  ownVoice: { backgroundColor: GREEN },
  player: { width: VOICE_WIDTH, marginVertical: 0 },
  pointer: {
    position: "absolute",
    top: 18,
    width: 10,
    height: 10,
    transform: [{ rotate: "45deg" }],
  },
  theirPointer: { left: -4, backgroundColor: surface },
  ownPointer: { right: -4, backgroundColor: GREEN },
});
