/*
 * Checks that queries omit what isn't chosen, that rows are read leniently but ids strictly, and
 * that one bad id rejects a whole answer. It also covers the availability flags and the phone
 * numbers that can be dialled.
 */
import { expect, test } from "vitest";
import {
  adaptArrearsResponse,
  adaptArrearsRow,
  adaptArrearsSellerResponse,
  adaptArrearsShopResponse,
  buildArrearsQuery,
} from "./adapters";
import { dialableNumber } from "./arrearsTexts";

test("a query names only what is chosen", () => {
  // The days are passed on unread, so any text will do.
  const days = { prodate1: "a", prodate2: "b" };
  expect(buildArrearsQuery({ ...days, shopId: "" })).toEqual({ ...days, pageNo: 1, pageSize: 20 });
  expect(buildArrearsQuery({ ...days, shopId: 12 })).toMatchObject({ shopId: "12" });
});

test("a row is read leniently, except for its ids", () => {
  const raw = { customerIdText: " 88 ", dwid: 88, arrears: "12.5", prepaid: "abc", idleDays: null };
  // The strict comparison also fails on keys set to undefined, so a blank phone or date and a null
  // `idleDays` must be absent.
  expect(adaptArrearsRow({ ...raw, phone: "", lastPaidDate: " " })).toStrictEqual({
    customerId: "88",
    dwid: 88,
    name: "",
    arrears: 12.5,
    totalArrears: 0,
    prepaid: 0,
  });
  // Unlike null, an empty text counts as given, and `Number("")` is 0.
  expect(adaptArrearsRow({ dwid: 77, idleDays: "" })).toMatchObject({
    customerId: "77",
    idleDays: 0,
  });
});

// In the second case the first row is valid, yet the answer is still refused. The last shows that
// a seller's id isn't accepted as a number.
test.each([
  ["customer_id_mismatch", adaptArrearsResponse, { rows: [{ customerIdText: "88", dwid: 89 }] }],
  ["customer_id_required", adaptArrearsResponse, { rows: [{ dwid: 1 }, { dwid: 12.5 }] }],
  ["shop_id_mismatch", adaptArrearsShopResponse, { shops: [{ shopIdText: "6", id: 7 }] }],
  ["shop_id_required", adaptArrearsShopResponse, { shops: [{ id: 0 }] }],
  ["default_shop_id_mismatch", adaptArrearsShopResponse, { userShopIdText: "6", userShopId: 7 }],
  ["seller_id_required", adaptArrearsSellerResponse, { sellers: [{ id: 5 }] }],
])("an answer is refused whole for %s", (reason, adapt, data) => {
  expect(() => adapt({ code: 0, data })).toThrow(`arrears_${reason}`);
});

// With no flags it is available; `businessAvailable` outranks `mvrBound`.
test.each([
  [{}, true],
  [{ mvrBound: false }, false],
  [{ businessAvailable: false, mvrBound: true }, false],
])("the business system is available in %j: %s", (data, available) => {
  expect(adaptArrearsResponse(data).businessAvailable).toBe(available);
});

// The plus sign isn't stripped, and 6 and 16 digits lie just outside the limits of 7 and 15.
test.each([
  ["139 0000-3001", "13900003001"],
  ["+8613900003001", undefined],
  ["123456", undefined],
  ["1".repeat(16), undefined],
])("the phone number %s is dialled as %s", (phone, digits) => {
  expect(dialableNumber(phone)).toBe(digits);
});
