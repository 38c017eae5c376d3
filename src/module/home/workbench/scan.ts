import { requestCameraPermission } from "@/component/permissions";
import { toast } from "@/core/look/toast";
import { toastFailure } from "@/core/look/toastFailure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isRecord } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { EventList, mdByEventType } from "@/session/trackingEvents";

type Refund = (code: object) => Promise<unknown>;

type ScannedCode = { kind: "shop" | "refund"; code: object } | { kind: "other" };

/** The company's codes hold JSON. */
function readScannedCode(text: string): ScannedCode {
  const code = parseJson(text);
  if (!isRecord(code)) return { kind: "other" };
  if (code.sn) return { kind: "shop", code };
  return code.advanceId && code.clientId ? { kind: "refund", code } : { kind: "other" };
}

/** Runs while the scan screen is still on top. */
export async function takeScannedText(text: string, refund: Refund): Promise<void> {
  const scanned = readScannedCode(text);
  if (scanned.kind === "shop") {
    NavigationService.replace("AddShopInspectionScreen", { isAdd: true, shopInfo: scanned.code });
    return;
  }
  NavigationService.pop();
  if (scanned.kind === "other") {
    toast.show("请扫描正确的巡店码！", 2);
    return;
  }
  try {
    await refund(scanned.code);
    toast.success("退款成功");
  } catch (error) {
    toastFailure(error);
  }
}

export async function openScan(refund: Refund): Promise<void> {
  if (!(await requestCameraPermission())) return;
  mdByEventType(EventList.homeToScan);
  NavigationService.navigate("ScanScreen", {
    callback: (text: string) => takeScannedText(text, refund),
  });
}
