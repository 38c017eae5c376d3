/*
 * Shows a row that opens the purchase history in a sheet, whose code is imported on demand.
 * Pressing the row sets isOpen, and the sheet appears once its component is there as well. Saving
 * in it updates the task time in CommonStore and doesn't close it from here.
 */
import { useState } from "react";
import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useLazyPart } from "@/component/useLazyPart";
import type { Id } from "@/core/reading/answer";
import { CommonStore } from "@/session/commonStore";

/**
 * Resolves to the component itself, not to the module. Being outside the component, it is the same
 * function on every render.
 */
const loadHistory = () =>
  import("@/module/task/visit/history/PurchaseHistorySheet").then(
    (file) => file.PurchaseHistorySheet,
  );

/** Opens the contact's visits after a purchase. What is saved there changes the task lists. */
export function PurchaseHistoryEntry({ wxContactId }: { wxContactId: Id | undefined }) {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  const PurchaseHistorySheet = useLazyPart(loadHistory, isOpen, close);
  // This has to come after the hooks: React needs them in the same order on every render, also
  // when the id arrives later.
  if (!wxContactId) return null;
  return (
    <>
      <Pressable
        role="button"
        aria-label="消费回访记录"
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
        onPress={() => setIsOpen(true)}
      >
        <Text style={styles.title}>消费回访记录</Text>
        <Text style={styles.more}>查看 ›</Text>
      </Pressable>
      {isOpen && PurchaseHistorySheet && (
        <PurchaseHistorySheet
          key={wxContactId}
          wxContactId={String(wxContactId)}
          onSaved={() => CommonStore.setLastTaskUpdateTime()}
          onClose={close}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingHorizontal: theme.space.l,
    borderRadius: 16,
    backgroundColor: theme.color.surface,
  },
  pressed: { opacity: 0.7 },
  title: { fontSize: 15, fontWeight: "700", color: theme.color.text },
  more: { fontSize: theme.font.subhead, color: theme.color.accent },
});
