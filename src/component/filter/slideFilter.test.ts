/*
 * Runs the filter's store and panel together, with fake timers and with requests that stay open
 * until a test answers them by name. `open` builds both objects around the given items and wires
 * the panel's callbacks to the store. A test then makes choices through the panel and compares
 * what a confirmation reports with what the items hold. Choices count only once confirmed, so the
 * order of changing, confirming and reopening matters in nearly every case.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import type { FilterOption } from "../select/option";
import type { FilterSources } from "./filterSources";
import { SlideFilterPanel } from "./SlideFilterPanel";
import { SlideFilterStore } from "./SlideFilterStore";
import { DataFilterType, FilterType, type SlideFilterItem } from "./types";

/**
 * A falsy `code`, such as 0 or "", is left out just like a missing one.
 */
const option = (codeValue: number, codeName: string, code?: string | number): FilterOption => ({
  codeValue,
  codeName,
  ...(code && { code }),
});
const field = (key: string, filterType: number, more: Partial<SlideFilterItem> = {}) => ({
  key,
  title: key,
  filterType,
  ...more,
});

/** Requests that stay pending until the test answers them. */
function held() {
  // Keyed by request name, so asking again under the same name replaces the earlier resolver, and
  // that earlier promise can no longer be answered.
  const waiting = new Map<string, (options: FilterOption[]) => void>();
  const ask = (name: string) =>
    new Promise<FilterOption[]>((resolve) => {
      waiting.set(name, resolve);
    });
  const answer = async (name: string, options: FilterOption[]) => {
    // A name that was never asked is passed over silently, so a misspelt one shows up only in a
    // later expectation.
    waiting.get(name)?.(options);
    // Moving on by 0 ms lets the promise callbacks behind the answer run, without using up a delay
    // that a test is measuring.
    await vi.advanceTimersByTimeAsync(0);
  };
  // Answered names stay in the map, so this lists each distinct request made so far.
  return { ask, answer, asked: () => [...waiting.keys()] };
}

function open(items: SlideFilterItem[], { isDepartmentManager = false, defaults = {} } = {}) {
  const { ask, answer, asked } = held();
  const sources: FilterSources = {
    dictionary: (key) => ask(`dictionary ${key}`),
    itemsOfType: (id) => ask(`type ${id}`),
    markets: (cityId) => ask(`markets ${cityId}`),
    allStaff: () => ask("all staff"),
    // Keeps a call without parameters ("own") apart from one with an empty department (`""`),
    // which a test below relies on.
    staffOfDepartment: (params) => ask(`staff of ${params ? `"${params.depId}"` : "own"}`),
    productSystems: () => ask("systems"),
    departments: () => ask("departments"),
    isDepartmentManager: () => isDepartmentManager,
  };
  const store = new SlideFilterStore(items, sources);
  const confirmed: { values: object; raw: Record<string, unknown> }[] = [];
  const panel = new SlideFilterPanel(store.dataSource, {
    defaultCatchFilterData: defaults,
    onValueChanged: (values, raw) => confirmed.push({ values, raw }),
    onHeaderRefresh: store.onHeaderRefresh,
    onSetDataSource: store.setDataSourceByKey,
  });
  const item = (key: string) => store.dataSource.find((one) => one.key === key) as SlideFilterItem;
  // A refused confirmation adds no report, so this then returns the previous one, or undefined if
  // there is none.
  const confirm = () => {
    panel.confirm((done) => done());
    return confirmed.at(-1);
  };
  const reopen = () => panel.show(() => {});
  return { store, panel, item, confirm, reopen, answer, asked, confirmed };
}

