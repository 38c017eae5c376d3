/*
 * Holds the app's reaction to each request type of a company page. The receiver finds the entry by
 * event type and calls it with the page's store, the call follow-up and the message; the entry
 * passes the work to the store, navigation, the event bus or a helper. Some entries answer the
 * page through its store, at once or when a callback runs. A promise that an entry returns is
 * awaited by the receiver, so its failure reaches the log.
 */
import { alert } from "@/component/alert/AppAlert";
import { requestMicrophonePermission } from "@/component/permissions";
import { loadCopiedStaff, saveCopiedStaff, selectStaff } from "@/component/select/copiedStaff";
import { EventBus, EventTypes } from "@/core/async/events";
import { NavigationService, openRoute } from "@/core/navigation/NavigationService";
import { asOptionalRecord } from "@/core/reading/answer";
import { checkForUpdate } from "../update/checkForUpdate";
import type { CallFollowUp } from "./CallFollowUp";
import { pickAudio } from "./pickAudio";
import { savePhoto, withPicture } from "./pictures";
import { shareImage, shareMiniProgram } from "./shares";
import { WebBridgeEvent, type WebBridgeEventType } from "./WebBridgeEvent";
import type { WebScreenStore } from "./WebScreenStore";

/**
 * Taken off its object, so `navigate` must work without `this`.
 */
const { navigate } = NavigationService;

/** The `data` of a request; what it holds depends on the request. */
// biome-ignore lint/suspicious/noExplicitAny: a handler that misses a field fails, and that is logged
type Data = any;

interface Request {
  page: WebScreenStore;
  calls: CallFollowUp;
  eventType: WebBridgeEventType;
  data: Data;
  /** The whole message. */
  message: object;
}

const FOLLOW_UP_MS = 1000;

/**
 * Builds an answer's type from the request's: "x" is answered with "xSuccess".
 */
const succeeded = (eventType: string) => `${eventType}Success`;

/** What the app does for each request of a company page. */
export const requests: Record<WebBridgeEventType, (request: Request) => unknown> = {
  // The screen round the page
  [WebBridgeEvent.SET_TITLE]: ({ page, data }) => page.setTitle(data.title),
  [WebBridgeEvent.VIEW_IMG]: ({ page, data }) => page.viewImage(data.streamUrl),
  // Closing is the fallback: it happens only when `goBackInPage` returns something falsy.
  [WebBridgeEvent.POP_BACK]: ({ page }) => page.goBackInPage() || page.close(),
  [WebBridgeEvent.CLOSE_APP]: ({ page }) => page.close(),
  [WebBridgeEvent.WX_MESSAGE]: ({ page, data }) => page.showWxRecord(data.wxContactInfo),
  [WebBridgeEvent.BIND_WX]: ({ page, data }) => page.showBindWx(data.formalDetailData),
  // Does nothing, but the record type requires an entry for every event, and the receiver calls
  // whatever it finds here.
  [WebBridgeEvent.KE_FU]: () => {},
  // The receiver forwards only unknown types by itself, so this known one is forwarded here, as
  // the whole message.
  [WebBridgeEvent.ONLINE_PAY]: ({ page, message }) => page.params.messageHandler(message),
  [WebBridgeEvent.UPGRADE_APP]: () => checkForUpdate(),

  // Other screens
  [WebBridgeEvent.NAVIGATION]: ({ data }) =>
    openRoute(data.name, asOptionalRecord({})(data.params)),
  [WebBridgeEvent.GO_RECHARGE]: () => navigate("RechargeInfoScreen"),
  // `pageFrom` follows the spread, so `data` can't replace it.
  [WebBridgeEvent.CLIENT_SHARE]: ({ data }) =>
    navigate("ShareBusinessScreen", { ...data, pageFrom: "formal" }),
  // Here and in the next entry the spread comes last, so fields of `data` win over these defaults.
  [WebBridgeEvent.CLIENT_HANDOVER]: ({ data }) =>
    navigate("HandoverBusinessScreen", { pageFrom: "formal", batchType: "handover", ...data }),
  [WebBridgeEvent.CLIENT_DISTRIBUTE]: ({ data }) =>
    navigate("HandoverBusinessScreen", { pageFrom: "formal", batchType: "distribute", ...data }),
  [WebBridgeEvent.SCAN_QRCODE]: ({ page }) =>
    page.navigation.navigate("ShopManagementScanScreen", {
      codeType: "qrCode",
      finishAfterResult: true,
      didRecievedData(result: unknown) {
        // The page hears only of a scan with a result; otherwise the user gets an alert and the
        // page no answer.
        if (result) page.post({ type: "scanQrCode", result });
        else alert("提示", "请扫描正确的二维码");
      },
    }),

  // Customers
  [WebBridgeEvent.MAKE_PHONE]: ({ calls, data }) => calls.makePhone(data),
  [WebBridgeEvent.CUSTOMER_INFO]: ({ data }) =>
    EventBus.emit(EventTypes.H5_UPDATE_FORMAL_INFO, data),
  // Returns the timer at once, so the receiver doesn't wait for the second to pass.
  [WebBridgeEvent.CLIENT_FOLLOW_UP]: ({ page, data }) =>
    setTimeout(() => {
      EventBus.emit(EventTypes.BUSINESS_EMPLOYEE_FOLLOW_DELETE, { id: data?.clientId });
      page.followUpFinished();
    }, FOLLOW_UP_MS),

  // Staff who get a copy
  [WebBridgeEvent.SELECT_STAFF]: ({ page, data, eventType }) =>
    selectStaff(data.ccUserList, (result) =>
      page.sendMessageToWebView({ type: succeeded(eventType), result }),
    ),
  [WebBridgeEvent.SET_CC_USER]: ({ data }) => saveCopiedStaff(data.ccUserIds),
  // Sends no answer when nothing was loaded. The answer's type is written out here, not built by
  // `succeeded`.
  async [WebBridgeEvent.GET_CC_USER]({ page }) {
    const result = await loadCopiedStaff();
    if (result) page.sendMessageToWebView({ type: "getCacheCcUserSuccess", result });
  },

  // Pictures and sound
  [WebBridgeEvent.DOWNLOAD_CARD]: ({ data }) => withPicture(data.streamUrl, savePhoto),
  // Without `data` nothing is shared and the page gets no answer.
  [WebBridgeEvent.SHARE_FRIENDS]: ({ page, data, eventType }) =>
    data && shareMiniProgram(data, () => page.post({ type: succeeded(eventType) })),
  [WebBridgeEvent.SHARE_CIRCEL]: ({ page, data, eventType }) =>
    shareImage(data, () => page.post({ type: succeeded(eventType) })),
  [WebBridgeEvent.SHARE_LOCAL_IMAGE]: ({ page, data, eventType }) =>
    shareImage(data, () => page.post({ type: succeeded(eventType) })),
  // The type ends in "Success" once the request has resolved; what came of it is in `result`.
  async [WebBridgeEvent.REQUEST_AUDIO_PERMISSION]({ page, eventType }) {
    const result = await requestMicrophonePermission();
    page.post({ type: succeeded(eventType), result });
  },
  // The page gets the id and the duration, but not the name that `pickAudio` also reports.
  [WebBridgeEvent.PICK_AUDIO]: ({ page, eventType }) =>
    pickAudio(page.uploads.join(), (id, _name, duration) =>
      page.sendMessageToWebView({ type: succeeded(eventType), result: { id, duration } }),
    ),
};
