/*
 * Lists comments in a bottom sheet, each with author, text and date. Visibility, title and closing
 * pass straight from the props to the sheet, so the owner keeps the open state.
 */
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { RefreshListView } from "@/component/list/RefreshListView";
import { BottomModal } from "@/component/overlay/BottomModal";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { labelUtils } from "@/core/date/labels";
import { colors } from "@/core/look/colors";
import type { FollowComment } from "./followRecord";

interface AllCommentsModalProps {
  visible: boolean;
  comments: readonly FollowComment[];
  title: string;
  onClose: () => void;
}

export function AllCommentsModal({ comments, ...sheet }: AllCommentsModalProps) {
  // The hook follows changes of the window, such as a rotation: a height of 800 gives a sheet of
  // 760.
  const { height } = useWindowDimensions();
  return (
    <BottomModal {...sheet} style={{ height: height * 0.95 }}>
      <RefreshListView
        data={comments}
        renderItem={renderComment}
        keyExtractor={keyOfComment}
        headFreshEnable={false}
        showsVerticalScrollIndicator={false}
        ListFooterComponent={<View style={styles.end} />}
      />
    </BottomModal>
  );
}

/**
 * The position keeps keys apart when ids repeat or are missing. In return, a comment inserted
 * further up changes the keys of those after it.
 */
const keyOfComment = ({ id }: FollowComment, position: number) => `${id}_${position}`;

/**
 * Defined outside the component, so the list receives the same function on each render.
 */
const renderComment = ({ item }: { item: FollowComment }) => (
  <View style={styles.comment}>
    <Text style={styles.author}>{item.staffName}</Text>
    <Text style={styles.content}>{item.content}</Text>
    <Text style={styles.date}>{labelUtils.formatDisplayDate(item.createdDate)}</Text>
  </View>
);

const styles = StyleSheet.create({
  comment: { gap: theme.space.xs, paddingVertical: theme.space.s },
  author: { fontSize: theme.font.subhead, color: theme.color.accent },
  content: { fontSize: 14, lineHeight: 20, color: theme.color.text },
  date: { fontSize: theme.font.caption, color: colors.fontGray },
  end: { height: 40 },
});