const BEIJING = option(1, "北京");
const HANGZHOU = option(2, "杭州");

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe("confirming", () => {
  it("reports each kind in its own form and remembers the raw choices", () => {
    const grades = [option(3, "A+"), option(2, "A")];
    const { panel, item, confirm, reopen } = open([
      field("name", FilterType.TextType),
      field("flag", FilterType.SwitchType),
      field("grades", FilterType.MultiSelectType, {
        datas: [{ codeValue: "7", codeName: "七" }, ...grades],
      }),
      field("state", FilterType.RadioType, { datas: [{ codeValue: "7", codeName: "七" }] }),
      field("page", FilterType.PageType, { datas: grades }),
      field("price", FilterType.RangeInput),
      field("created", FilterType.DateType),
      field("order", FilterType.DropDownType),
      field("kind", FilterType.SelectPageType, {
        datas: [
          { ...option(0, "全部"), key: "all" },
          { ...option(1, "新"), key: "new" },
        ],
        cacheResult: { name: "新", index: 1 },
      }),
    ]);
    // Opening copies the remembered choices into the edited ones, so `kind` starts with its
    // `cacheResult`.
    reopen();
    const untouched = confirm()?.values;
    // The untouched switch reports 0, and `kind` reports the `key` of the option at the remembered
    // index 1. `toEqual` ignores keys whose value is undefined, so the presence of an empty field
    // needs the separate check on the keys.
    expect(untouched).toEqual({ flag: 0, kind: "new" });
    // An empty field is reported too, or the screen would keep its last filter.
    expect(Object.keys(untouched ?? {})).toContain("page");

    // The multiple choice reports this string code as the number 7, while the single choice
    // reports it unchanged as "7".
    const seven = { codeValue: "7", codeName: "七" };
    const change = () => {
      panel.onTextDidChanged(item("name"), "张");
      panel.onCheckBoxChanged(item("flag"));
      panel.onSelectChanged(item("grades"), [seven, ...grades]);
      panel.onSelectChanged(item("state"), [seven]);
      panel.onPageChanged(item("page"), grades[0], 0);
      // Position 1 is the upper bound, so the lower one stays open and the price is reported as
      // ["", "5"].
      panel.onTextDidChanged(item("price"), "5", 1);
      panel.onDateSelectDidChanged(item("created"), "2024-03-05", "2024-03-05");
      panel.onDropDownMenuSelecteDidChanged(item("order"), 1);
    };
    change();
    reopen();
    // What was left without "确定" isn't applied with the next one.
    expect(confirm()?.values).toEqual(untouched);
    // The same changes start again from the restored state. Had `reopen` left the switch on, this
    // second tap would turn it off and report 0 instead of 1.
    change();
    const { values, raw } = confirm() ?? {};
    expect(values).toEqual({
      name: "张",
      flag: 1,
      grades: [7, 3, 2],
      state: "7",
      page: 3,
      price: ["", "5"],
      created: { start: "2024-03-05", end: "2024-03-05" },
      kind: "new",
    });
    // The raw form is what gets remembered: the page choice keeps its name beside the key, and the
    // switch is true where the reported value is 1. `order` appears here as position 1, though it
    // has no defined value above.
    expect(raw).toMatchObject({ page: { key: 3, name: "A+" }, order: 1, flag: true });

    // No option and position -1 clear the page choice. Neither this nor the new lower bound is
    // confirmed, so the next opening drops both and the raw choices come out as before.
    panel.onPageChanged(item("page"), undefined, -1);
    panel.onTextDidChanged(item("price"), "9", 0);
    reopen();
    expect(confirm()?.raw).toEqual(raw);
  });

  it("keeps a remembered plain value until its options have come", async () => {
    const { item, confirm, reopen, answer } = open([
      field("state", DataFilterType.FlagStatus, { dictKey: "states", cacheResult: 2 }),
    ]);
    reopen();
    expect(confirm()?.values).toEqual({ state: 2 });
    // The options arrive while the panel is open. The plain 2 is then matched to the option whose
    // `codeValue` is 2, so the raw choice becomes a list of options while the reported value stays
    // 2.
    await answer("dictionary states", [option(1, "一"), option(2, "二")]);
    expect(confirm()).toEqual({ values: { state: 2 }, raw: { state: [option(2, "二")] } });
    expect(item("state").cacheResult).toEqual([option(2, "二")]);
  });

  // An undefined message means that the confirmation goes through. An open bound is accepted on
  // either side, and so is a wholly empty range. ["1", "-2"] breaks two rules at once, as -2 is
  // neither positive nor above 1, and gets the message about positive integers. The rows with a
  // bad second range show that checking doesn't stop after a good first one.
  it.each([
    [["", "4"], ["1", "2"], undefined],
    [["3", ""], ["", ""], undefined],
    [["5", "3"], ["1", "2"], "最小范围需小于等于最大范围"],
    [["1", "3.5"], ["1", "2"], "必须为正整数"],
    [["1.5", "3"], ["1", "2"], "必须为正整数"],
    [["1", "3"], ["1", "-2"], "必须为正整数"],
    [["1", "3"], ["9", "2"], "最小范围需小于等于最大范围"],
  ])("checks every bound of every range: %j and %j", (first, second, message) => {
    const { panel, confirm, reopen } = open([
      field("price", FilterType.RangeInput, { cacheResult: first }),
      field("count", FilterType.RangeInput, { cacheResult: second }),
    ]);
    reopen();
    // The panel is new in each case, so undefined here means that nothing was reported at all.
    expect(confirm()?.values).toEqual(message ? undefined : { price: first, count: second });
    expect(panel.toastText).toBe(message ?? "");
  });

  it("refuses an end before its start and shows each message for its whole time", () => {
    const { panel, item } = open([field("created", FilterType.DateType)]);
    panel.onDateSelectDidChanged(item("created"), "2024-03-05", "2024-03-01");
    // A refused range isn't stored, not even its start.
    expect(item("created").result).toBeUndefined();
    vi.advanceTimersByTime(1500);
    panel.onDateSelectDidChanged(item("created"), "2024-03-05", "2024-03-01");
    // The second message appears at 1500 ms. At 3000 it must still be there, although the first
    // one's time ran out in between, and at 3500 it is gone, 2000 ms after it was shown. A
    // leftover timer of the first message would clear it too early.
    vi.advanceTimersByTime(1500);
    expect(panel.toastText).toBe("开始日期需小于结束日期");
    vi.advanceTimersByTime(500);
    expect(panel.toastText).toBe("");
  });
});

