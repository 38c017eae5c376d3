/*
 * Lets the user pick one entry of the role dictionary, which is requested again whenever
 * visibility changes. The first entry is chosen when the answer arrives, a tapped chip moves the
 * choice, and the confirm button hands the chosen entry to onConfirm. Confirming does not close
 * the modal; that is left to the caller.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { BottomModal } from "@/component/overlay/BottomModal";
import { Chip } from "@/component/select/Chip";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { LatestLoads } from "@/core/async/latest";
import type { DictEntry } from "@/core/list/dictionary";
import { CommonStore } from "@/session/commonStore";
import { NEW_DICT_SOURCE } from "@/session/dictionaries";
import { PillButton } from "../PillButton";

interface ChooseRoleModalProps {
  visible: boolean;
  onClose(): void;
  onConfirm(role: DictEntry): void;
}

/** Asks for a contact's role at the customer: owner, buyer and so on. */
export function ChooseRoleModal({ visible, onClose, onConfirm }: ChooseRoleModalProps) {
  const [roles, setRoles] = useState<DictEntry[]>([]);
  // Chips compare by identity, so this has to be an element of the present roles. That is why both
  // are set together when an answer comes.
  const [chosen, setChosen] = useState<DictEntry>();
  const loads = useOwned(() => new LatestLoads());

  // biome-ignore lint/correctness/useExhaustiveDependencies: each showing begins at the first role
  useEffect(() => {
    const load = loads.begin();
    // A failed load is swallowed: the earlier roles and choice stay, or, if there were none, the
    // confirm button stays disabled.
    CommonStore.loadPopData(NEW_DICT_SOURCE.customerRoleType, true).then(
      (entries = []) => {
        // A late answer must not undo a choice made since.
        if (load.late) return;
        setRoles(entries);
        // Undefined for an empty list, which disables the confirm button.
        setChosen(entries[0]);
      },
      () => undefined,
    );
  }, [visible]);

  return (
    <BottomModal visible={visible} title="选择客户角色" onClose={onClose}>
      <View role="radiogroup" style={styles.roles}>
        {roles.map((role) => (
          <Chip
            key={role.codeValue}
            text={role.codeName}
            chosen={role === chosen}
            onPress={() => setChosen(role)}
          />
        ))}
      </View>
      <View style={styles.buttons}>
        <PillButton text="取消" color={theme.color.textSecondary} onPress={onClose} />
        <LinearGradientButton
          text="确认绑定"
          enable={chosen !== undefined}
          onPress={() => chosen && onConfirm(chosen)}
        />
      </View>
    </BottomModal>
  );
}

const styles = StyleSheet.create({
  roles: {
    marginVertical: theme.space.l,
    flexDirection: "row",
    flexWrap: "wrap",
    gap: theme.space.m,
  },
  buttons: { flexDirection: "row", justifyContent: "flex-end", gap: theme.space.m },
});
