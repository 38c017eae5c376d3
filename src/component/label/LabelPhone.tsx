/*
 * Shows a phone number as an underlined link that opens a sheet of actions when pressed. Each
 * press first asks whether the `tel:` address can be opened, then lists copying and, if so,
 * calling. Copying ends in a toast; a call hands the address over to the system.
 */
import { toast } from "@/core/look/toast";
import { copyText } from "@/core/platform/clipboard";
import { canOpenUrl, openUrl } from "@/core/platform/system";
import { showActionSheetWithOptions } from "../overlay/ActionSheet";
import { reach } from "../reach";
import { formatPhone as groupDigits } from "./formatPhone";
import { HighlightText, type HighlightTextProps } from "./HighlightText";

interface LabelPhoneProps extends Omit<HighlightTextProps, "text" | "color"> {
  value: string;
  /**
   * Shapes only the copied text. The shown text and the `tel:` address use `value` as it is given.
   */
  formatPhone?: (value: string) => string;
  CopyText?: string;
  CallText?: string;
  showCall?: boolean;
}

/** A phone number to copy or to call with the phone's own dialler. */
export function LabelPhone({
  value,
  formatPhone = groupDigits,
  CopyText = "复制",
  CallText = "拨打",
  showCall = true,
  style,
  ...text
}: LabelPhoneProps) {
  const ask = async () => {
    const address = `tel:${value}`;
    // A check that fails counts as no, so the sheet still opens, with copying alone. Copying stays
    // at index 0 in both lists.
    const calls = showCall && (await canOpenUrl(address).catch(() => false));
    showActionSheetWithOptions({ options: calls ? [CopyText, CallText] : [CopyText] }, (index) =>
      index === 0 ? copy(formatPhone(value)) : openUrl(address).catch(() => {}),
    );
  };
  return (
    <HighlightText
      {...text}
      role="button"
      text={value}
      color={LINK}
      style={[styles, style]}
      onPress={ask}
    />
  );
}

async function copy(number: string): Promise<void> {
  await copyText(number);
  toast.success("复制成功");
}

const LINK = "#4096ff";
const styles = {
  color: LINK,
  textDecorationLine: "underline",
  textDecorationColor: LINK,
  ...reach(14),
} as const;
