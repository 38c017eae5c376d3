/*
 * Checks the texts and permitted actions of contact rows, and the warning shown before a friend is
 * marked as a colleague.
 */
import { expect, it } from "vitest";
import type { ContactIdentity } from "../identity/contactIdentity";
import { markColleagueConfirmMessage } from "./ColleagueDecisions";
import { contactLine } from "./contactLine";

const lastDate = "2024-05-01 10:20:00";

// In the fourth case the colleague mark wins over the kind: a mere supplier couldn't be swiped.
it.each<[ContactIdentity, line: string, canBind: boolean, canSwipe: boolean]>([
  [{}, "", true, true],
  [{ lastDate: "2024-05-01", bound: true }, "上次联系：24-05-01", false, true],
  [{ lastDate: "昨天" }, "上次联系：昨天", true, true],
  [{ colleague: true, identityKind: "SUPPLIER" }, "所属微信", false, true],
  [
    { colleague: true, accountSlot: "MAIN", accountName: "店一", lastDate },
    "主微信 · 店一 · 24-05-01 10:20",
    false,
    true,
  ],
  [
    { identityKind: "SUPPLIER", identityLabels: ["面料"], lastDate },
    "面料 · 24-05-01 10:20",
    false,
    false,
  ],
  [{ identityKind: "PEER", accountSlot: "SECONDARY" }, "同行 · 微信分身", false, false],
])("the row of %j says %s", (contact, line, canBind, canSwipe) => {
  expect(contactLine(contact, contact.identityKind)).toEqual({ line, canBind, canSwipe });
});

// A count of 2.7 is cut to 2, and 0 needs no warning. If a bound contact's count is absent or
// negative, the warning comes without a number. An unbound contact has nothing to lose.
it.each<[ContactIdentity, string]>([
  [{ bound: true, boundCustomerCount: 2.7 }, "将同时解除 2 个客户绑定，"],
  [{ bound: true, boundCustomerCount: 0 }, ""],
  [{}, ""],
  [{ bound: true }, "将同时解除现有客户绑定，"],
  [{ bound: true, boundCustomerCount: -1 }, "将同时解除现有客户绑定，"],
])("marking %j as a colleague warns of %j", (contact, loss) => {
  expect(markColleagueConfirmMessage(contact)).toBe(
    `确认将该好友标记为同事吗？${loss}标记后将进入同事分区。`,
  );
});
