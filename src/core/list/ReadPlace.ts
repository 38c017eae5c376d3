import { action, computed, makeObservable, observable, runInAction } from "mobx";

/** One scroll skips this many pages without a new row and tries one more. Then the user decides. */
const MAX_PASSED_PAGES = 3;

/** What the server itself sent, before the phone added or left out anything. */
export interface SentPage {
  /** Its rows. A page without any is the last one. */
  count: number;
  /** Some servers send the total only with the first page, or never. */
  total: number | undefined;
  /** Nothing follows, whatever the total says. */
  isLast?: boolean | undefined;
}

export interface AskedPage {
  sent: SentPage;
  /** Shows the page's rows. False: the list has dropped it. */
  take(): unknown;
}

/** Resolves with nothing if the page is no longer wanted. */
type Ask = (page: number) => Promise<AskedPage | undefined>;

/**
 * How far the server's list has been read from its top without a gap. The next page to load is the
 * one that contains this position, so no row is lost when rows are removed or added at the top.
 */
export class ReadPlace {
  private rows = 0;
  /** How many rows had come by the end of each page: a server may send fewer than asked for. */
  private ends: number[] = [];
  /** The last total that the server sent, less the rows removed here since. */
  private total: number | undefined = undefined;

  constructor(private readonly held: { readonly size: number }) {
    makeObservable<this, "rows" | "total" | "countLeavers">(this, {
      rows: observable,
      total: observable,
      isAtEnd: computed,
      restart: action,
      readWhole: action,
      rowRemoved: action,
      countLeavers: action,
    });
  }

  get isAtEnd(): boolean {
    return this.total !== undefined && this.rows >= this.total;
  }

  get nextPage(): number {
    const read = this.ends.findIndex((end) => end > this.rows);
    return (read < 0 ? this.ends.length : read) + 1;
  }

  /** Starts over with nothing read. */
  restart(): void {
    this.rows = 0;
    this.ends = [];
    this.total = undefined;
  }

  readWhole(total: number): void {
    this.rows = total;
    this.total = total;
  }

  /** A row was removed on this phone: those behind it move up. */
  rowRemoved(): void {
    this.moveBack(1);
    if (this.total) this.total -= 1;
  }

  /** Loads page after page until one brings a new row or the list has ended. */
  async readOn(ask: Ask): Promise<void> {
    let passed = 0;
    await this.read(ask, (page, asked) => {
      if (!this.passes(page, asked)) return false;
      passed += 1;
      return passed <= MAX_PASSED_PAGES;
    });
  }

  /**
   * Reads the list anew from its top: the first page alone or, to keep the reader's place, as far as
   * it was read. If that was its end, one page more, onto which new rows can have pushed the last
   * ones. Changes nothing before the returned function is called, in an action: it shows all these
   * pages.
   */
  async readAnew(ask: Ask, keepsPlace = false): Promise<(() => void) | undefined> {
    const pages: AskedPage[] = [];
    const anew = new ReadPlace(this.held);
    const isRead = await anew.read(ask, (page, asked) => {
      pages.push(asked);
      anew.readPage(page, asked.sent);
      const extra = this.isAtEnd ? asked.sent.count : 0;
      // `this.rows` is read after each page, because the first one of a new day empties the list.
      return keepsPlace && anew.rows - extra < this.rows && !anew.isAtEnd;
    });
    if (!isRead) return undefined;
    return () => {
      for (const { take } of pages) if (take() === false) return;
      this.rows = anew.rows;
      this.ends = anew.ends;
      this.total = anew.total;
    };
  }

  /** Loads page after page as long as `take` wants another. False if an answer came late. */
  private async read(
    ask: Ask,
    take: (page: number, asked: AskedPage) => boolean,
  ): Promise<boolean> {
    let lowest = Number.POSITIVE_INFINITY;
    for (;;) {
      const { nextPage: page, rows } = this;
      const asked = await ask(page);
      if (!asked) return false;
      // A row was removed here meanwhile, and the answer may still count it: ask again.
      if (this.rows < rows) continue;
      const { total } = asked.sent;
      this.countLeavers(total);
      // Rows have moved up: this page would leave a gap, so ask again from the new position. A total
      // that falls to the same value again only goes up and down, and the list would never grow.
      if (page > this.nextPage && total !== undefined && total < lowest) lowest = total;
      else if (!take(page, asked)) return true;
    }
  }

  /** Shows the page. True if it had no new row and, by the total, more rows follow. */
  private passes(page: number, { take, sent }: AskedPage): boolean {
    return runInAction(() => {
      const before = this.held.size;
      if (take() === false) return false;
      this.readPage(page, sent);
      return this.held.size <= before && this.rows < (this.total ?? 0);
    });
  }

  /** Any row that the total has lost may have been above this position, so move back that far. */
  private countLeavers(total: number | undefined): void {
    if (total === undefined) return;
    this.moveBack(Math.max(0, (this.total ?? total) - total));
    this.total = total;
  }

  private readPage(page: number, { count, isLast }: SentPage): void {
    this.ends.length = page - 1;
    this.rows = (this.ends.at(-1) ?? 0) + count;
    if (count > 0) this.ends.push(this.rows);
    if (count === 0 || isLast) {
      this.total ??= this.rows;
      this.rows = Math.max(this.rows, this.total);
    }
  }

  private moveBack(rows: number): void {
    this.rows = Math.max(0, this.rows - rows);
  }
}
