/*
 * Checks how the identities are put together from one sample user, and what they become when parts
 * are missing. The sample holds different values in its two staff ids, so the results show which
 * one was used.
 */
import { expect, test } from "vitest";
import {
  completionActorScope,
  getBusinessIdentityKey,
  reminderOwner,
  taskIdentity,
} from "./identity";
import type { CurrentUser } from "./user";

const user: CurrentUser = {
  contractMode: "V1",
  providerType: "MVR",
  cid: 0,
  staffId: 7,
  staffIdText: "42",
  customerIdText: "34",
  regIdText: "56",
  deviceIdText: "78",
  sessionId: "s-1",
};

test("the business identity key names account and session", () => {
  // The cid 0 leaves an empty place, as every falsy part does, and the staff id text "42" wins
  // over the number 7.
  expect(getBusinessIdentityKey(user)).toBe("V1|MVR||42|s-1");
  expect(getBusinessIdentityKey({ ...user, staffIdText: "" })).toBe("V1|MVR||7|s-1");
  expect(getBusinessIdentityKey(undefined)).toBe("||||");
});

test("identities with missing parts have empty strings or are undefined", () => {
  expect(taskIdentity(undefined, undefined)).toEqual({ sessionId: "", phoneSn: "", staffId: "" });
  expect(taskIdentity({ staffId: 7 }, "WP1")).toMatchObject({ phoneSn: "WP1", staffId: "7" });
  expect(completionActorScope(user)).toBe('["42","34","56","78"]');
  // A leading zero in one id is enough to lose the whole scope.
  expect(completionActorScope({ ...user, regIdText: "056" })).toBeUndefined();
  expect(reminderOwner(user, "", "https://a.example/workphone/")).toBeUndefined();
  // The key holds the address without its final slash.
  expect(reminderOwner(user, "WP1", "https://a.example/workphone/")?.key).toBe(
    '["https://a.example/workphone","s-1","WP1","42"]',
  );
});
