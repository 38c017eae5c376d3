/*
 * Renders one row of the call list: a large pressable area that dials the number, and beside it a
 * menu for callers that are not formal customers. The customer type decides both the look of the
 * badge and whether the menu is there. The lines of text are derived from the record on each
 * render, and the row keeps no state of its own. As the component is memoized, a row renders again
 * only when it is given another record object, so a record changed in place would not show.
 */
import { memo } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { DropDown } from "@/component/DropDown";
import { TagDisplay } from "@/component/label/TagDisplay";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { durationUtils } from "@/core/date/durations";
import { formatUtils } from "@/core/date/format";
import { ECallType } from "@/core/enums/callType";
import { customerTypeStrMap, ECustomerType } from "@/core/enums/customerType";
import { toast } from "@/core/look/toast";
import { copyText } from "@/core/platform/clipboard";
import { CallManager } from "./callManager";
import { CallTypeIcon } from "./PhoneIcon";
import type { CallRecord } from "./RecentCallsStore";

/** What can be done with a number that belongs to no customer. */
export const unknownOperations = [{ key: "copy", label: "复制号码" }];

/** One call; a press on it calls the number back. */
export const ContactItem = memo(({ contact }: { contact: CallRecord }) => {
  // The default covers a record without a customer type, so the badge below has a key to look up.
  const { phoneNumber, customerInfo, customerType = ECustomerType.UNKNOWN } = contact;
  // Only FORMAL counts as known. Every other type gets the outlined badge and the menu, even if
  // the record has a customer name.
  const isKnown = customerType === ECustomerType.FORMAL;
  return (
    <View style={styles.row}>
      <Pressable
        role="button"
        accessibilityHint="拨打电话"
        style={({ pressed }) => [styles.call, pressed && styles.pressed]}
        onPress={() => {
          // A record can come without a number; a press on it then does nothing.
          if (phoneNumber) CallManager.makeCall(phoneNumber);
        }}
      >
        <CallTypeIcon type={contact.callType} />
        <View style={styles.texts}>
          <View style={styles.nameLine}>
            <Text numberOfLines={1} style={styles.name}>
              {customerInfo?.name || phoneNumber}
            </Text>
            <Text style={[styles.kind, isKnown ? styles.known : styles.unknown]}>
              {customerTypeStrMap[customerType]}
            </Text>
          </View>
          <Text style={styles.time}>{timeLine(contact)}</Text>
          <Notes contact={contact} />
        </View>
      </Pressable>
      {!isKnown && <NumberMenu phoneNumber={phoneNumber ?? ""} />}
    </View>
  );
});

/** Such as "12-26  时长1分5秒". */
function timeLine({ callDate, duration, callType }: CallRecord): string {
  const date = formatUtils.dateStr(callDate, "MM-DD");
  // A missed call shows no duration even if the record has one, and neither does a call of zero
  // seconds. An answered call of 65 seconds gives "时长1分5秒" after the date.
  const talked = duration && callType !== ECallType.MISSED;
  return `${date}  ${talked ? `时长${durationUtils.secondsToMS(duration, "text")}` : ""}`;
}

/**
 * Shows one kind of note at most: tags come first, then the description, then the place of the
 * number. An empty tag list counts as none, and with nothing to show the row has no third line.
 */
function Notes({ contact }: { contact: CallRecord }) {
  const tags = contact.customerInfo?.tags;
  if (tags?.length) return <TagDisplay data={tags} style={styles.tags} />;
  const text = contact.description || contact.phoneLocation;
  return text ? <Text style={styles.note}>{text}</Text> : null;
}

function NumberMenu({ phoneNumber }: { phoneNumber: string }) {
  // Runs for whichever option is selected, without looking at it. This fits because
  // `unknownOperations` has a single entry; a second one would need a distinction here.
  const copy = async () => {
    await copyText(phoneNumber);
    // Comes after the await, so success is not announced if copying throws.
    toast.success("已复制");
  };
  return (
    <DropDown
      label="更多操作"
      options={unknownOperations.map(({ label }) => label)}
      onSelect={copy}
      style={styles.menu}
      listStyle={styles.menuList}
      rowStyle={styles.menuRow}
    >
      {[0, 1, 2].map((dot) => (
        <View key={dot} style={styles.dot} />
      ))}
    </DropDown>
  );
}

/**
 * `name` may shrink while the badge keeps its width, so a long name is cut off and the customer
 * type stays readable.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    backgroundColor: theme.color.surface,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  call: {
    flex: 1,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    minHeight: 72,
    paddingLeft: theme.space.l,
    paddingRight: theme.space.s,
    paddingVertical: theme.space.m,
  },
  pressed: { backgroundColor: theme.color.pressed },
  texts: { flex: 1, gap: 3 },
  nameLine: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  name: { flexShrink: 1, fontSize: 17, lineHeight: 24, color: theme.color.text },
  kind: {
    paddingHorizontal: 5,
    borderRadius: 3,
    borderWidth: 1,
    fontSize: 11,
    lineHeight: 16,
  },
  known: { color: "#fff", backgroundColor: "#D92B27", borderColor: "#D92B27" },
  unknown: { color: theme.color.textSecondary, borderColor: "#999" },
  time: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.textSecondary },
  note: { fontSize: theme.font.subhead, lineHeight: 18, color: theme.color.textSecondary },
  tags: { marginTop: 2 },
  menu: { width: 52, alignItems: "center", justifyContent: "center", gap: 4 },
  menuList: { width: 120 },
  menuRow: { height: 45 },
  dot: { width: 4, height: 4, borderRadius: 2, backgroundColor: theme.color.textSecondary },
});
