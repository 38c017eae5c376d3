/*
 * Runs the store on a small staff list in memory and checks its sections, search, marks and
 * reloads. The helpers turn a store into a short string or a list of ids, so that one expectation
 * covers the whole list.
 */
import { describe, expect, it } from "vitest";
import { SearchListStore } from "./SearchListStore";
import { IFromType, type SearchListSources } from "./searchListSources";

const STAFF = [
  { crmId: 7, name: "张三" },
  { crmId: 8, name: "Bob" },
  { crmId: 9, name: "2号店" },
  { crmId: 10, name: "赵六" },
];

const from = (api: () => Promise<object[]>): SearchListSources => ({
  [IFromType.staff]: { api, valKey: "crmId", compareKey: "crmId" },
});

const seen = (store: SearchListStore) =>
  store.shown.map(({ title, data }) => `${title}:${data.map(({ name }) => name)}`).join(" ");

const marked = (store: SearchListStore) => store.selectedRows.map(({ val }) => val);

async function open(api = async (): Promise<object[]> => STAFF) {
  // No row has the id 99, so this earlier choice gets no mark and only 7 does.
  const store = new SearchListStore(IFromType.staff, [{ crmId: 7 }, { crmId: 99 }], {}, from(api));
  await store.reloaddataSource();
  return store;
}

describe("a search list", () => {
  it("groups by initial and marks what was chosen earlier", async () => {
    const store = await open();
    // A name that starts with a digit has no initial and goes under "#", after the letters.
    expect(seen(store)).toBe("B:Bob Z:张三,赵六 #:2号店");
    expect(marked(store)).toEqual([7]);
  });

  it("filters by the text when editing ends, and keeps marks through a search", async () => {
    const store = await open();
    store.setNamevalue("赵");
    // Typing alone changes only `namevalue`, so the letters are still complete here.
    expect(store.letters).toEqual(["B", "Z", "#"]);
    store.endEditing();
    expect(seen(store)).toBe("Z:赵六");
    // The mark is set while the list is filtered, but it lands in `dataSource` and so outlasts the
    // search.
    const [found] = store.shown[0]?.data ?? [];
    if (found) store.setDataSelected(found, true);
    // The search minds the case: "bob" doesn't find "Bob".
    store.setNamevalue("bob");
    store.endEditing();
    expect(seen(store)).toBe("");
    store.setNamevalue("");
    expect(seen(store)).toBe("B:Bob Z:张三,赵六 #:2号店");
    expect(marked(store)).toEqual([7, 10]);
  });

  it("keeps the current marks on a refresh, and its rows if that fails", async () => {
    // The first load and the first refresh use these up; the second refresh finds none left and
    // throws.
    const answers = [async () => STAFF, async () => [...STAFF, { crmId: 11, name: "钱七" }]];
    const store = await open(async () => {
      const answer = answers.shift();
      if (!answer) throw new Error("网络未连接");
      return answer();
    });
    const rows = store.dataSource.flatMap(({ data }) => data);
    // Moves the only mark from 7 to 9, which shows that a reload goes by the present marks and not
    // by `defaultData`.
    for (const row of rows) store.setDataSelected(row, row.val === 9);
    await store.refresh();
    expect(marked(store)).toEqual([9]);
    expect(store.letters).toContain("Q");
    await expect(store.refresh()).rejects.toThrow("网络未连接");
    // The failed load never reaches `dealResponse`, so `refresh` itself has to reset the status.
    expect([marked(store), store.refreshStatus]).toEqual([[9], 0]);
  });

  it("is empty for a source that it doesn't know", async () => {
    const store = new SearchListStore(undefined);
    await store.reloaddataSource();
    expect(store.dataSource).toEqual([]);
  });
});
