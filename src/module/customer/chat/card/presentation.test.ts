/*
 * Tests how payloads of good, odd and broken shape become presentations, and how their entries
 * fold. Most cases go through `presentType49` or `presentStandaloneFile`, so the helpers for
 * values are tested by what a card would show. The last test feeds in generated payloads to hold
 * the promises made for any input.
 */
import fc from "fast-check";
import { describe, expect, it } from "vitest";
import { presentStandaloneFile, presentType49, shownEntries } from "./presentation";
import { canonicalDocId, safeHttpUrl } from "./safeValues";

const UNSUPPORTED = "暂不支持的微信消息";
/**
 * The version is a string here, though the code compares it with the number 3: both forms must
 * pass.
 */
const payload = (kind: string, fields: object = {}) => ({
  schema: "wp_type49_v1",
  parser_version: "3",
  kind,
  ...fields,
});
/**
 * The id defaults to a valid one, so files count as available unless a test says otherwise.
 */
const present = (kind: string, fields?: object, content = "", docId: unknown = "5") =>
  presentType49(JSON.stringify(payload(kind, fields)), content, docId);

describe("a title", () => {
  // The length cases differ in order. Old plain content is checked before it is cut to 120, so
  // markup after 200 characters still refuses it; a quote's title is cut to 240 first, so markup
  // beyond that is gone before the check. `constructor` must not pass for a kind merely because
  // objects inherit a property of that name.
  it.each([
    ["{}", "报价已发", "报价已发"],
    ["{broken", "file://a", "file://a"],
    [undefined, `${"长".repeat(200)}<msg>`, UNSUPPORTED],
    [undefined, "看 HTTP://a.cn", UNSUPPORTED],
    [undefined, 58, UNSUPPORTED],
    [payload("quote", { parser_version: 2, title: "好" }), "报价已发", UNSUPPORTED],
    [payload("constructor", { title: "好" }), "报价已发", UNSUPPORTED],
    [payload("link", { title: 58 }), "报价已发", "网页链接"],
    [payload("quote", { title: "https://a.cn" }), "这件", "这件"],
    [payload("quote", { title: "在 /sdcard/a.jpg" }), "C:\\a", "引用消息"],
    [payload("quote", { title: "M/L/XL 都要" }), "", "M/L/XL 都要"],
    [payload("quote", { title: `${"长".repeat(240)}<b>` }), "", "长".repeat(240)],
  ])("comes from the payload, the text or the kind's default (%#)", (extProps, content, title) => {
    expect(presentType49(extProps, content, "").title).toBe(title);
  });

  it.each([130, 600])("of a file with %i characters keeps its extension", (length) => {
    const name = `${"长".repeat(length)}.xlsx`;
    // 115 characters and the 5 of `.xlsx` make the limit of 120. The name of 605 is first cut to
    // 512 on the standalone path, and keeps its ending through both cuts.
    const cut = `${"长".repeat(115)}.xlsx`;
    expect(present("file", { file: { name } }).title).toBe(cut);
    expect(presentStandaloneFile(name, "5")).toMatchObject({ title: cut, description: "XLSX" });
  });

  it.each([
    ["C:\\客户/报价:单?.PDF", "报价_单_.PDF"],
    ["\u0001\u007f", "微信文件"],
  ])("of the file %j is %j", (name, title) => {
    expect(presentStandaloneFile(name, "5").title).toBe(title);
  });
});

// Rounding stays within the unit: 1,048,575 bytes are just under 1 MB and round to 1024 KB. Null
// counts as zero, while a missing or negative size writes nothing.
it.each([
  [1023, "1023 B"],
  [1536, "2 KB"],
  [1_048_575, "1024 KB"],
  ["1048576", "1.0 MB"],
  [1_310_720, "1.3 MB"],
  [10_485_760, "10 MB"],
  [null, "0 B"],
  [-1, ""],
  [undefined, ""],
])("writes the size %j as %j", (size, text) => {
  expect(present("file", { file: { size } }).description).toBe(text);
});

