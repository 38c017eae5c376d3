/*
 * Offers the three things a follow-up can wait for as tiles, marks the current one and reports the
 * code of the tile that is pressed.
 */
import type { WaitingType } from "../../visitModel/activityDraft";
import { ChoiceTile, ChoiceTiles } from "./ChoiceTile";

/**
 * Code, title and icon of each tile, in the order shown. `as const` keeps the codes as literal
 * types, which lets them pass as a `WaitingType`.
 */
const WAITING_CHOICES = [
  ["WAIT_CUSTOMER", "等客户回复", "chat"],
  ["WAIT_WAREHOUSE", "等仓库处理", "box"],
  ["APPOINTMENT", "约好再联系", "calendar"],
] as const;

interface WaitingTilesProps {
  label: string;
  /**
   * With `undefined` or a code that isn't listed, no tile is selected.
   */
  value: string | undefined;
  disabled: boolean;
  /** What each tile's `testID` begins with; the waiting type follows. */
  idPrefix?: string;
  onChange: (waitingType: WaitingType) => void;
}

/** What a follow-up waits for. */
export const WaitingTiles = ({ label, value, disabled, idPrefix, onChange }: WaitingTilesProps) => (
  <ChoiceTiles label={label}>
    {WAITING_CHOICES.map(([waitingType, title, icon]) => (
      <ChoiceTile
        key={waitingType}
        testID={idPrefix && `${idPrefix}${waitingType}`}
        title={title}
        icon={icon}
        selected={waitingType === value}
        disabled={disabled}
        onPress={() => onChange(waitingType)}
      />
    ))}
  </ChoiceTiles>
);
