/*
 * Runs the helpers of data.ts on small literal inputs, mostly at the edges where they change
 * course: missing or unparsable values, zero, ids of both lengths, entries without a second level.
 * The picker helpers extend the entries they are given, so calls on one array influence each
 * other.
 */
import { expect, it, vi } from "vitest";
import * as data from "./data";
import { getFirstLetter } from "./letters";

it("sorts names into sections by letter, the others last", async () => {
  const names = ["张三", "abc", "123", "Bob", null].map((codeName) => ({ codeName }));
  const { letters, resData, data: rows } = await data.format2IndexBarData(JSON.stringify(names));
  expect(letters).toEqual(["A", "B", "Z", "#"]);
  expect(resData.at(-1)?.data).toEqual([{ codeName: "123" }, { codeName: null }]);
  expect(rows).toEqual(names);
  await expect(data.format2IndexBarData("[")).rejects.toThrow();
  expect(["重庆", "曾小明", "长沙", ""].map(getFirstLetter)).toEqual(["C", "Z", "C", "#"]);
});

// A plain negative loses its minus and a percentage keeps it. Text that parses to NaN is neither
// above nor below zero, so it stays grey and unchanged.
it.each([
  ["-12.5%", "-12.5%", "down"],
  ["-12", "12", "down"],
  [-3, 3, "down"],
  ["8%", "8%", "up"],
  ["0", "0", "#999999"],
  ["/", "/", "#999999"],
  ["暂无", "暂无", "#999999"],
  [undefined, undefined, "#999999"],
])("shows the trend %s", (value, shown, color) => {
  expect(data.getTrendValue(value, "up", "down")).toEqual({
    trendStyle: { color },
    value: shown,
  });
});

it("sorts percentages by whole percents", () => {
  for (let percent = -100; percent <= 100; percent += 1) {
    expect(data.percentToPoint(`${percent}%`)).toBe(percent / 100);
  }
  expect(["12.5%", "12.9%", "/", 7].map(data.percentToPoint)).toEqual([0.12, 0.12, 0, 0.07]);
  expect(data.percentToPoint("暂无")).toBeNaN();
});

it("writes fractions as percentages", () => {
  // The arrow keeps map's index from being taken as `decimals`. The string "0.5" gives 0% because
  // only numbers are converted.
  expect([1, 0.256, 0, "0.5", Number.NaN, -0.1].map((value) => data.toPercentage(value))).toEqual([
    "100%",
    "26%",
    "0%",
    "0%",
    "0%",
    "-10%",
  ]);
  expect(data.toPercentage(0.12345, 2)).toBe("12.35%");
});

it("always gives a whole colour", () => {
  // 0.000001 × 16777215 is about 16.8, floored to 16, which is 10 in hexadecimal and is padded to
  // six digits.
  const random = vi.spyOn(Math, "random").mockReturnValue(0.000_001);
  expect(data.getRandomColor()).toBe("#000010");
  random.mockRestore();
});

it("finds documents in the older and in the newer store", () => {
  // Nineteen characters reach the limit of 18 for the newer store, whose address carries no
  // thumbnail flag.
  const url = data.getHttpImgUrl("1234567890123456789", true);
  expect(url).toMatch(/\/doc\/stream\/1234567890123456789$/);
  expect(data.getHttpImgUrl("1234567890", true)).toMatch(
    /[^/]\/workphone\/readFile\.do\?fileid=1234567890&thumbflag=1$/,
  );
  expect(data.getHttpImgUrl("")).toBe("");
});

it("flattens a department tree level by level", () => {
  const node = (id: string, ...childList: data.DepartmentNode[]) => ({
    id,
    depName: id,
    childList,
  });
  const tree = [node("A", node("B", node("D")), node("C")), node("E")];
  expect(data.flattenTree(tree).map((entry) => entry.codeName)).toEqual(["A", "E", "B", "C", "D"]);
});

it("names a choice of two levels and gives every picker a second column", () => {
  const items = [{ codeName: "一批", codeValue: 20001 }];
  const entries = [
    { codeName: "批发", codeValue: 20000, items },
    { codeName: "工厂", codeValue: 10000 },
  ];
  expect(data.getCodeName(entries, [20000, 20001])).toEqual(["批发", "一批"]);
  expect(data.getCodeName(entries, [10000])).toEqual(["工厂", "工厂"]);
  expect(data.getCodeName(entries, [1, 2])).toEqual([]);
  // This has to run before formatToPickerData, which writes its blank `children` into these same
  // entries; the city variant wouldn't remove them.
  expect(data.formatCityData2Picker(entries).map((entry) => entry.children)).toEqual([
    [{ label: "一批", value: 20001 }],
    undefined,
  ]);
  expect(data.formatToPickerData(entries)[1]).toMatchObject({
    value: 10000,
    children: [{ label: "", value: "" }],
  });
});

it("reports a new row that repeats an earlier one", () => {
  const find = (...rows: object[]) => data.findFirstDuplicateKeyWithoutIdIndex(rows, "phone");
  expect(find({ id: 1, phone: "1" }, { phone: "1" })).toBe(1);
  // An `id` key holding undefined still counts as an id, so the second row isn't new.
  expect(find({ phone: "1" }, { id: undefined, phone: "1" })).toBe(-1);
});

it("names an intention grade", () => {
  // 5 matches no option and gets a dash with a leading space, while "3" is converted to a number
  // before the lookup.
  expect([0, 5, "3", -1].map(data.getIntentionTxt)).toEqual(["-", " -", "A+", "B"]);
});
