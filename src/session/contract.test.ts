import { expect, test } from "vitest";
import { logLines } from "@/testing/logLines";
import {
  normalizeStoredBusinessUser,
  parseLegacyMvrLoginData,
  parseValidateSessionResponse,
} from "./contract";

const v1 = {
  sessionId: "s-1",
  businessContractVersion: 1,
  providerType: "QNDA",
  providerName: "Quenda日记",
  capabilities: ["CUSTOMER", "SOMETHING_NEW", "CUSTOMER"],
  businessSessionStatus: "INVALID",
  staffIdText: "12",
  customerIdText: "34",
  regIdText: "56",
  deviceIdText: "78",
};
const numbers = { staffId: 12, customerId: 34, regId: 56, deviceId: 78 };
const texts = { staffIdText: "12", customerIdText: "34", regIdText: "56", deviceIdText: "78" };
const legacy = { sessionId: "s-1", ...numbers };
const asMivra = {
  contractMode: "LEGACY_MVR",
  providerType: "MVR",
  providerName: "Mivra",
  capabilities: [],
  businessSessionStatus: "UNKNOWN",
};

const parsed = (data: unknown) => parseValidateSessionResponse({ code: 0, data }).data;
const broken = "validate_session_contract_invalid";

test("both forms of a session answer become a session user", () => {
  expect(parsed({ ...v1, cid: 9 })).toEqual({ ...v1, cid: 9, contractMode: "V1" });
  expect(parsed({ ...v1, capabilities: [] })).toMatchObject({ capabilities: [] });
  expect(parsed(legacy)).toEqual({ ...legacy, ...texts, ...asMivra });
  expect(parseValidateSessionResponse({ code: 1, data: "as it is" }).data).toBe("as it is");
  expect(parseValidateSessionResponse(undefined)).toBeUndefined();
});

test.each([
  ["no record", [v1], "sessionId"],
  ["a blank session", { ...v1, sessionId: " " }, "sessionId"],
  ["one field of the new form in the old one", { ...legacy, providerName: "Mivra" }, "staffIdText"],
  ["an empty field of the new form", { ...legacy, providerType: null }, "staffIdText"],
  ["a blank capability", { ...v1, capabilities: ["CUSTOMER", " "] }, "capabilities"],
  ["a version as text", { ...v1, businessContractVersion: "1" }, "businessContractVersion"],
  ["another version", { ...v1, businessContractVersion: 2 }, "businessContractVersion"],
  ["an unknown business system", { ...v1, providerType: "OTHER" }, "providerType"],
  ["an id with a fraction", { ...legacy, staffId: 12.5 }, "staffId"],
  ["a number as text", { ...legacy, staffId: "12" }, "staffId"],
  ["an id that a number can't hold", { ...legacy, regId: 2 ** 53 }, "regId"],
])("a session answer with %s is refused, and the log names the field", (_, data, field) => {
  logLines();
  expect(() => parsed(data)).toThrow(broken);
  expect(logLines()).toEqual([`answer refused at "${field}"`]);
});

test("stored records come back in today's shape", () => {
  const current = normalizeStoredBusinessUser({ ...v1, contractMode: "V1" });
  expect(normalizeStoredBusinessUser(current)).toEqual(current);
  expect(current.businessSessionStatus).toBe("INVALID");

  const renamed = {
    ...texts,
    sessionId: "s-1",
    contractMode: "LEGACY_MVR",
    providerName: "我的店",
  };
  const old = normalizeStoredBusinessUser({
    ...renamed,
    providerType: "QNDA",
    capabilities: ["X"],
  });
  expect(old).toEqual({ ...renamed, ...asMivra, providerName: "我的店" });
  expect(normalizeStoredBusinessUser(old)).toEqual(old);

  expect(normalizeStoredBusinessUser(legacy)).toMatchObject({ ...texts, ...asMivra });
  for (const contractMode of [null, "", "V2"]) {
    expect(() => normalizeStoredBusinessUser({ ...v1, contractMode })).toThrow(broken);
  }
});

test("a login by credentials is Mivra's, with strings or numbers as ids", () => {
  expect(parseLegacyMvrLoginData({ sessionId: "s-1", ...texts })).toMatchObject(asMivra);
  expect(parseLegacyMvrLoginData(legacy)).toMatchObject(texts);
  const halfNamed = { ...legacy, ...texts, regIdText: " " };
  for (const data of [halfNamed, { ...legacy, capabilities: [] }, undefined]) {
    expect(() => parseLegacyMvrLoginData(data)).toThrow(broken);
  }
});
