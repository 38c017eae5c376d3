/*
 * Shows one review of the user's on a card: a request to fill it in if it is unfinished, otherwise
 * its author, date and the start of its text. The card owns its LoadedValue and asks the server on
 * mount, on each change of `refreshing` and on the app's refresh event for reviews. What has
 * loaded goes to `Review`, which picks the form; the hint to pull down appears when the review is
 * unknown.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { CommentBtn } from "@/component/button/CommentBtn";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { ViewMore } from "@/component/card/ViewMore";
import { Label } from "@/component/label/Label";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useAppEvent } from "@/component/useAppEvent";
import { useOwned } from "@/component/useOwned";
import { EventTypes } from "@/core/async/events";
import { LoadedValue } from "@/core/async/LoadedValue";
import { NavigationService } from "@/core/navigation/NavigationService";
import { ESubmitStatus } from "@/session/enums/staffReview";
import { homeApi, type ShownReview } from "./api";
import { cardStyles } from "./cardStyles";

/** The review that the user owes, or the latest one. It loads at each change of `refreshing`. */
export const ReviewRecordCard = observer(({ refreshing }: { refreshing: unknown }) => {
  // Owned by the card and kept across renders, so a reload doesn't start from an empty value.
  const review = useOwned(() => new LoadedValue<ShownReview>());
  const fetchStaffLastReview = () => void review.load(homeApi.shownReview());
  // biome-ignore lint/correctness/useExhaustiveDependencies: the change itself is the reason
  useEffect(fetchStaffLastReview, [refreshing]);
  // Lets other screens have the card reloaded without a pull, by sending this event.
  useAppEvent(EventTypes.REFRESH_LAST_REVIEW_CONTENT, fetchStaffLastReview);

  return (
    <CardBox>
      <CardTitle title="复盘">
        <ViewMore onPress={() => NavigationService.navigate("ReviewRecordListScreen", {})} />
      </CardTitle>
      {review.value && <Review review={review.value} />}
      {review.isUnknown && <Text style={cardStyles.hint}>加载失败，请下拉刷新</Text>}
    </CardBox>
  );
});

function Review({ review }: { review: ShownReview }) {
  const { id, title } = review;
  // An answer without an id means that there is no review, and the card shows only its title row.
  // The id is also what the form screen needs below.
  if (!id) return null;
  // Everything but FINISHED counts as owed, a missing status included. With the title 周复盘 the row
  // reads 请完成周复盘.
  if (review.submitStatus !== ESubmitStatus.FINISHED) {
    return (
      <View style={cardStyles.line}>
        <Text style={cardStyles.statement}>{`请完成${title}`}</Text>
        <CommentBtn
          txt="去填写"
          onPress={() => NavigationService.navigate("AddReviewScreen", { id })}
        />
      </View>
    );
  }
  // A finished review puts the author before the title, as in 小王的周复盘. The title is cut to one line
  // and the text to two; the full list opens from the card's 更多 link above.
  return (
    <>
      <View style={cardStyles.line}>
        <Text
          numberOfLines={1}
          style={cardStyles.statement}
        >{`${review.staffName}的${title}`}</Text>
        <Label type="date" value={review.submitDate ?? null} style={cardStyles.hint} />
      </View>
      <Text numberOfLines={2} style={styles.content}>
        {review.content}
      </Text>
    </>
  );
}

const styles = StyleSheet.create({
  content: {
    marginTop: 6,
    fontSize: theme.font.subhead,
    lineHeight: 20,
    color: theme.color.textSecondary,
  },
});
