/*
 * Table-driven checks of the texts and pictures that a card shows for a customer's demands. The
 * raw objects pass through `readEvidence` first, so the cases also depend on how that reader trims
 * texts and drops values of the wrong type. The views come from `describeDemands`, while the time
 * format is checked on its own. Many matches are partial, so a case states just the properties it
 * is about.
 */
import { expect, it } from "vitest";
import { readEvidence } from "./cardFields";
import { describeDemands, formatPurchaseOrderRequestedAt } from "./evidenceCopy";

const described = (...demands: object[]) => describeDemands(readEvidence({ demands }));
const item = (styleNo: string) => ({ styleNo, quantityText: "2件" });
const picture = (...orderItems: object[]) => ({ sourceType: "image", orderItems });
const words = (content: string, more = {}) => ({ sourceType: "text", content, ...more });

// A text demand lists its items only if it leaves a style unnamed: "要A12两件" covers A12 but not B7.
// The item with an empty style doesn't bring up the list, because any string includes the empty
// one.
it.each([
  [words(" 要A12两件 ", { orderItems: [item("A12"), item("")] }), "“要A12两件”", 0],
  [words("要A12两件", { orderItems: [item("B7")] }), "“要A12两件”", 1],
  [words("“两件”"), "“两件”", 0],
  [words("[图片]"), "[图片]", 0],
  [words(""), "原文暂不可用", 0],
  [{ ...picture(item("A12")), recognizedText: "A12", content: "看图" }, "", 1],
  [{ ...picture(), recognizedText: " A12 " }, "图片识别：A12", 0],
  [{ sourceType: "quoted_image", content: "[引用图片]", orderItems: [item("A12")] }, "", 1],
])("%j says %j and lists %i", (demand, main, count) => {
  const [view] = described(demand);
  expect([view?.main, view?.items.length]).toEqual([main, count]);
});

it.each([
  [{ visibleColor: "黑", styleNo: "A12", quantityText: "一手" }, "黑A12款", "一手"],
  [
    { garmentCategory: "裤子", relativePosition: "左上", rawNumberGroups: [" 5", 7, "6"] },
    "裤子（左上）",
    "数字 5、6",
  ],
  [{ garmentCategory: "裤子", relativePosition: "文字消息", quantityText: "3" }, "裤子", "3"],
  [
    { sizeQuantities: [{ size: "M", quantity: 3 }, { quantity: 2 }, { quantity: "4" }] },
    "衣服",
    "M 3件、2件",
  ],
])("the item %j is %s：%s", (orderItem, garment, detail) => {
  expect(described(picture(orderItem))[0]?.items).toMatchObject([{ garment, detail }]);
});

// `empty` has a quantity of 0 and no wording, so it takes no number: A and B get 1 and 2, and the
// next demand's A gets 3. In the last check one item remains of two, too few to be numbered.
it("items are numbered across the demands, without those that say no quantity", () => {
  const empty = { styleNo: "C", sizeQuantities: [{ size: "M", quantity: 0 }] };
  const views = described(picture(item("A"), empty, item("B")), picture(item("A")));
  expect(views.map(({ items }) => items.map(({ number }) => number))).toEqual([[1, 2], [3]]);
  expect(views[0]?.isNumbered).toBe(true);
  expect(described(picture(item("A"), empty))[0]?.isNumbered).toBe(false);
});

it.each([
  [{ sourceType: "quoted_image", docId: "a", quotedDocId: "b" }, { kind: "pair" }],
  [{ sourceType: "quoted_image", quotedDocId: "b" }, { url: expect.stringMatching(/=b$/) }],
  [{ sourceType: "video", docId: "a" }, { url: "" }],
  [
    words("", { relatedImageMessageId: "1", relatedDocId: "c" }),
    { url: expect.stringMatching(/=c$/) },
  ],
  [
    words("", { relatedImageMessageId: "1", relatedDocId: "c", relatedImageUnavailable: true }),
    { kind: "related", url: "" },
  ],
  [words("", { relatedDocId: "c" }), undefined],
])("finds the picture, if any, of the demand %j", (demand, media) => {
  expect(described(demand)[0]).toMatchObject({ media });
});

it("says what is to be confirmed, and when the customer asked, in the phone's time zone", () => {
  const [view] = described({ fieldsToConfirm: ["color", "quantity", 3, " 面料 "] });
  expect(view?.confirmation).toBe("待确认颜色、件数、面料");
  // Months count from 0 here, so 4 is May. The date is built in local time, which makes the
  // expected text hold in whatever time zone the test runs.
  const times = [new Date(2024, 4, 3, 9, 5).toISOString(), "2024-05-03 09:05:00", "昨天"];
  expect(times.map(formatPurchaseOrderRequestedAt)).toEqual([
    "5月3日 09:05",
    "5月3日 09:05",
    "昨天",
  ]);
});
