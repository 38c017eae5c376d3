import { createAtom } from "mobx";

/**
 * The rows of a list by key, in the order in which they came; a replaced row keeps its place.
 * MobX's own map tracks each entry separately, so that reading all rows would cost more with every
 * page. This map has a single signal: whoever reads any of it is notified of every change.
 */
export class RowMap<Row> {
  private readonly rows = new Map<string, Row>();
  private readonly signal = createAtom("RowMap");

  private read(): Map<string, Row> {
    this.signal.reportObserved();
    return this.rows;
  }

  get size(): number {
    return this.read().size;
  }

  get = (key: string): Row | undefined => this.read().get(key);
  has = (key: string): boolean => this.read().has(key);
  keys = (): IterableIterator<string> => this.read().keys();
  values = (): IterableIterator<Row> => this.read().values();
  entries = (): IterableIterator<[string, Row]> => this.read().entries();
  [Symbol.iterator] = this.entries;

  set(key: string, row: Row): this {
    this.rows.set(key, row);
    this.signal.reportChanged();
    return this;
  }

  delete(key: string): boolean {
    const held = this.rows.delete(key);
    if (held) this.signal.reportChanged();
    return held;
  }

  clear(): void {
    this.rows.clear();
    this.signal.reportChanged();
  }
}