describe("resetting", () => {
  it("restores the screen's defaults and the initial date range, and clears the rest", () => {
    const all = [option(3, "全部")];
    const range = { start: "2024-03-01", end: "2024-03-05" };
    const { panel, item, confirm, reopen } = open(
      [
        field("staffFlag", FilterType.MultiSelectType, { datas: all }),
        field("created", FilterType.DateType, { result: range }),
        field("name", FilterType.TextType, { cacheResult: "张" }),
      ],
      { defaults: { staffFlag: all } },
    );
    reopen();
    panel.onDateSelectDidChanged(item("created"), "2024-01-01", "2024-01-02");
    panel.reset();
    // A reset changes only the edited values. The remembered text stays until the confirmation
    // below, which reports no name any more.
    expect(item("name").cacheResult).toBe("张");
    // `staffFlag` comes from the screen's defaults, and `created` returns to the `result` it was
    // opened with, not to the January days chosen since.
    expect(confirm()?.values).toEqual({ staffFlag: [3], created: range });
  });
});

describe("markets and staff that depend on another choice", () => {
  // Both tests below open these same objects, so changes made to them in place would carry over
  // from one test to the next.
  const items = [
    field("cityId", FilterType.PageType, {
      datas: [BEIJING, HANGZHOU],
      cacheResult: { key: 1, name: "北京" },
    }),
    field("marketId", DataFilterType.SelectMarket, { cacheResult: { key: 10, name: "老市场" } }),
  ];

  it("shows the markets of the newest city, whichever answer comes last", async () => {
    const { panel, item, answer } = open(items);
    panel.onPageChanged(item("cityId"), BEIJING, 0);
    panel.onPageChanged(item("cityId"), HANGZHOU, 1);
    await answer("markets 2", [option(20, "四季青")]);
    // The older request is answered last, and its market must not replace those of city 2.
    await answer("markets 1", [option(10, "老市场")]);
    expect(item("marketId").datas).toEqual([option(20, "四季青")]);
  });

  it("reloads the markets when an unconfirmed city is dropped, else keeps the market", async () => {
    const { panel, item, confirm, reopen, answer } = open(items);
    // The remembered city is enough to ask for its markets; no tap is needed.
    await answer("markets 1", [option(10, "老市场")]);
    reopen();
    expect(item("marketId").result).toEqual({ key: 10, name: "老市场" });

    panel.onPageChanged(item("cityId"), HANGZHOU, 1);
    await answer("markets 2", [option(20, "四季青")]);
    // Dropping the unconfirmed city 2 brings back city 1, so the loaded markets no longer fit. The
    // list is emptied and the market choice cleared, even the remembered one, until the markets of
    // city 1 come again.
    reopen();
    expect(item("marketId")).toMatchObject({ datas: [], result: {}, cacheResult: {} });
    // This answers the second request of that name, made by the reopening.
    await answer("markets 1", [option(10, "老市场")]);
    expect(item("marketId").datas).toEqual([option(10, "老市场")]);
    expect(confirm()?.values).toEqual({ cityId: 1 });

    // The reset clears the city without confirming, so reopening restores city 1 and its markets
    // are asked for once more.
    panel.reset();
    reopen();
    await answer("markets 1", [option(10, "老市场")]);
    expect(item("marketId").datas).toEqual([option(10, "老市场")]);
  });

  it("loads the staff of the chosen department, and asks without a department after a reset", async () => {
    const { panel, item, asked, answer } = open([
      field("depId", DataFilterType.DepType),
      field("staffId", DataFilterType.StaffType),
    ]);
    // The item keeps its original kind until the departments arrive, and only then becomes an
    // option page.
    expect(item("depId").filterType).toBe(DataFilterType.DepType);
    await answer("departments", [option(5, "销售部")]);
    expect(item("depId").filterType).toBe(FilterType.PageType);
    panel.onPageChanged(item("depId"), option(5, "销售部"), 0);
    await answer('staff of "5"', [option(7, "张三")]);
    // This request was made before the department was chosen, so its late answer must not replace
    // the staff of department 5.
    await answer("all staff", [option(8, "李四")]);
    expect(item("staffId")).toMatchObject({ datas: [option(7, "张三")], showSearch: true });
    panel.reset();
    // After the reset the request carries an empty `depId`, which differs from a request for one's
    // own department.
    expect(asked()).toContain('staff of ""');
  });
});

