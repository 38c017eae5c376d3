/*
 * Shows the form for handing assets over: the sender, the recipient, the assets to tick and a
 * button to send the request. The screen keeps no state of its own; choices go into a
 * `HandOverStore`, and its `canSubmit` enables the button. The recipient comes back from the
 * search list through a callback, and the ticks come from the three asset cards. Sending is
 * confirmed in an alert first, and what follows a success or a failure is left to the store.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { PageBottomButton } from "@/component/button/PageBottomButton";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { ScrollView } from "@/component/ScrollView";
import { openForAnswer } from "@/component/select/openForAnswer";
import { IFromType } from "@/component/select/searchListSources";
import { Text } from "@/component/Text";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import { SEARCH_LIST_VIEW } from "@/core/navigation/routeNames";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asCallback, type Id } from "@/core/reading/answer";
import { CommonStore } from "@/session/commonStore";
import { AccountSourceCard, WeChatCard } from "../cards/AccountCards";
import { PhoneCard } from "../cards/PhoneCard";
import { Value } from "../cards/Value";
import { EAccountType } from "../enums";
import { askToConfirm } from "../fields/questions";
import { InfoPanel, InfoRow } from "../InfoPanel";
import { look } from "../look";
import { NotLoaded } from "../NotLoaded";
import { HandOverStore } from "./HandOverStore";

const RECIPIENT = { title: "接手人", id: 1, key: "staffId", fromType: IFromType.staff };

type Props = ScreenProps<"AddAssetTransferScreen">;

/** Asks for approval to give some of one's assets to a colleague. */
export const AddAssetTransferScreen = observer(({ navigation, route }: Props) => {
  const store = useOwned(() => new HandOverStore());
  // `void` drops the promise, since React would take a returned value for the effect's cleanup
  // function.
  useEffect(() => void store.load(), [store]);
  // Undefined until a recipient is chosen, which shows the prompt instead of a name.
  const name = store.recipient?.recipientName;

  // Id and name are stored together in one call, so the name on the screen belongs to the id that
  // is sent. Choosing again replaces both.
  const chooseRecipient = () =>
    openForAnswer(
      SEARCH_LIST_VIEW,
      "onPressOneItem",
      { itemKey: "staff", item: RECIPIENT },
      (_key: string, recipientId: Id, recipientName: string) =>
        store.setRecipient({ recipientId, recipientName }),
    );
  // The store reads the ticked assets when the alert is confirmed, not when the button is pressed.
  const confirm = () =>
    askToConfirm("提示", "确认交接当前所选内容？", () =>
      store.submit(asCallback(route.params.onSuccess)),
    );

  return (
    <View style={look.page}>
      <NavigationHeader navigation={navigation} navigationTitleItem="资产交接" />
      <ScrollView contentContainerStyle={look.scrolled}>
        <InfoPanel>
          <InfoRow label="发起人">
            <Value value={CommonStore.user?.staffName} />
          </InfoRow>
          <InfoRow label="接手人" required>
            <Pressable
              role="button"
              aria-label={`接手人 ${name ?? "请选择"}`}
              style={styles.choice}
              onPress={chooseRecipient}
            >
              {name === undefined ? (
                <Text style={styles.unchosen}>请选择</Text>
              ) : (
                <Value value={name} />
              )}
              <Icon name="right" />
            </Pressable>
          </InfoRow>
        </InfoPanel>
        <Text role="heading" style={styles.title}>
          请选择交接内容
        </Text>
        <Choices store={store} />
      </ScrollView>
      <PageBottomButton text="发起申请" enable={store.canSubmit} onPress={confirm} />
    </View>
  );
});

/**
 * An observer of its own, so a change in the loading state can render this part without the rest
 * of the screen.
 */
const Choices = observer(({ store }: { store: HandOverStore }) => {
  const { value: lists, isLoading } = store.assets;
  // With no lists, a load that is no longer running counts as failed and can be retried. Lists
  // that are there stay on the screen whatever the loading state is.
  if (!lists) return <NotLoaded hasFailed={!isLoading} onRetry={() => store.load()} />;
  // `toggle` is bound to the store, so it can be passed without a wrapper. One handler serves the
  // three cards because it finds the asset by kind as well as by id.
  return (
    <>
      <PhoneCard dataList={lists[EAccountType.PHONE]} onPressChecked={store.toggle} />
      <WeChatCard dataList={lists[EAccountType.WX]} onPressChecked={store.toggle} />
      <AccountSourceCard
        dataList={lists[EAccountType.ACCOUNT_SOURCE]}
        onPressChecked={store.toggle}
      />
    </>
  );
});

/**
 * `flex: 1` makes the rest of the row pressable, not just the name and its arrow.
 */
const styles = StyleSheet.create({
  choice: {
    flex: 1,
    height: 50,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 4,
  },
  unchosen: { fontSize: 14, color: colors.fontGray },
  title: { margin: 10, marginTop: 6, fontSize: 15, fontWeight: "bold", color: colors.fontBase },
});
