/*
 * Reads the route's parameters, builds a CheckForm from them, starts its load and shows the cards
 * with the submit button below. The screen itself observes nothing, so state that changes is read
 * in Cards and SubmitButton, which are observers and re-render on their own. Whether the page is
 * read-only depends just on the status in the parameters, so the screen can read that directly.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { PageBottomButton } from "@/component/button/PageBottomButton";
import { NavigationHeader } from "@/component/Header";
import { EmptyView } from "@/component/list/EmptyView";
import { ScrollView } from "@/component/ScrollView";
import { useLeaveGuard } from "@/component/useLeaveGuard";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asCallback, asId, asRecord, finiteNumber, maybe } from "@/core/reading/answer";
import { look } from "../look";
import { NotLoaded } from "../NotLoaded";
import { CheckCard } from "./CheckCard";
import { CheckForm } from "./CheckForm";

/**
 * A check without a status differs from NOT_SUBMIT too, so it opens read-only and without the
 * submit button.
 */
const readParams = asRecord({
  rowData: asRecord({ id: asId, cycleId: asId, checkStatus: maybe(finiteNumber) }),
  submitCallback: asCallback,
});

/** The periodic check: the employee confirms the assets in their hands, once for each cycle. */
export function DigitalAssetsScreen({ navigation, route }: ScreenProps<"DigitalAssetsScreen">) {
  const { rowData, submitCallback } = readParams(route.params);
  const form = useOwned(() => new CheckForm(rowData));
  // The void makes the effect return undefined; React would take a returned promise for a cleanup
  // function.
  useEffect(() => void form.load(), [form]);
  useLeaveGuard({ asks: () => form.isUnsent() });

  return (
    <View style={look.page}>
      <NavigationHeader navigation={navigation} navigationTitleItem="资产盘点" />
      <ScrollView contentContainerStyle={look.scrolled}>
        {rowData.id ? <Cards form={form} /> : <EmptyView emptyViewType="ERROR" />}
      </ScrollView>
      {!form.store.isDisabledPage && (
        <SubmitButton form={form} onPress={() => form.save(submitCallback)} />
      )}
    </View>
  );
}

/**
 * After a failed load the cards are hidden, and a retry clears hasFailed. The veil comes after the
 * cards so that it's drawn over them.
 */
const Cards = observer(({ form }: { form: CheckForm }) => {
  const { store, hasFailed } = form;
  return (
    <>
      {!hasFailed && (
        <View>
          {store.checkedKinds.map((kind) => (
            <CheckCard key={kind} form={form} kind={kind} />
          ))}
          {store.isDisabledPage && <View style={[StyleSheet.absoluteFill, styles.veil]} />}
        </View>
      )}
      {!store.hasRows && <NotLoaded hasFailed={hasFailed} onRetry={() => form.load()} />}
    </>
  );
});

const SubmitButton = observer(({ form, onPress }: { form: CheckForm; onPress: () => void }) => (
  <PageBottomButton text="确定" enable={form.canSubmit} onPress={onPress} />
));

const styles = StyleSheet.create({ veil: { backgroundColor: "rgba(255, 255, 255, 0.5)" } });
