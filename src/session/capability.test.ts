import { expect, test } from "vitest";
import {
  getKnownCapabilities,
  getProviderDisplayName,
  hasCapability,
  loadR1Section,
  resolveR1DataRoute,
} from "./capability";
import type { CurrentUser } from "./user";

const user = (
  contractMode: CurrentUser["contractMode"],
  providerType: CurrentUser["providerType"],
  ...capabilities: string[]
): CurrentUser => ({ contractMode, providerType, capabilities });

test.each([
  ["BFF", user("V1", "MVR", "CUSTOMER")],
  ["LEGACY_MVR", user("V1", "MVR")],
  ["LEGACY_MVR", user("LEGACY_MVR", "MVR", "CUSTOMER")],
  ["BFF", user("V1", "QNDA", "CUSTOMER")],
  ["HIDDEN", user("V1", "QNDA")],
  ["HIDDEN", user("V1", "PELMAR", "CUSTOMER")],
  ["HIDDEN", user(undefined, "MVR", "CUSTOMER")],
  ["HIDDEN", undefined],
])("the route for customers is %s", (route, who) => {
  expect(resolveR1DataRoute(who, "CUSTOMER")).toBe(route);
});

test("only known capabilities count", () => {
  const codes = ["CUSTOMER", "SECRET", "CUSTOMER", "STAFF"];
  expect(getKnownCapabilities({ capabilities: codes })).toEqual(["CUSTOMER", "STAFF"]);
  expect(hasCapability(codes, "SECRET")).toBe(false);
  expect(hasCapability(undefined, "STAFF")).toBe(false);
  expect(resolveR1DataRoute(user("V1", "MVR", "SECRET"), "SECRET")).toBe("LEGACY_MVR");
});

test("a business system goes by its own name, else by its type's", () => {
  expect(getProviderDisplayName({ providerName: " Mivra " })).toBe("Mivra");
  expect(getProviderDisplayName({ providerName: " ", providerType: "QNDA" })).toBe("Quenda日记");
  expect(getProviderDisplayName(undefined)).toBe("业务系统");
});

test("a section may be missing while the business system is down, and only then", async () => {
  const fail = (errorCode: string) => async () => {
    throw { extErrorInfo: { errorCode } };
  };
  expect(await loadR1Section(async () => 7)).toEqual({ status: "READY", data: 7 });
  const down = loadR1Section(fail("BUSINESS_UPSTREAM_UNAVAILABLE"));
  expect(await down).toEqual({ status: "UNAVAILABLE" });
  await expect(loadR1Section(fail("OTHER"))).rejects.toBeDefined();
});
