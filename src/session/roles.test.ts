/*
 * Checks isSelf for logins with a numeric id, with only a text id and with neither;
 * 9007199254740993 is 2^53 + 1, which a number can't hold exactly.
 */
import { expect, test } from "vitest";
import { currentLogin } from "./currentLogin";
import { isSelf } from "./roles";

test.each([
  [{ staffId: 7, staffIdText: "7" }, 7, true],
  [{ staffId: 7, staffIdText: "7" }, "7", false],
  [{ staffIdText: "9007199254740993" }, "9007199254740993", true],
  [{ staffIdText: "7" }, 7, true],
  [{ staffIdText: "7" }, 8, false],
  [{}, undefined, false],
])("the login %o is staff member %o: %s", (user, staffId, is) => {
  currentLogin.user = user;
  expect(isSelf(staffId)).toBe(is);
});
