import { formatUtils } from "@/core/date/format";
import { numberUtils } from "@/core/numbers/numberUtils";
import { formatPhone } from "./formatPhone";
import { HighlightText, type HighlightTextProps } from "./HighlightText";
import { LabelPhone } from "./LabelPhone";

interface LabelProps extends Omit<HighlightTextProps, "text"> {
  type?: "default" | "amount" | "phone" | "date" | "dateTime";
  value?: string | number | null;
  /** Pattern of a date. */
  format?: string;
  /** Decimal places of an amount, at most. */
  digits?: number;
  /** Hides the number from the user: `secretValue` is shown instead. */
  secret?: boolean;
  secretValue?: string;
  /** The number can't be pressed. */
  disablePhoneAction?: boolean;
}

/** A business value, formatted as text. */
export function Label(props: LabelProps) {
  const {
    type = "default",
    value,
    format,
    digits = 2,
    secret = false,
    secretValue = "***",
    disablePhoneAction = false,
    ...text
  } = props;
  const raw = String(value ?? "");
  switch (type) {
    case "amount":
      return <HighlightText {...text} text={amount(raw, digits)} />;
    case "date":
      return <HighlightText {...text} text={formatUtils.dateStr(value, format ?? "YY-MM-DD")} />;
    case "dateTime":
      return (
        <HighlightText {...text} text={formatUtils.dateStr(value, format ?? "YY-MM-DD HH:mm")} />
      );
    case "phone":
      if (secret) return <HighlightText {...text} text={secretValue} />;
      if (disablePhoneAction) return <HighlightText {...text} text={formatPhone(raw)} />;
      if (/^\d{11,}$/.test(raw)) return <LabelPhone {...text} value={formatPhone(raw)} />;
      return <HighlightText {...text} text={raw} />;
    default:
      return <HighlightText {...text} text={raw} />;
  }
}

/** Rounded, without added zeros; anything that isn't a number stays as it is. */
const amount = (value: string, digits: number) =>
  value === "" ? "" : String(numberUtils.toFixed(value, digits));
