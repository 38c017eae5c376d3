import { expect, test, vi } from "vitest";
import { currentLogin } from "./currentLogin";
import { ownStaffId } from "./ownStaffId";

vi.mock("./currentLogin", () => ({ currentLogin: {} }));

test.each([
  [{ staffId: 7, staffIdText: "7" }, 7],
  [{ staffIdText: "9007199254740993" }, "9007199254740993"],
])("the login %o sends the id %j", (user, id) => {
  Object.assign(currentLogin, { user });
  expect(ownStaffId()).toBe(id);
});
