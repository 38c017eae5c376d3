import { queryText } from "@/core/http/encode";
import { toast } from "@/core/look/toast";
import { toastFailure } from "@/core/look/toastFailure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { asId, asRecord } from "@/core/reading/answer";
import { parseJson } from "@/core/reading/json";
import { envConfig } from "@/core/settings/config";
import { CommonStore } from "@/session/commonStore";
import { ownStaffId } from "@/session/ownStaffId";
import { customerIdOf, fetchFormalUserBySn, type WaitingRow } from "./api";

// The ways from a card to the company's page in which a follow-up is written.

type Followed = Pick<WaitingRow, "id" | "formalUserId" | "name">;

interface Visit {
  item: Followed;
  /** By this visit the user takes over the customer. */
  isToJoin?: boolean;
  /** The visit is proved by scanning the shop's code. */
  isScanCode?: boolean;
}

function followUpPage({ item, isToJoin, isScanCode }: Visit) {
  const query = queryText({
    id: customerIdOf(item),
    sessionId: CommonStore.user?.sessionId ?? "",
    staffId: ownStaffId() ?? "",
    isScanCode: isScanCode ? 1 : 0,
    ...(isToJoin && { isToJoin: 1 }),
  });
  return {
    url: `${envConfig.afterSaleUrl}pages/customer_follow/index?${query}`,
    showNavImg: true,
    needPop: true,
    navBgColor: "transparent",
    title: `${item.name ?? ""}-跟进`,
  };
}

export const navToClientFollow = (visit: Visit): void =>
  NavigationService.navigate("WebScreen", followUpPage(visit));

export const scanShopCode = (item: Followed): void =>
  NavigationService.navigate("ScanScreen", {
    callback: (text: unknown) => codeScanned(item, text),
  });

/** The user may have left the scanner while its code was looked up. */
const isScannerOnTop = () => NavigationService.getCurrentRouteName() === "ScanScreen";

function refuseCode(reason: string, seconds: number): void {
  if (isScannerOnTop()) NavigationService.pop();
  toast.show(reason, seconds);
}

async function codeScanned(item: Followed, text: unknown): Promise<void> {
  const { sn } = asRecord({ sn: asId })(parseJson(String(text)));
  if (!sn) return refuseCode("请扫描正确的巡店码！", 2);
  const scanner = NavigationService.getCurrentRouteKey();
  try {
    const found = await fetchFormalUserBySn(sn);
    if (scanner !== NavigationService.getCurrentRouteKey()) return;
    if (String(found.id) !== String(customerIdOf(item))) {
      refuseCode("非当前客户的门店二维码，请重新扫码！", 2.5);
    } else if (isScannerOnTop()) {
      NavigationService.replace(
        "WebScreen",
        followUpPage({ item, isToJoin: true, isScanCode: true }),
      );
    }
  } catch (error) {
    toastFailure(error);
  }
}
