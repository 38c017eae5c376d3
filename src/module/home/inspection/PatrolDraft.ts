import { makeAutoObservable } from "mobx";
import type { PatrolChange, PatrolConfig, PatrolMarketOption } from "./api";

let openings = 0;

/** What the user has entered since the drawer was opened for one salesperson. */
export class PatrolDraft {
  readonly opening = ++openings;
  target: string;
  private marks = new Set<number>();

  constructor(readonly item: PatrolConfig) {
    this.target = String(item.targetNum ?? 0);
    makeAutoObservable(this, { item: false, opening: false }, { autoBind: true });
  }

  isSelect(marketId: number): boolean {
    return this.marks.has(marketId);
  }

  markSavedMarkets(): void {
    this.marks = new Set(this.item.marketList.map(({ marketId }) => marketId));
  }

  toggle(marketId: number): void {
    if (!this.marks.delete(marketId)) this.marks.add(marketId);
  }

  setTarget(text: string): void {
    this.target = text;
  }

  reset(): void {
    this.marks.clear();
    this.target = "0";
  }

  /** What to save, given all markets on offer; undefined while the target isn't a whole number. */
  changeAmong(markets: PatrolMarketOption[]): PatrolChange | undefined {
    if (!/^\d*$/.test(this.target)) return undefined;
    return {
      staffId: this.item.staffId,
      targetNum: Number(this.target),
      marketList: markets
        .filter(({ codeValue }) => this.isSelect(codeValue))
        .map(({ codeValue }) => ({ marketId: codeValue })),
    };
  }
}
