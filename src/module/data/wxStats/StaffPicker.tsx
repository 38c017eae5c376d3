/*
 * Shows the staff in a sheet as a list of radio rows, with a tick at the chosen one. The parent
 * owns both the visibility and the choice; the picker only reports presses through onSelect and
 * onClose.
 */
import { Pressable, StyleSheet } from "react-native";
import { Sheet } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import type { Id } from "@/core/reading/answer";
import type { StatsStaff } from "./api";
import { look } from "./look";

/**
 * Serves as the title of the sheet and as the heading that is drawn in it.
 */
const TITLE = "选择员工";

interface StaffPickerProps {
  visible: boolean;
  staffList: StatsStaff[];
  /**
   * While undefined, no row has a tick.
   */
  chosen: Id | undefined;
  /**
   * The picker doesn't call onClose after a choice, so a parent that wants the sheet gone must
   * hide it here.
   */
  onSelect: (staffId: Id) => void;
  onClose: () => void;
}

/** A press on anything but a name closes it without a change. */
export function StaffPicker({ visible, staffList, chosen, onSelect, onClose }: StaffPickerProps) {
  // The whole header closes the sheet, but it is kept out of the accessibility tree and the tab
  // order as a control of its own. The button inside it is the one that assistive technology and
  // the keyboard reach.
  const header = (
    <Pressable accessible={false} tabIndex={-1} style={styles.header} onPress={onClose}>
      <Text role="heading" style={styles.title}>
        {TITLE}
      </Text>
      <Pressable role="button" style={styles.close} onPress={onClose}>
        <Text style={styles.closeText}>关闭</Text>
      </Pressable>
    </Pressable>
  );
  return (
    <Sheet
      title={TITLE}
      header={header}
      visible={visible}
      maskClosable
      style={styles.sheet}
      onClose={onClose}
    >
      {staffList.map(({ staffId, staffName }) => (
        <Pressable
          key={staffId}
          role="radio"
          aria-label={staffName}
          aria-checked={staffId === chosen}
          style={({ pressed }) => [styles.row, pressed && look.pressed]}
          onPress={() => onSelect(staffId)}
        >
          <Text numberOfLines={1} style={styles.name}>
            {staffName}
          </Text>
          {staffId === chosen && <Text style={styles.tick}>✓</Text>}
        </Pressable>
      ))}
    </Sheet>
  );
}

const styles = StyleSheet.create({
  sheet: { maxHeight: "60%" },
  header: { flexDirection: "row", alignItems: "center", paddingLeft: theme.space.l },
  title: { flex: 1, fontSize: theme.font.heading, fontWeight: "700", color: theme.color.text },
  close: { padding: theme.space.l },
  closeText: { fontSize: theme.font.body, color: theme.color.textSecondary },
  row: {
    flexDirection: "row",
    alignItems: "center",
    height: theme.optionHeight,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: theme.color.line,
  },
  name: { flex: 1, fontSize: theme.font.base, color: theme.color.text },
  tick: { fontSize: theme.font.heading, color: colors.main },
});
