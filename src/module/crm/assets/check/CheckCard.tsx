/*
 * Draws the editable card for one kind of asset in a check: the rows that the form's store holds,
 * and under them a line that adds a new one. Rows are edited in their own components, which get
 * the form and the row object. The keys come from the identity of that object, so the store has to
 * keep the same object for as long as a row is on screen.
 */
import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { AssetCardFrame, type CardHeader } from "../cards/AssetCardFrame";
import { EAccountType } from "../enums";
import { Picture } from "../Picture";
import type { CheckForm } from "./CheckForm";
import { AccountRow, PhoneRow } from "./CheckRows";
import { type CheckRow, DATA_KEYS } from "./rows";

/**
 * The phone card has no addText because it has no line for adding.
 */
const HEADERS: Record<EAccountType, CardHeader> = {
  [EAccountType.PHONE]: { title: "目前使用的电话卡", icon: "digital_phone" },
  [EAccountType.WX]: { title: "目前使用的微信号", icon: "digital_wechat", addText: "添加微信号" },
  [EAccountType.ACCOUNT_SOURCE]: {
    title: "目前使用的来源账号",
    icon: "digital_account_source",
    addText: "添加来源账号",
  },
};

/** New rows have no id. Their keys are kept here, not in the row, so that they are never sent. */
const keys = new WeakMap<CheckRow, number>();
/**
 * Shared by all cards and only counted up, so no key is given twice.
 */
let keysGiven = 0;

/**
 * The first call for a row gives it the next number, later calls return the same one. Unlike a key
 * made from the position, it stays with the row when one above is removed, so inputs aren't mixed
 * up. The weak map doesn't keep dropped rows alive.
 */
function keyOf(row: CheckRow): number {
  const key = keys.get(row) ?? ++keysGiven;
  keys.set(row, key);
  return key;
}

/** The rows of one kind. Deleted source accounts aren't drawn; deleted WeChat accounts are. */
export const CheckCard = observer(({ form, kind }: { form: CheckForm; kind: EAccountType }) => {
  const { store } = form;
  const rows =
    kind === EAccountType.ACCOUNT_SOURCE ? store.normalAccountSource : store[DATA_KEYS[kind]];
  // Nothing that the user types is read here, so a typed letter redraws its row and not the card.
  return (
    <AssetCheckCardItem
      data={HEADERS[kind]}
      canAdd={store.hasRows && !store.isDisabledPage}
      onPressAdd={kind === EAccountType.PHONE ? undefined : () => store.addItem(kind)}
    >
      {rows.map((row) =>
        kind === EAccountType.PHONE ? (
          <PhoneRow key={keyOf(row)} form={form} row={row} />
        ) : (
          <AccountRow key={keyOf(row)} form={form} row={row} kind={kind} />
        ),
      )}
    </AssetCheckCardItem>
  );
});

interface AssetCheckCardItemProps {
  data: CardHeader;
  canAdd: boolean;
  onPressAdd: (() => void) | undefined;
  children: ReactNode;
}

function AssetCheckCardItem({ data, canAdd, onPressAdd, children }: AssetCheckCardItemProps) {
  // Without a handler this is undefined and the frame gets no footer. If adding isn't possible at
  // the moment, the line stays visible but pale and can't be pressed.
  const addLine = onPressAdd && (
    <Pressable
      role="button"
      disabled={!canAdd}
      style={[styles.add, !canAdd && styles.off]}
      onPress={onPressAdd}
    >
      <Picture name="digital_add" size={16} />
      <Text style={styles.addText}>{data.addText}</Text>
    </Pressable>
  );
  // Without showAdd the header has no add button, so the line in the footer is the only one.
  return (
    <AssetCardFrame data={data} footer={addLine}>
      {children}
    </AssetCardFrame>
  );
}

/**
 * The frame draws dividers between its children only, so the footer brings its own, in the same
 * look.
 */
const styles = StyleSheet.create({
  add: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    borderTopWidth: 1,
    borderTopColor: colors.borderF5,
  },
  off: { opacity: 0.4 },
  addText: { fontSize: 14, color: colors.businessActive },
});
