import { makeAutoObservable, observableRef } from "mobx";
import type { PatrolChange, PatrolConfig, PatrolMarketOption } from "./api";

let openings = 0;

/** What the user has entered since the drawer was opened for one salesperson. */
export class PatrolDraft {
  readonly opening = ++openings;
  private typed: string | undefined = undefined;
  private marks = new Set<number>();

  constructor(public item: PatrolConfig) {
    makeAutoObservable(this, { item: observableRef, opening: false }, { autoBind: true });
  }

  get target(): string {
    return this.typed ?? String(this.item.targetNum ?? 0);
  }

  isSelect(marketId: number): boolean {
    return this.marks.has(marketId);
  }

  /** Takes the settings as they are on the server. A target that was typed meanwhile stays. */
  fill(item: PatrolConfig): void {
    const { targetNum } = this.typed === undefined ? item : this.item;
    this.item = { ...item, targetNum };
    this.marks = new Set(item.marketList.map(({ marketId }) => marketId));
  }

  toggle(marketId: number): void {
    if (!this.marks.delete(marketId)) this.marks.add(marketId);
  }

  setTarget(text: string): void {
    this.typed = text;
  }

  reset(): void {
    this.marks.clear();
    this.typed = "0";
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
