/*
 * Draws the choice between one's own figures and a team member's, and writes the result to the
 * store as `staffId`. The mode and the picker's visibility live only in this component; the chosen
 * person lives in the store, where setting it reloads the figures. Switching to the team mode
 * chooses somebody at once and then opens the picker, so closing the picker without a choice still
 * leaves a team member's figures.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Id } from "@/core/reading/answer";
import { Choices } from "./Choices";
import { look } from "./look";
import { StaffPicker } from "./StaffPicker";
import type { WxStatsStore } from "./WxStatsStore";

type ViewMode = "mine" | "team";

const MODES: [ViewMode, string][] = [
  ["mine", "我的"],
  ["team", "团队"],
];

/** Lets a manager see the figures of one team member instead of their own. */
export const WxStatsScopeToggle = observer(({ store }: { store: WxStatsStore }) => {
  const [viewMode, setViewMode] = useState<ViewMode>("mine");
  const [isPicking, setPicking] = useState(false);
  // Stays below both `useState` calls: `isManager` turns true only after the staff list has
  // arrived, and the same hooks must run on each render.
  if (!store.isManager) return null;

  const { staffList, staffId } = store;
  const name = staffList.find((staff) => staff.staffId === staffId)?.staffName ?? "选择员工";

  const handleViewModeChange = (mode: ViewMode) => {
    setViewMode(mode);
    if (mode === "mine") return store.setStaffId(undefined);
    // Coming from "mine" there is no `staffId`, so the first person of the list is taken. Somebody
    // already chosen is kept, and just the picker opens.
    if (!staffId) store.setStaffId(staffList[0]?.staffId);
    setPicking(true);
  };
  const handleStaffSelect = (chosen: Id) => {
    store.setStaffId(chosen);
    setPicking(false);
  };

  return (
    <>
      <Choices items={MODES} chosen={viewMode} onPress={handleViewModeChange} />
      {viewMode === "team" && (
        <Pressable
          role="button"
          aria-label={`切换员工：${name}`}
          style={({ pressed }) => [styles.selector, pressed && look.pressed]}
          onPress={() => setPicking(true)}
        >
          <Text numberOfLines={1} style={styles.name}>
            {name}
          </Text>
          <Text style={styles.arrow}>▼</Text>
        </Pressable>
      )}
      <StaffPicker
        visible={isPicking}
        staffList={staffList}
        chosen={staffId}
        onSelect={handleStaffSelect}
        onClose={() => setPicking(false)}
      />
    </>
  );
});

const styles = StyleSheet.create({
  selector: {
    flexDirection: "row",
    alignItems: "center",
    height: theme.touch,
    marginHorizontal: theme.space.m,
    marginVertical: theme.space.xs,
    paddingHorizontal: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  name: { flex: 1, fontSize: theme.font.body, color: theme.color.text },
  arrow: { fontSize: theme.font.caption, color: theme.color.textHint },
});
