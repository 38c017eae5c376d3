import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import type { CurrentUser } from "../../user";
import {
  getBusinessCustomerList,
  getBusinessProductSearch,
  parseBusinessContext,
  parseBusinessCustomerList,
  parseBusinessCustomerSaleSummaryList,
} from "./business";

const legacy: CurrentUser = { contractMode: "LEGACY_MVR", providerType: "MVR" };
const v1: CurrentUser = { contractMode: "V1", providerType: "MVR" };

it.each<[object, CurrentUser, string | null]>([
  [{ customerIdText: " 42 ", id: 42 }, v1, "42"],
  [{ customerIdText: "9007199254740993", id: 2 ** 53 }, v1, "9007199254740993"],
  [{ customerIdText: "42", id: 43 }, v1, null],
  [{ id: 42 }, legacy, "42"],
  [{ id: 42 }, v1, null],
  [{ id: 0 }, legacy, null],
  [{ id: 4.5, customerIdText: " " }, legacy, null],
])("reads the customer id of %j", (ids, user, customerId) => {
  const parsed = () =>
    parseBusinessCustomerList({ rows: [{ name: "陈", ...ids }], count: 1 }, user);
  if (customerId) expect(parsed().rows[0]?.customerId).toBe(customerId);
  else expect(parsed).toThrow("r1_business_contract_invalid");
});

it("requires a count of customers, except with an empty list", () => {
  expect(parseBusinessCustomerList({ rows: [] }, v1)).toEqual({ rows: [], total: 0 });
  const rows = [{ customerIdText: "1", name: "陈" }];
  expect(() => parseBusinessCustomerList({ rows }, v1)).toThrow("r1_business_contract_invalid");
  expect(() => parseBusinessCustomerList({ rows: [], count: "0" }, v1)).toThrow();
});

it("fills the gaps of a sale summary", () => {
  const row = {
    customerIdText: "1",
    name: "陈",
    shopIdText: "6",
    sellerStaffIdText: null,
    extra: 1,
  };
  expect(parseBusinessCustomerSaleSummaryList({ rows: [row], total: 30 }, v1)).toEqual({
    rows: [
      {
        customerId: "1",
        customerName: "陈",
        mobile: "",
        address: "",
        vipCode: "",
        shopId: "6",
        shopName: "",
        sellerStaffId: "",
        sellerName: "",
        avatar: "",
        totalAmount: null,
        lastOrderDate: "",
        bound: false,
      },
    ],
    total: 30,
  });
});

const context = {
  providerType: "QNDA",
  providerName: " Quenda日记 ",
  unitId: "1",
  unitName: "",
  staffId: "2",
  staffName: "林",
  shops: [{ shopId: "3", shopName: "一楼", shopType: "", isDefault: 1, enabled: 0 }],
  permissions: null,
  capabilities: ["CUSTOMER", "TELEPORT", "CUSTOMER", 5],
};

it("keeps what it knows of the business context", () => {
  const { permissions: _, ...kept } = context;
  expect(parseBusinessContext(context)).toEqual({
    ...kept,
    providerName: "Quenda日记",
    capabilities: ["CUSTOMER"],
  });
  const permissions = { customerDetail: true };
  for (const change of [{ shops: null }, { permissions }, { providerType: "PELMAR" }]) {
    expect(() => parseBusinessContext({ ...context, ...change })).toThrow(
      "r1_business_contract_invalid",
    );
  }
});

it("reads data from a success only", async () => {
  answerCalls({ code: 3, msg: "维护中", data: 1 }, { msg: "" }, { code: 0 });
  expect(await getBusinessCustomerList({}, v1)).toEqual({ code: 3, msg: "维护中", data: 1 });
  await expect(getBusinessCustomerList({}, v1)).rejects.toThrow("r1_business_contract_invalid");
  await expect(getBusinessCustomerList({}, v1)).rejects.toThrow("r1_business_contract_invalid");
});

it("searches products by page", async () => {
  const sku = { matId: null, matIdText: "m", colorName: "", sizeName: "", invnum: -2.5 };
  const item = {
    styleId: " s",
    styleCode: "",
    styleName: "",
    salePrice: null,
    totalInvnum: 0,
    thumbnailUrl: null,
    originUrl: null,
    skus: [sku],
  };
  const { salePrice: _, ...withoutPrice } = item;
  const page = (pageNo: number, items: object[]) => ({
    code: 0,
    data: { total: 1, pageNo, items },
  });
  const sent = answerCalls(page(1, [item]), page(2, [item]), page(1, [withoutPrice]));
  const refused = [{ pageNo: 0 }, { pageNo: 1.5 }, { keyword: null as unknown as string }];
  for (const request of refused) {
    await expect(getBusinessProductSearch(request)).rejects.toThrow("r2_business_request_invalid");
  }
  expect(sent).toEqual([]);
  expect((await getBusinessProductSearch({})).data?.items).toEqual([item]);
  expect(sent[0]?.body).toEqual({ pageNo: 1 });
  await expect(getBusinessProductSearch({})).rejects.toThrow("r2_business_contract_invalid");
  await expect(getBusinessProductSearch({})).rejects.toThrow("r2_business_contract_invalid");
});
