import fc from "fast-check";
import { expect } from "vitest";

/** The server's side: a list of ids that changes while it is being read. */
export class ChangingList {
  /** Changes to make while the next pages are being fetched, one for each page. */
  readonly meanwhile: (() => void)[] = [];

  constructor(
    public ids: number[],
    /** What it sends at most, however many rows it is asked for. */
    private readonly pageSize = 20,
  ) {}

  page(pageNo: number) {
    this.meanwhile.shift()?.();
    const [start, end] = [(pageNo - 1) * this.pageSize, pageNo * this.pageSize];
    const total = this.ids.length;
    return { ids: this.ids.slice(start, end), total, hasMore: end < total };
  }

  remove(id: unknown): void {
    this.ids = this.ids.filter((one) => one !== id);
  }
}

/** The phone's side: a list, as its user sees and scrolls it. */
interface ScrolledList {
  load(): Promise<unknown>;
  /** Only of a list that keeps the reader's place. */
  reload?(): Promise<unknown>;
  scroll(): Promise<unknown>;
  shown(): unknown[];
  hasEnded(): boolean;
  /** Called when the user has removed a row on the phone. */
  remove(id: number): void;
}

const COUNT = fc.integer({ min: 1, max: 130 });
const PAGE_SIZE = fc.constantFrom(20, 15);
const CHANGES = fc.array(
  fc.record({
    what: fc.constantFrom("leaves", "is removed here", "arrives", "fails", "reloads"),
    at: fc.nat(),
    isMeanwhile: fc.boolean(),
  }),
);

/** Whatever changes, scrolling on shows each row that stayed, in server order, and the end. */
export const losesNoRow = (make: (server: ChangingList) => ScrolledList) =>
  fc.assert(
    fc.asyncProperty(COUNT, PAGE_SIZE, CHANGES, async (count, pageSize, changes) => {
      const ids = Array.from({ length: count }, (_, n) => n + 1);
      const server = new ChangingList(ids, pageSize);
      const list = make(server);
      await list.load();

      for (const [n, { what, at, isMeanwhile }] of changes.entries()) {
        const change = () => {
          const ids = what === "is removed here" ? list.shown() : server.ids;
          const id = ids[at % (ids.length || 1)];
          if (what === "fails") throw new Error("网络异常");
          if (what === "arrives") server.ids.unshift(1000 + n);
          else server.remove(id);
          if (what === "is removed here") list.remove(Number(id));
        };
        if (what === "reloads") {
          if (!list.reload) continue;
          // Changes pile up while the list asks for nothing, but few can fall into one reload.
          server.meanwhile.splice(2);
          const wasWhole = list.hasEnded() && list.shown().length > 0;
          await list.reload().catch(() => {});
          if (wasWhole && list.shown().length > 0) expect(list.hasEnded()).toBe(true);
          continue;
        }
        if (isMeanwhile || what === "fails") server.meanwhile.push(change);
        else change();
        await list.scroll().catch(() => {});
      }
      server.meanwhile.length = 0;
      for (let n = 0; n < 20 && !list.hasEnded(); n += 1) await list.scroll();

      const stayed = server.ids.filter((id) => id <= count);
      expect(list.shown().filter((id) => stayed.includes(Number(id)))).toEqual(stayed);
      const isEmpty = !server.ids.length || !list.shown().length;
      expect(list.hasEnded() || isEmpty).toBe(true);
    }),
    { numRuns: 300 },
  );
