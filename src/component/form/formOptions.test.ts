/*
 * Checks how the option loaders mark, flatten, filter and request the options of a form row. Each
 * test builds its own fake sources, which answer with fixed lists and record their calls. The
 * results are compared as short strings of codes, so a wrong mark, order or omission shows
 * directly.
 */
import { describe, expect, it } from "vitest";
import type { FilterOption } from "../select/option";
import { dictOptions, type FormSources, pickerOptions, popOptions } from "./formOptions";
import { type FormItem, ListItemTypes } from "./types";

/**
 * The items field is left out when there are no children, instead of being set to undefined.
 */
const option = (codeValue: number, codeName: string, items?: FilterOption[]): FilterOption => ({
  codeValue,
  codeName,
  ...(items && { items }),
});

/**
 * Covers three cases: code 0 is dropped by the fake filter, 3 has no children, and 5 has the child
 * 51. The list is shared between tests, so a loader that wrote to it would be noticed.
 */
const INDUSTRIES = [option(0, "其他"), option(3, "女装"), option(5, "男装", [option(51, "西装")])];

function sources() {
  const asked: unknown[][] = [];
  // Builds a source that logs its name and exactly the arguments it was given, then resolves to
  // the fixed answer.
  const ask =
    <T>(name: string, answer: T) =>
    async (...fields: unknown[]) => {
      asked.push([name, ...fields]);
      return answer;
    };
  const from: FormSources = {
    dictionary: ask("dictionary", INDUSTRIES),
    freshDictionary: ask("fresh", [option(1, "零售")]),
    accounts: ask("accounts", [{ id: "9007199254740993", accountNumber: "小店01" }]),
    districts: ask("districts", [option(8, "上城区")]),
    // The filter isn't logged, so it never appears among the recorded calls.
    withoutRemoved: (_, options) => options.filter(({ codeValue }) => codeValue !== 0),
  };
  return { from, asked };
}

const item = (key: string, more: Partial<FormItem> = {}): FormItem => ({
  key,
  type: ListItemTypes.listItemTypeDict,
  ...more,
});

/**
 * Puts brackets round selected codes: 3 selected and 5 not gives "[3] 5".
 */
const marks = (options: { codeValue: unknown; selected?: boolean }[]) =>
  options.map(({ codeValue, selected }) => (selected ? `[${codeValue}]` : codeValue)).join(" ");

describe("the options of a form row", () => {
  // The text "3,5" is split for a multiple choice, and the text "3" matches the number 3. In the
  // flat case option 5 gives way to its child 51, while 3 has no children and keeps its mark.
  it.each([
    [{ isMulti: true }, "3,5", "[3] [5]"],
    [{}, 3, "[3] 5"],
    [{}, "", "3 5"],
    [{}, undefined, "3 5"],
    [{ needFlatItems: true }, "3", "[3] 51"],
  ])("get a mark for the current value, on copies: %j %j", async (more, valueId, expected) => {
    const { from } = sources();
    const options = await dictOptions(item("industryId", { dictKey: "x", ...more }), valueId, from);
    expect(marks(options)).toBe(expected);
    // The marks must be on copies; the shared list may not gain a selected field.
    expect(JSON.stringify(INDUSTRIES)).not.toContain("selected");
  });

  // A loose comparison would treat "" and 0 as equal and select "否" in a row that has no value
  // yet.
  it("with an empty value don't mark the value 0", async () => {
    const popData = [option(0, "否"), option(1, "是")];
    const { from } = sources();
    expect(marks(await dictOptions(item("flag", { popData }), "", from))).toBe("0 1");
    expect(marks(await dictOptions(item("flag", { popData }), 0, from))).toBe("[0] 1");
  });

  it("of a source account need a customer source, and one that has accounts", async () => {
    const { from } = sources();
    // This id is above the largest integer that a number holds exactly, so it must stay text to
    // match.
    const row = item("sourceAccountId", { codename: 4 });
    expect(marks(await dictOptions(row, "9007199254740993", from))).toBe("[9007199254740993]");
    await expect(dictOptions(item("sourceAccountId"), "", from)).rejects.toMatchObject({
      message: "请先选择客户来源",
      seconds: 1,
    });
    await expect(dictOptions(row, "", { ...from, accounts: async () => [] })).rejects.toThrow(
      "请先到web后台新增来源账号",
    );
  });

  it("are requested with what the row depends on", async () => {
    const { from, asked } = sources();
    await dictOptions(item("bizType", { dictKey: 14003, needItems: true }), "", from);
    await popOptions(item("businessModel", { dictKey: 14005, codename: 2 }), from);
    await popOptions(item("state", { dictKey: "states" }), from);
    await pickerOptions(item("streetId", { codename: 7 }), from);
    expect(await pickerOptions(item("streetId"), from)).toEqual([]);
    // Five calls leave four requests, because a street row without a city returns an empty list
    // without asking.
    expect(asked).toEqual([
      ["dictionary", 14003, true, 1],
      ["fresh", 14005, true, 1, { parentId: 2 }],
      ["dictionary", "states"],
      ["districts", 7],
    ]);
  });
});