it("accepts only strings within 64 bits as document ids", () => {
  expect(canonicalDocId(" 00123 ")).toBe("123");
  // The fourth id is worth 1 but has 20 digits, over the limit of 19. The last is 2 to the power
  // of 63, one more than a signed 64-bit number holds.
  for (const id of ["0", 123, "1/../2", "0".repeat(19) + 1, "9223372036854775808"]) {
    expect(present("file", {}, "", id)).toMatchObject({
      fileAvailable: false,
      description: "文件暂不可用",
    });
  }
});

it("opens only whole https addresses", () => {
  // Exactly 2048 characters. The spaces put around it below don't count, and one more letter makes
  // it too long.
  const longest = "HTTPS://a.cn/".padEnd(2048, "a");
  expect(present("link", { action_url: ` ${longest} ` }).actionUrl).toBe(longest);
  expect(present("note", { action_url: longest }).actionUrl).toBe("");
  for (const url of [`${longest}a`, "http://a.cn", "https://", "https://a b", "https://a.cn:x"]) {
    expect(safeHttpUrl(url)).toBe("");
  }
});

it("reads entries and quotes", () => {
  // The blank and the bare number vanish, equal title and content are written once, and a null
  // content lets `text` step in.
  const items = [
    " ",
    5,
    { title: "甲", content: "甲" },
    { title: "乙", content: null, text: "好" },
  ];
  const assets = ["x", { name: "图册", extension: "pdf", size: 10 }];
  expect(present("note", { items, assets })).toMatchObject({
    items: ["甲", "乙：好"],
    assets: ["图册 · PDF · 10 B · 文件暂不可用"],
  });
  expect(present("note", { items: Array(25).fill("条") }).items).toHaveLength(20);
  // The type may be a string, but the id may not be a number, so this is a picture that can't be
  // fetched.
  const quote = { quoted_type: "3", quoted_doc_id: 9, quoted_sender: "<b>", quoted_summary: "" };
  expect(present("quote", { quote }).quote).toEqual({
    summary: "[图片]",
    sender: "",
    docId: "",
    imageAvailable: false,
  });
});

// In the first row 5 items and 3 left out make 8 entries; 2 are on view, so 6 are hidden, and 3
// still are once expanded. The last row can expand with nothing folded, because the server left
// some out.
it.each([
  [5, 0, 3, [2, 0, 6, true], 3],
  [1, 3, 0, [1, 1, 2, true], 0],
  [2, 0, -1, [2, 0, 0, false], 0],
  [1, 0, 4.9, [1, 0, 4, true], 4],
])("folds %i items, %i assets and %i left out", (items, assets, remaining_count, folded, left) => {
  const card = present("note", {
    items: Array(items).fill("条"),
    assets: Array(assets).fill({}),
    remaining_count,
  });
  const shown = shownEntries(card, false);
  expect([shown.items.length, shown.assets.length, shown.hidden, shown.expandable]).toEqual(folded);
  expect(shownEntries(card, true).hidden).toBe(left);
});

it("makes a card of a payload of any shape", () => {
  const any = fc.jsonValue();
  const inner = fc.oneof(any, fc.record({ name: any, size: any, title: any, quoted_type: any }));
  // Schema, version and kind are fixed to accepted values; random JSON would hardly get past
  // `kindOf`, and the branches behind it would go untested.
  const shaped = fc.record({
    schema: fc.constant("wp_type49_v1"),
    kind: fc.constantFrom("file", "note", "link", "quote", "mini_program"),
    parser_version: fc.constant(3),
    title: any,
    source: any,
    remaining_count: any,
    file: inner,
    quote: inner,
    items: fc.oneof(any, fc.array(inner)),
    assets: fc.oneof(any, fc.array(inner)),
  });
  fc.assert(
    fc.property(fc.oneof(any, shaped), any, (extProps, content) => {
      const { title, footer, remainingCount } = presentType49(extProps, content, content);
      return title.length > 0 && footer.length > 0 && Number.isInteger(remainingCount);
    }),
  );
});
