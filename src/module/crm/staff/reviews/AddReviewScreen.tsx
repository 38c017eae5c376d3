/*
 * Offers the form in which a review is written and colleagues are chosen to get a copy. The screen
 * owns one ReviewFormStore, made from the route's params, and hands it to two observer parts, one
 * for the text and one for the colleagues. Both write back through the store's methods, and both
 * are locked as soon as a send begins. The store's canSubmit drives the bottom button as well as
 * the question asked on leaving.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { KeyboardAvoidingView, Pressable, StyleSheet, View } from "react-native";
import { PageBottomButton } from "@/component/button/PageBottomButton";
import { CardBox } from "@/component/card/CardBox";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { RemarkView } from "@/component/input/RemarkView";
import { reach } from "@/component/reach";
import { ScrollView } from "@/component/ScrollView";
import { selectStaff } from "@/component/select/copiedStaff";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useLeaveGuard } from "@/component/useLeaveGuard";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asCallback, asId } from "@/core/reading/answer";
import { cardLook } from "../cardLook";
import { ReviewFormStore } from "./ReviewFormStore";

export const AddReviewScreen = observer(
  ({ navigation, route: { params } }: ScreenProps<"AddReviewScreen">) => {
    // With an id the form fills in a pending review; without one it sends a new review.
    const store = useOwned(
      () =>
        new ReviewFormStore({
          id: asId(params.id),
          submitCallback: asCallback(params.submitCallback),
        }),
    );
    // `void` discards the promise, because React takes whatever an effect returns for its cleanup
    // function.
    useEffect(() => void store.loadRemembered(), [store]);
    // Passed as a function, so that the guard sees the state at the moment of leaving. canSubmit
    // is false once a send has begun, and so the form can close itself after a success without a
    // question. Blank text or a change to the colleagues alone doesn't lead to one either.
    useLeaveGuard({ asks: () => store.canSubmit });

    return (
      <KeyboardAvoidingView behavior="padding" style={cardLook.page}>
        <NavigationHeader navigation={navigation} navigationTitleItem="复盘" />
        <ScrollView>
          <Content store={store} />
          <Copies store={store} />
          <Text style={styles.note}>经理可看到本部门及以下的复盘纪录，无需额外抄送</Text>
        </ScrollView>
        <PageBottomButton enable={store.canSubmit} onPress={store.submit} />
      </KeyboardAvoidingView>
    );
  },
);

/**
 * Reads the text in an observer of its own. The screen reads just canSubmit, a computed value, so
 * typing re-renders the whole form only when that value flips.
 */
const Content = observer(({ store }: { store: ReviewFormStore }) => {
  // Undefined until the input first reports its content size. After that the input follows its
  // text within the style's limits: a content height of 90 is drawn as 160, 250 as 250 and 900 as
  // 360.
  const [height, setHeight] = useState<number>();
  return (
    <CardBox style={cardLook.card}>
      <RemarkView
        autoFocus
        editable={!store.isLocked}
        value={store.content}
        maxLength={1000}
        inputStyle={[styles.input, { height }]}
        onChangeText={store.setContent}
        onContentSizeChange={(event) => setHeight(event.nativeEvent.contentSize.height)}
      />
    </CardBox>
  );
});

/**
 * The picker starts from the current colleagues and hands its result to setCopied. Adding and
 * removing are disabled while locked, because submit has by then taken the list it sends.
 */
const Copies = observer(({ store }: { store: ReviewFormStore }) => (
  <CardBox style={cardLook.card}>
    <View style={styles.top}>
      <Text style={styles.heading}>抄送给</Text>
      <Pressable
        role="button"
        disabled={store.isLocked}
        style={[styles.add, reach(12, 12)]}
        onPress={() => selectStaff(store.copied, store.setCopied)}
      >
        <Text style={styles.addText}>添加</Text>
        <Icon name="addStaff" color={colors.taskActive} />
      </Pressable>
    </View>
    <View style={styles.chips}>
      {store.copied.map((colleague) => (
        <View key={colleague.crmId} style={styles.chip}>
          <Text style={styles.name}>{colleague.name}</Text>
          <Pressable
            role="button"
            aria-label={`移除${colleague.name}`}
            disabled={store.isLocked}
            style={styles.remove}
            onPress={() => store.remove(colleague)}
          >
            <Icon name="clear" size={14} />
          </Pressable>
        </View>
      ))}
    </View>
  </CardBox>
));

/**
 * A chip's radius is half its height of 32, which makes its ends round.
 */
const styles = StyleSheet.create({
  input: { minHeight: 160, maxHeight: 360 },
  top: { flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  heading: { fontSize: 15, color: theme.color.text },
  add: { flexDirection: "row", alignItems: "center", gap: theme.space.xs },
  addText: { fontSize: theme.font.body, color: colors.taskActive },
  chips: { flexDirection: "row", flexWrap: "wrap", columnGap: theme.space.s },
  chip: {
    height: 32,
    marginTop: theme.space.m,
    paddingLeft: theme.space.m,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: 16,
    backgroundColor: theme.color.page,
  },
  name: { fontSize: theme.font.subhead, color: theme.color.text },
  /** Overlaps the end of the name, so that the icon is close to it. */
  remove: {
    width: theme.touch,
    height: theme.touch,
    marginLeft: -10,
    alignItems: "center",
    justifyContent: "center",
  },
  note: { margin: theme.space.l, fontSize: theme.font.caption, color: theme.color.textHint },
});
