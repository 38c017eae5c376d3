/*
 * Draws one follow record: a head with name, time and author, a card with recording, pictures and
 * text, and a line below. What it shows comes from the record in the props, and presses leave
 * through callbacks. Even the unfolding of a long text is kept on the record, so a cell reused for
 * another record shows the right state.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { Icon } from "@/component/Icon";
import { Image } from "@/component/Image";
import { AudioPlayback } from "@/component/player/AudioPlayback";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { formatUtils } from "@/core/date/format";
import { AllCommentsModal } from "./AllCommentsModal";
import { CollapsibleText } from "./CollapsibleText";
import { type CommentType, type FollowRecord, thumbnailsOf } from "./followRecord";

/** The list recycles cells for other records, so a cell has no state and reports everything. */
interface FollowRecordCellProps {
  data: FollowRecord;
  onPlayAudioClick: () => void;
  /**
   * Receives the URL of the pressed picture as `thumbnailsOf` returned it.
   */
  onPictureClick: (url: string) => void;
  /**
   * The owner has to set `isExpanded` on the record in response, otherwise the text stays folded.
   */
  onExpand: () => void;
  /** Makes the head a link. */
  onDetailClick?: (record: FollowRecord) => void;
  /** The cell offers no commenting at present: nothing in it calls this or opens the comments. */
  onCommentClick?: (record: FollowRecord, commentType?: CommentType) => void;
  /** Shop inspections have no day headers, so their time includes the date. */
  from?: "ShopInspectionListScreen";
}

const stayClosed = () => {};

export function FollowRecordCell(props: FollowRecordCellProps) {
  const comments = props.data.commentList ?? [];
  return (
    <View testID="follow-record" style={styles.cell}>
      <Head {...props} />
      <Content {...props} />
      <View style={styles.bar} />
      <AllCommentsModal
        visible={false}
        comments={comments}
        title={`全部评论(${comments.length})`}
        onClose={stayClosed}
      />
    </View>
  );
}

function Head({ data, from, onDetailClick }: FollowRecordCellProps) {
  // A record from 3 March 2024 at 9:05 reads "09:05" under its day header and "24-03-03 09:05"
  // among shop inspections.
  const pattern = from === "ShopInspectionListScreen" ? "YY-MM-DD HH:mm" : "HH:mm";
  const time = formatUtils.dateStr(data.followDate, pattern);
  const lines = (
    <>
      <View style={styles.nameLine}>
        <Text numberOfLines={1} style={styles.name}>
          {data.name}
        </Text>
        {onDetailClick && <Icon name="right" size={14} color={theme.color.textHint} />}
      </View>
      <Text
        style={styles.byline}
      >{`${time}\u00a0\u00a0\u00a0 跟进人：${data.staffName || "-"}`}</Text>
    </>
  );
  // Without a callback the head is a plain view, so a screen reader doesn't announce a link that
  // leads nowhere.
  if (!onDetailClick) return <View style={styles.head}>{lines}</View>;
  return (
    <Pressable role="link" style={styles.head} onPress={() => onDetailClick(data)}>
      {lines}
    </Pressable>
  );
}

function Content({ data, onPlayAudioClick, onPictureClick, onExpand }: FollowRecordCellProps) {
  // A record needn't carry `isExpanded`; until it is set, a long text starts folded.
  const { audioId, followContent, isExpanded = false } = data;
  const pictures = thumbnailsOf(data);
  // These tests mirror the three parts of the card, and without any of them the empty padded box
  // is left out. A new kind of content must be added here as well, or a record with nothing else
  // would show no card.
  if (!audioId && pictures.length === 0 && !followContent) return null;
  return (
    <CardBox style={styles.content}>
      <AudioPlayback
        data={data}
        onPlayAudioClick={onPlayAudioClick}
        playerStyle={styles.recording}
        audioStyle={styles.player}
      />
      {pictures.length > 0 && (
        <View style={styles.pictures}>
          {pictures.map((url, index) => (
            <Pressable
              // biome-ignore lint/suspicious/noArrayIndexKey: a picture can be there twice
              key={index}
              role="button"
              aria-label={`查看图片 ${index + 1}`}
              onPress={() => onPictureClick(url)}
            >
              <Image aria-hidden source={url} style={styles.picture} />
            </Pressable>
          ))}
        </View>
      )}
      {followContent ? (
        <CollapsibleText text={followContent} expanded={isExpanded} onExpand={onExpand} />
      ) : null}
    </CardBox>
  );
}

/**
 * `name` may shrink, so a long one is cut to its single line and the arrow beside it stays
 * visible. `recording` and `player` set margin, border and padding to zero because the card around
 * them already brings its own spacing.
 */
const styles = StyleSheet.create({
  cell: { paddingHorizontal: theme.space.l },
  head: { gap: theme.space.xs, paddingTop: theme.space.m },
  nameLine: { flexDirection: "row", alignItems: "center", gap: theme.space.xs },
  name: { flexShrink: 1, fontSize: 15, fontWeight: "bold", color: theme.color.text },
  byline: { fontSize: theme.font.caption, color: theme.color.textHint },
  content: { gap: 10, marginTop: theme.space.s, paddingHorizontal: theme.space.m },
  recording: { marginVertical: 0 },
  player: { borderWidth: 0, paddingHorizontal: 0, paddingVertical: 0 },
  pictures: { flexDirection: "row", flexWrap: "wrap", gap: theme.space.s },
  picture: { width: 60, height: 60, borderRadius: theme.radius.m },
  bar: {
    height: theme.space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
});
