/*
 * Draws the two cards of the review list, one for a submitted review and one for a pending one,
 * under a shared heading of the member's name and the title. The cards change nothing themselves:
 * a press goes up through `onPressBottomBtn` as "comment", "write" or "urge", and the owner
 * decides what follows. The only state is in the folded text, which measures itself to find out
 * whether it needs a toggle.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { CommentBtn } from "@/component/button/CommentBtn";
import { CardBox } from "@/component/card/CardBox";
import { DividerLineH } from "@/component/card/DividerLineH";
import { Label } from "@/component/label/Label";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { cardLook } from "../cardLook";
import type { Review } from "./api";
import type { CardAction } from "./ReviewActions";

interface CardProps {
  item: Review;
  onPressBottomBtn: (action: CardAction) => void;
}

/** A submitted review with its comments. */
export function ReviewCardItem({ item, onPressBottomBtn }: CardProps) {
  return (
    <CardBox style={cardLook.card}>
      <Heading item={item} />
      <Label type="dateTime" value={item.submitDate} style={cardLook.hint} />
      <DividerLineH style={styles.divider} />
      {/* The list recycles cards: another review starts folded and is measured anew. */}
      <FoldedText key={item.id} text={item.content} />
      <Comments comments={item.commentList} />
      <View style={cardLook.buttons}>
        <CommentBtn onPress={() => onPressBottomBtn("comment")} />
      </View>
    </CardBox>
  );
}

interface NotSubmitProps extends CardProps {
  /**
   * Picks the button's text and the action it reports together: true gives 填写 with "write", false
   * gives 催办 with "urge".
   */
  isSelfView: boolean;
  /**
   * Disables the button in both of its roles, not only as 催办.
   */
  isUrging: boolean;
}

/** A review that hasn't been submitted yet. */
export function NotSubmitItem({ item, isSelfView, isUrging, onPressBottomBtn }: NotSubmitProps) {
  return (
    <CardBox style={cardLook.card}>
      <Heading item={item} />
      <Text style={cardLook.hint}>暂未提交复盘记录</Text>
      <View style={cardLook.buttons}>
        <CommentBtn
          txt={isSelfView ? "填写" : "催办"}
          disabled={isUrging}
          onPress={() => onPressBottomBtn(isSelfView ? "write" : "urge")}
        />
      </View>
    </CardBox>
  );
}

const Heading = ({ item }: { item: Review }) => (
  <Text role="heading" numberOfLines={1} style={styles.heading}>
    {`${item.staffName}的${item.title}`}
  </Text>
);

const FOLDED_LINES = 3;
/** Between the heights of two and three lines. */
const SHORT_HEIGHT = 40;

function FoldedText({ text }: { text: string }) {
  // Zero until the first layout, so the toggle can't appear before the text was measured.
  // Unfolding only makes the text higher, so the toggle then stays for folding it again.
  const [height, setHeight] = useState(0);
  const [isUnfolded, setUnfolded] = useState(false);
  return (
    <>
      <Text
        numberOfLines={isUnfolded ? undefined : FOLDED_LINES}
        style={styles.content}
        onLayout={(event) => setHeight(event.nativeEvent.layout.height)}
      >
        {text}
      </Text>
      {height > SHORT_HEIGHT && (
        <Pressable
          role="button"
          aria-expanded={isUnfolded}
          style={styles.toggle}
          onPress={() => setUnfolded(!isUnfolded)}
        >
          <Text style={styles.toggleText}>{isUnfolded ? "收起" : "查看全部"}</Text>
        </Pressable>
      )}
    </>
  );
}

function Comments({ comments }: { comments: Review["commentList"] }) {
  // Without this, the padding and background of the box would show as an empty strip under the
  // text.
  if (comments.length === 0) return null;
  return (
    <View style={styles.comments}>
      {comments.map(({ id, staffName, content }, index) => (
        <Text key={id ?? `at ${index}`} style={styles.comment}>
          <Text style={styles.commenter}>{staffName}</Text> {content}
        </Text>
      ))}
    </View>
  );
}

/**
 * The line height of `content` and `SHORT_HEIGHT` belong together: two lines take 32 and three
 * take 48, so 40 tells them apart. Change one and the other must follow. The negative margin of
 * `toggle` gives back part of the room that its full touch height takes.
 */
const styles = StyleSheet.create({
  heading: { fontSize: 15, color: theme.color.text },
  divider: { marginVertical: theme.space.m },
  content: { fontSize: theme.font.subhead, lineHeight: 16, color: theme.color.text },
  toggle: {
    height: theme.touch,
    marginBottom: -theme.space.m,
    alignItems: "center",
    justifyContent: "center",
  },
  toggleText: { fontSize: theme.font.caption, color: colors.taskActive },
  comments: {
    marginTop: theme.space.m,
    padding: 10,
    gap: theme.space.xs,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.page,
  },
  comment: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.textSecondary },
  commenter: { color: theme.color.text },
});
