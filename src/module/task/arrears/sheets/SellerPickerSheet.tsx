/*
 * Lets the user pick one seller or all of them, with a search over the list. The picked id and the
 * search text are working values that restart when the sheet opens. The search only narrows the
 * rows; the selection is looked up in the full list, and the confirm button hands it over.
 */
import { StyleSheet } from "react-native";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../../card/look";
import type { ArrearsSellerItem } from "../adapters";
import { ALL_SELLERS, matchesSeller, sellerLabel } from "../arrearsTexts";
import { ConfirmButton, FilterSheet, OptionRow } from "./FilterSheet";
import { useWorkingValue } from "./useWorkingValue";

const SEARCH_HINT = "搜索店员姓名或工号";

interface SellerPickerSheetProps {
  visible: boolean;
  options: readonly ArrearsSellerItem[];
  /**
   * Undefined stands for all sellers, not for a choice still to be made.
   */
  sellerId: string | undefined;
  onClose(): void;
  /** Without a seller: all of them. */
  onConfirm(seller: ArrearsSellerItem | undefined): void;
}

export function SellerPickerSheet(props: SellerPickerSheetProps) {
  // What is left in `frame`, the visibility and `onClose`, goes to the sheet as it is.
  const { options, sellerId, onConfirm, ...frame } = props;
  // Without a source, a new `sellerId` leaves the choice in an open sheet alone until the next
  // opening.
  const [selectedId, select] = useWorkingValue(frame.visible, () => sellerId);
  const [search, setSearch] = useWorkingValue(frame.visible, () => "");
  // Searched in `options` and not in `matches`, so a seller whom the search hides stays selected
  // and can be confirmed.
  const selected = options.find(({ id }) => id === selectedId);
  // Tells "all" apart from an id that is no longer among the options. Both leave `selected`
  // undefined, but only the first may be confirmed; with the second the button is disabled and no
  // row is marked.
  const isAll = selectedId === undefined;
  const matches = options.filter((seller) => matchesSeller(seller, search));
  return (
    <FilterSheet
      {...frame}
      title="选择店员"
      style={styles.sheet}
      pinned={
        <TextInput
          aria-label={SEARCH_HINT}
          placeholder={SEARCH_HINT}
          placeholderTextColor={theme.color.textHint}
          autoCorrect={false}
          style={styles.search}
          value={search}
          onChangeText={setSearch}
        />
      }
      footer={<ConfirmButton onPress={selected || isAll ? () => onConfirm(selected) : undefined} />}
    >
      <OptionRow text={ALL_SELLERS} isSelected={isAll} onPress={() => select(undefined)} />
      {matches.map((seller) => (
        <OptionRow
          key={seller.id}
          text={sellerLabel(seller)}
          isSelected={seller === selected}
          onPress={() => select(seller.id)}
        />
      ))}
      {matches.length === 0 && (
        <Text style={[look.text, look.muted, styles.nobody]}>未找到匹配店员</Text>
      )}
    </FilterSheet>
  );
}

const styles = StyleSheet.create({
  /** Fixed, so that the search field doesn't move as the matches become fewer. */
  sheet: { height: "70%" },
  search: {
    height: theme.touch,
    flexShrink: 0,
    marginHorizontal: theme.space.l,
    marginBottom: theme.space.s,
    paddingHorizontal: theme.space.m,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
    fontSize: theme.font.body,
    color: theme.color.text,
  },
  nobody: { paddingVertical: theme.space.xl, textAlign: "center" },
});
