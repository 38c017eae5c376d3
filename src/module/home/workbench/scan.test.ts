import { afterEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { startLocalApp } from "@/testing/localApp";
import { HomePageStore } from "./HomePageStore";
import { takeScannedText } from "./scan";

afterEach(() => vi.restoreAllMocks());

it("a shop's code leads on to its inspection, whatever else it holds", async () => {
  const replace = vi.spyOn(NavigationService, "replace");
  const refund = vi.fn();
  const shopInfo = { sn: "S1", advanceId: 1, clientId: 2 };
  await takeScannedText(JSON.stringify(shopInfo), refund);
  expect(replace.mock.calls).toEqual([["AddShopInspectionScreen", { isAdd: true, shopInfo }]]);
  expect(refund).not.toHaveBeenCalled();
});

it.each([
  ['{"advanceId":7,"clientId":40001}', "退款成功"],
  ['{"advanceId":7,"clientId":1}', "没有找到这位客户"],
  ['{"advanceId":7,"sn":""}', "请扫描正确的巡店码！"],
  ["null", "请扫描正确的巡店码！"],
  ["https://shop.example", "请扫描正确的巡店码！"],
])("%s closes the scan screen with %s", async (text, message) => {
  await startLocalApp();
  const pop = vi.spyOn(NavigationService, "pop");
  await takeScannedText(text, new HomePageStore().scanRefundEnroll);
  expect([pop.mock.calls.length, toast.current?.text]).toEqual([1, message]);
});
