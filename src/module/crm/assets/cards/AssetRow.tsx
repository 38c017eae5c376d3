import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import type { Id } from "@/core/reading/answer";
import { assetsNameMap, type EAccountType } from "../enums";
import { Picture } from "../Picture";
import type { AssetRecord } from "../records";

export interface CardProps {
  dataList: AssetRecord[];
  onPressAdd?: () => void;
  /** If given, rows can be chosen. */
  onPressChecked?: (id: Id, kind: EAccountType) => void;
}

interface AssetRowProps {
  asset: AssetRecord;
  kind: EAccountType;
  onPressChecked: CardProps["onPressChecked"];
  /** Keeps the check mark's place free where there is none. */
  indented?: boolean;
  style: StyleProp<ViewStyle>;
  /** The read-only part. */
  text: ReactNode;
  /** Controls after the text; pressing one doesn't choose the row. */
  children: ReactNode;
}

/** One asset on a card. The checkbox lies under the whole row, since it can't contain buttons. */
export const AssetRow = observer((props: AssetRowProps) => {
  const { asset, kind, onPressChecked, indented } = props;
  const { id, checked = false, isProcessing } = asset;
  const canBeChosen = onPressChecked !== undefined && id !== undefined && !isProcessing;
  return (
    <View style={[styles.row, props.style, isProcessing && styles.pending]}>
      {canBeChosen && (
        <Pressable
          role="checkbox"
          aria-checked={checked}
          aria-label={`${assetsNameMap[kind]} ${asset.assetNumber ?? ""}`}
          style={StyleSheet.absoluteFill}
          onPress={() => onPressChecked(id, kind)}
        />
      )}
      {(canBeChosen || indented) && (
        <View pointerEvents="none" style={styles.mark}>
          {canBeChosen && <Picture name={checked ? "checked" : "un_check"} size={18} />}
        </View>
      )}
      <View pointerEvents="none" style={indented && styles.filling}>
        {props.text}
      </View>
      {props.children}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 10 },
  pending: { opacity: 0.3 },
  mark: { width: 18, height: 18 },
  filling: { flex: 1 },
});
