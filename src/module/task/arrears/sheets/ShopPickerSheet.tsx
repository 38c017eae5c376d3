/*
 * Lets the user pick the one shop whose arrears are listed. A press changes only the working id;
 * the confirm button passes on the whole shop.
 */
import type { ArrearsShopItem } from "../adapters";
import { ConfirmButton, FilterSheet, OptionRow } from "./FilterSheet";
import { useWorkingValue } from "./useWorkingValue";

interface ShopPickerSheetProps {
  visible: boolean;
  options: readonly ArrearsShopItem[];
  /**
   * Undefined until a shop is chosen: no row is marked then.
   */
  shopId: string | undefined;
  onClose(): void;
  onConfirm(shop: ArrearsShopItem): void;
}

/** Arrears are always those of one shop. */
export function ShopPickerSheet({ options, shopId, onConfirm, ...frame }: ShopPickerSheetProps) {
  const [selectedId, select] = useWorkingValue(frame.visible, () => shopId);
  // An id that isn't among the options finds nothing, which disables the confirm button.
  const selected = options.find(({ id }) => id === selectedId);
  return (
    <FilterSheet
      {...frame}
      title="选择门店"
      footer={<ConfirmButton onPress={selected && (() => onConfirm(selected))} />}
    >
      {options.map(({ id, name }) => (
        <OptionRow key={id} text={name} isSelected={id === selectedId} onPress={() => select(id)} />
      ))}
    </FilterSheet>
  );
}