describe("where staff options come from", () => {
  // The empty `popData` doesn't count as fixed staff, so every row still sends one request. "dep"
  // asks for the own department with or without the manager flag, "all" asks for everyone even for
  // a manager, and an empty type asks for a manager's own department.
  it.each([
    ["dep", false, "staff of own"],
    ["dep", true, "staff of own"],
    ["all", true, "all staff"],
    ["", true, "staff of own"],
    [undefined, false, "all staff"],
  ] as const)("staffType %s, department manager %s: %s", (staffType, isDepartmentManager, from) => {
    const item = field("staffId", DataFilterType.StaffType, { popData: [], staffType });
    // Read straight after opening, so the request must have gone out without waiting for a timer
    // or a promise.
    expect(open([item], { isDepartmentManager }).asked()).toEqual([from]);
  });

  it("offers fixed staff without a request", () => {
    const popData = [option(7, "张三")];
    const { item, asked } = open([field("staffId", DataFilterType.StaffType, { popData })]);
    expect([item("staffId").datas, asked()]).toEqual([popData, []]);
  });
});

describe("searching on the option page", () => {
  const long = field("sourceId", DataFilterType.DictTypeSingle, { dictKey: "sources" });
  const own = field("kind", FilterType.PageType, {
    showSearch: true,
    datas: [option(1, "甲"), option(2, "乙")],
  });
  // Joins the names into one string, so a single comparison checks both which options are left and
  // their order.
  const names = (item: SlideFilterItem) => item.datas?.map(({ codeName }) => codeName).join("");

  it("filters by name or code once typing pauses", async () => {
    const { panel, item, answer } = open([long]);
    await answer("dictionary sources", [
      option(1, "甲", "x1"),
      option(2, "乙", 41),
      option(3, "丙1"),
      option(4, "丁", 5),
    ]);
    panel.openOptions(item("sourceId"));
    panel.setFilterText("x");
    vi.advanceTimersByTime(200);
    panel.setFilterText("1");
    // "x" was typed at 0 ms and "1" at 200, so at 400 the list must still be whole; a filter for
    // "x" at 300 would have left only "甲". At 500, 300 ms after the last change, "1" matches "甲"
    // by its code "x1", "乙" by the number 41 and "丙1" by its name. "丁" has code 5 and drops out.
    vi.advanceTimersByTime(200);
    expect(names(item("sourceId"))).toBe("甲乙丙1丁");
    vi.advanceTimersByTime(100);
    expect(names(item("sourceId"))).toBe("甲乙丙1");
  });

  it("filters only the list that the text was typed for, and restores it on leaving", async () => {
    const { panel, item, answer } = open([long, own]);
    await answer("dictionary sources", [option(1, "甲"), option(2, "乙")]);
    panel.openOptions(item("sourceId"));
    panel.setFilterText("甲");
    // Leaves before the 300 ms are over, so the filter for "甲" is still pending here and must
    // touch neither this list nor the next one.
    panel.backParent();
    panel.openOptions(item("kind"));
    panel.setFilterText("乙");
    vi.advanceTimersByTime(300);
    expect([names(item("sourceId")), names(item("kind"))]).toEqual(["甲乙", "乙"]);
    panel.backParent();
    expect(names(item("kind"))).toBe("甲乙");
  });
});
