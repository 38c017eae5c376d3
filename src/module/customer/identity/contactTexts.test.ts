/*
 * Checks the fallbacks and the trimming in the short texts that describe a contact.
 */
import { expect, it } from "vitest";
import { buildWxAccountSource } from "./accountSlot";
import { buildIdentityDetailTitle, buildIdentityLabelText } from "./identityKind";

it("names an identity by its labels or title, else by its kind", () => {
  // The number 7 and the blank label drop out, and the slash joins what is left after trimming.
  expect(buildIdentityLabelText("SUPPLIER", [" 面料 ", 7, " ", "辅料"])).toBe("面料/辅料");
  expect(buildIdentityLabelText("PEER")).toBe("同行");
  expect(buildIdentityDetailTitle("SUPPLIER", " 布行 ")).toBe("布行详情");
  expect(buildIdentityDetailTitle("SUPPLIER", " ")).toBe("供应商详情");
});

it("names the WeChat account that holds a contact", () => {
  expect(buildWxAccountSource("SECONDARY", " 店一 ")).toBe("微信分身 · 店一");
  // A blank account name leaves no dangling separator behind.
  expect(buildWxAccountSource(undefined, " ")).toBe("所属微信");
});
