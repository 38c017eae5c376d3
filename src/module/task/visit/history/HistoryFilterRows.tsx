/*
 * Shows the filters of the visit history: the contact channel and the two ends of a date range.
 * The chosen values live in the store, and the components remember only whether their choices or
 * picker are open. Each change goes to `store.filter` with just the fields it concerns, and the
 * new values come back through the observed `filters`. The controls are disabled while the store
 * is loading.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { BusinessDatePicker } from "@/component/form/date/BusinessDatePicker";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { contactChannelLabel } from "../../visitModel/contactCodes";
import { Choice, Control } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import type { VisitHistoryStore } from "./VisitHistoryStore";

/**
 * `undefined` means no filter by channel. Its label, 全部, also serves as its key in the list, so
 * the labels have to differ from one another.
 */
const CHANNELS = [undefined, "WECHAT", "PHONE", "OFFLINE"];

const channelLabel = (channel?: string) => (channel ? contactChannelLabel(channel) : "全部");

export const HistoryFilterRows = observer(({ store }: { store: VisitHistoryStore }) => {
  const [isChoosing, setIsChoosing] = useState(false);
  const { contactChannel, dateFrom, dateTo } = store.filters;
  // Closes the choices before filtering. The current channel isn't treated specially, so picking
  // it again calls `store.filter` too.
  const choose = (channel: string | undefined) => {
    setIsChoosing(false);
    store.filter({ contactChannel: channel });
  };
  // The button for all dates appears once at least one end is set, and clears both in a single
  // call, so that the list is filtered once and not twice.
  return (
    <View style={[purchaseStyles.section, purchaseStyles.stack]}>
      <View style={styles.line}>
        <Text style={purchaseStyles.caption}>类型</Text>
        <Control
          aria-label="选择回访类型"
          aria-expanded={isChoosing}
          disabled={store.loading}
          style={purchaseStyles.choice}
          onPress={() => setIsChoosing(!isChoosing)}
        >
          <Text style={purchaseStyles.body}>{channelLabel(contactChannel)} ⌄</Text>
        </Control>
        {!!(dateFrom || dateTo) && (
          <Button
            text="全部日期"
            disabled={store.loading}
            style={styles.last}
            onPress={() => store.filter({ dateFrom: undefined, dateTo: undefined })}
          />
        )}
      </View>
      {isChoosing && (
        <View role="radiogroup" aria-label="回访类型" style={styles.line}>
          {CHANNELS.map((channel) => (
            <Choice
              key={channelLabel(channel)}
              chosen={channel === contactChannel}
              disabled={store.loading}
              style={styles.share}
              onPress={() => choose(channel)}
            >
              {channelLabel(channel)}
            </Choice>
          ))}
        </View>
      )}
      <View style={styles.line}>
        <DaySelector store={store} end="dateFrom" caption="开始日期" />
        <DaySelector store={store} end="dateTo" caption="结束日期" />
      </View>
    </View>
  );
});

interface DaySelectorProps {
  store: VisitHistoryStore;
  /**
   * Names the filter field that is read and, as a computed key, the one that is written; with
   * "dateFrom" a confirmed day is passed as `{ dateFrom: chosen }`.
   */
  end: "dateFrom" | "dateTo";
  caption: string;
}

const DaySelector = observer(({ store, end, caption }: DaySelectorProps) => {
  // Each selector has its own flag, so opening one picker leaves the other closed.
  const [isPicking, setIsPicking] = useState(false);
  const day = store.filters[end];
  // A missing day reads as 不限, no limit at that end. Confirming the day that is already set
  // doesn't touch the store.
  return (
    <>
      <Control
        aria-label={`选择${caption}`}
        disabled={store.loading}
        style={[purchaseStyles.choice, styles.share, styles.day]}
        onPress={() => setIsPicking(true)}
      >
        <Text style={purchaseStyles.caption}>{caption}</Text>
        <Text style={purchaseStyles.body}>{day ?? "不限"} ⌄</Text>
      </Control>
      <BusinessDatePicker
        visible={isPicking}
        title={`选择${caption}`}
        value={day}
        onConfirm={(chosen) => chosen !== day && store.filter({ [end]: chosen })}
        onClose={() => setIsPicking(false)}
      />
    </>
  );
});

/**
 * `share` gives the items of a line equal widths, and the auto margin of `last` moves the button
 * to the right edge.
 */
const styles = StyleSheet.create({
  line: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  last: { marginLeft: "auto" },
  share: { flex: 1 },
  day: { alignItems: "flex-start", paddingVertical: 6 },
});
