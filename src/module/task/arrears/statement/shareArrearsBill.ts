import type { Load } from "@/core/async/latest";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import { copyText } from "@/core/platform/clipboard";
import { nativeModule } from "@/core/platform/nativeModule";
import { asRecord, asText, isPositiveWhole } from "@/core/reading/answer";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { resolveCustomerWxAccount } from "@/session/api/bff/tasks";
import { isBusinessCapabilityUnsupported } from "@/session/businessError";
import { CommonStore } from "@/session/commonStore";
import { getBusinessIdentityKey } from "@/session/identity";
import { navigateToExternalLoginEntry } from "@/session/loginEntry";
import { SessionRelayCoordinator } from "@/session/relay";
import type { ArrearsStore } from "../ArrearsStore";
import type { ArrearsRow } from "../adapters";
import { ArrearsBillPdfError, isArrearsBillBusinessSessionInvalid } from "./ArrearsBillPdfError";
import { downloadArrearsBillPdfBff, PDF } from "./billDownload";
import { removeArrearsBillFileSilently, scheduleArrearsBillFileCleanup } from "./billFiles";

const ACCOUNT_WAIT_MS = 600;

/** There is one share sheet and one clipboard for all views: both belong to the newest share. */
let newest = new AbortController();

type BillStore = Pick<
  ArrearsStore,
  "period" | "shopId" | "isMvrProvider" | "pdfRoute" | "canShareStatement"
>;

/** The login and the data route with which a share began. */
const captureArrearsBillContext = ({ pdfRoute }: BillStore) => ({
  identityKey: getBusinessIdentityKey(CommonStore.user),
  pdfRoute,
});

type ArrearsBillContext = ReturnType<typeof captureArrearsBillContext>;

/** After a logout the user is still in memory. */
const isSameLogin = ({ identityKey }: ArrearsBillContext) =>
  CommonStore.querySessionActive && getBusinessIdentityKey(CommonStore.user) === identityKey;

const isArrearsBillContextCurrent = (store: BillStore, context: ArrearsBillContext) =>
  isSameLogin(context) && store.pdfRoute === context.pdfRoute && store.canShareStatement;

/**
 * Hands a customer's statement to the share sheet, and puts the customer's WeChat account on the
 * clipboard for the search there. It never fails, and says nothing to a later login. The loading
 * toast is that of `view`; the share itself goes on when the view is left.
 */
export async function shareArrearsBill(
  row: ArrearsRow,
  store: BillStore,
  view: Pick<Load, "underToast">,
): Promise<void> {
  const operation = trackResultUse(UsageFeature.ARREARS_BILL);
  const context = captureArrearsBillContext(store);
  newest.abort();
  newest = new AbortController();
  const { signal } = newest;
  const isCurrent = () => !signal.aborted && isArrearsBillContextCurrent(store, context);
  const copy = store.isMvrProvider && copyWxAccount(row, isCurrent).catch(() => false);

  let path = "";
  const handOver = async () => {
    ({ path } = await downloadArrearsBillPdfBff({
      customerId: row.customerId,
      legacyDwid: row.dwid,
      dataRoute: store.pdfRoute,
      prodate1: store.period.prodate1,
      prodate2: store.period.prodate2,
      shopId: store.shopId,
      clientName: row.name,
      signal,
    }));
    const isWanted = isCurrent();
    if (isWanted) await openShareSheet(path);
    return isWanted;
  };
  try {
    if (!(await view.underToast(handOver()))) return await removeArrearsBillFileSilently(path);
  } catch (failure) {
    trackResult(UsageFeature.ARREARS_BILL, operation, false);
    await removeArrearsBillFileSilently(path);
    const words = isCurrent() && (await reactTo(failure));
    if (words && !signal.aborted && isSameLogin(context)) toast.show(words);
    return;
  }
  trackResult(UsageFeature.ARREARS_BILL, operation, true);
  scheduleArrearsBillFileCleanup(path);

  const tooLate = new Promise<false>((resolve) => setTimeout(resolve, ACCOUNT_WAIT_MS, false));
  if ((await Promise.race([copy, tooLate])) && isCurrent()) toast.show("已复制客户微信号");
}

async function copyWxAccount({ dwid }: ArrearsRow, mayCopy: () => boolean): Promise<boolean> {
  if (!isPositiveWhole(dwid)) return false;
  const { data } = await resolveCustomerWxAccount({ customerId: dwid });
  const { wxAccount } = asRecord({ wxAccount: asText })(data);
  if (!wxAccount || !mayCopy()) return false;
  await copyText(wxAccount);
  return true;
}

async function openShareSheet(path: string): Promise<void> {
  const sharing = nativeModule("FileShareModule");
  if (!sharing?.shareFile) throw new Error("FileShareModule is missing");
  await sharing.shareFile(path, PDF, "分享对账单");
}

/** Does what the HTTP client's hooks would, which a download bypasses. Returns the message. */
async function reactTo(failure: unknown): Promise<string> {
  logFailure("sharing a statement", failure);
  if (!(failure instanceof ArrearsBillPdfError)) return "分享失败，请稍后重试";
  if (isArrearsBillBusinessSessionInvalid(failure)) {
    navigateToExternalLoginEntry();
    return "登录已失效，请重新登录后重试";
  }
  if (isBusinessCapabilityUnsupported(failure)) {
    await SessionRelayCoordinator.refreshAfterCapabilityUnsupported().catch(() => {});
  }
  return failure.reason === "backend_reject" ? failure.message : "账单生成失败，请稍后重试";
}
