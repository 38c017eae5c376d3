import { ACCOUNTS, type AccountKind } from "../accounts";
import { SelectImageItem } from "./SelectImageItem";

interface ScreenshotFieldProps {
  kind: AccountKind;
  docId: string | undefined;
  disabled?: boolean;
  /** Gets "" when the picture was removed. */
  onChange(docId: string): void;
}

/** The one screenshot that shows an account's friends or fans. */
export const ScreenshotField = ({ kind, docId, disabled, onChange }: ScreenshotFieldProps) => (
  <SelectImageItem
    itemData={{ maxImgNum: 1, key: "picId", caption: "" }}
    valueId={docId ? [docId] : []}
    placeholder={ACCOUNTS[kind].placeholder}
    disabled={disabled}
    callBack={(_key, value) => onChange(value)}
  />
);
