/*
 * Lets a manager enter one salesperson's target and ticks and save them. What is entered lives in
 * the draft, not in this component, which keeps just two counters of its own for the reset and the
 * refusal message. Confirming asks the draft for a change measured against the loaded markets: a
 * change goes to the store, which gets dismiss to call on success, and undefined shows the message
 * instead. Going back dismisses without saving.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { Icon } from "@/component/Icon";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { MarketList } from "./MarketList";
import type { PatrolDraft } from "./PatrolDraft";
import type { ShopInspectionManageStore } from "./ShopInspectionManageStore";

const MESSAGE_MS = 1500;

interface EditDrawerProps {
  store: ShopInspectionManageStore;
  draft: PatrolDraft;
  dismiss: () => void;
}

/** One salesperson's weekly target and markets. */
export const EditDrawer = observer(({ store, draft, dismiss }: EditDrawerProps) => {
  /** Counts the resets. Each one remounts the market list, which clears its search. */
  const [resets, setResets] = useState(0);
  // Counts the refused confirmations since the message was last hidden; above 0 the message shows.
  // A counter, unlike a flag, also changes at a second refusal, so the effect below runs again.
  const [refusals, setRefusals] = useState(0);
  // A refusal at 0 ms and another at 1000 ms take the count from 1 to 2: the cleanup cancels the
  // first timer and the message goes at 2500 ms, not at 1500. The cleanup also stops the timer
  // when the drawer's content is unmounted.
  useEffect(() => {
    if (refusals === 0) return;
    const timer = setTimeout(() => setRefusals(0), MESSAGE_MS);
    return () => clearTimeout(timer);
  }, [refusals]);

  // Empties the entry without saving: the draft drops its ticks and sets the target to "0". The
  // server's settings stay as they are until the user confirms.
  const reset = () => {
    draft.reset();
    setResets(resets + 1);
  };
  const confirm = () => {
    // Ticks on markets that aren't on offer are left out of the change. The target "12" gives a
    // change with targetNum 12, "1.5" gives undefined, and an empty field counts as 0.
    const change = draft.changeAmong(store.marketList);
    if (change) store.saveConfig(change, dismiss);
    else setRefusals(refusals + 1);
  };

  return (
    <View style={styles.drawer}>
      <Pressable role="button" aria-label="返回" style={styles.back} onPress={dismiss}>
        <Icon name="left" size={24} color={theme.color.text} />
      </Pressable>
      <View style={styles.line}>
        <Text style={styles.caption}>每周指标</Text>
        <TextInput
          // A pressed field would lose its selection to a new target, and add to it what is typed.
          key={draft.item.targetNum}
          aria-label="每周指标"
          inputMode="numeric"
          selectTextOnFocus
          style={styles.target}
          value={draft.target}
          onChangeText={draft.setTarget}
        />
      </View>
      <View style={styles.line}>
        <Text style={styles.caption}>目标市场</Text>
        <View style={styles.legendSquare} />
        <Text style={styles.legend}>该市场已分配其他业务员</Text>
      </View>
      <MarketList key={resets} store={store} draft={draft} />
      <View style={styles.footer}>
        <Button
          look="filled"
          text="重置"
          style={[styles.button, styles.reset]}
          textStyle={styles.resetText}
          onPress={reset}
        />
        <LinearGradientButton enable={store.canSave} style={styles.button} onPress={confirm} />
      </View>
      {refusals > 0 && (
        <View style={[StyleSheet.absoluteFill, styles.middle]}>
          <Text role="alert" style={styles.message}>
            请输入正整数
          </Text>
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  drawer: { flex: 1 },
  back: { width: theme.touch, height: theme.touch, alignItems: "center", justifyContent: "center" },
  line: {
    height: 52,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
  },
  caption: { flex: 1, fontSize: 15, color: theme.color.text },
  target: {
    width: 120,
    height: theme.touch,
    paddingHorizontal: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
    fontSize: theme.font.base,
    textAlign: "right",
    color: theme.color.text,
  },
  legendSquare: { width: 8, height: 8, marginRight: 5, backgroundColor: colors.businessActive },
  legend: { fontSize: theme.font.caption, color: colors.businessActive },
  footer: { padding: theme.space.l, flexDirection: "row", gap: theme.space.m },
  button: { flex: 1, height: theme.touch },
  reset: { backgroundColor: theme.color.inset },
  resetText: { color: theme.color.text },
  middle: { alignItems: "center", justifyContent: "center", pointerEvents: "none" },
  message: {
    paddingHorizontal: theme.space.l,
    paddingVertical: 10,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.toast,
    fontSize: theme.font.body,
    color: theme.color.textOnAccent,
  },
});
