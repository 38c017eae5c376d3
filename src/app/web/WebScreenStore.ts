import { makeAutoObservable, observableRef } from "mobx";
import type { WebViewMessageEvent, WebViewNavigation } from "react-native-webview";
import { LatestLoads } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { deviceInfo } from "@/core/platform/device";
import { asTextOrEmpty } from "@/core/reading/answer";
import { companyOrigins, isCompanyPage } from "@/core/settings/companyPages";
import { JSBridge } from "./JSBridge";
import { messageScript, titleScript } from "./pageScripts";
import type { RightNavItem, readParams } from "./webScreenParams";

export interface ScreenNavigation {
  isFocused(): boolean;
  goBack(): void;
  navigate(name: string, params?: object): void;
  setParams(params: object): void;
}

export interface Reply {
  type: string;
  result?: unknown;
}

/** One opened web page: its state, the app's messages to it, and the ways out of it. */
export class WebScreenStore {
  /** The page has a history of its own to go back in. */
  backButtonEnabled = false;
  /** The picture in the preview; none when it is empty. */
  viewImgUrl = "";
  /** The sheet with the chat records of one WeChat contact. */
  visibleWxRecord = false;
  wxContactInfo: object = {};
  /** The sheet that binds a WeChat contact to the customer. */
  visibleBindWx = false;
  formalDetailData: object = {};

  readonly uploads = new LatestLoads();
  readonly bridge = new JSBridge(true);
  source: { uri: string };
  /** Android has ended the process that drew the page: only a new web view shows it again. */
  isGone = false;
  currentUrl: string;
  /** The visible page's address as the web view has reported it, not as a link has requested it. */
  private shownUrl: string | undefined;
  private titleCallback: ((title: string) => void) | undefined;
  private needPop: boolean;

  constructor(
    readonly params: ReturnType<typeof readParams>,
    readonly navigation: ScreenNavigation,
  ) {
    this.source = { uri: params.url };
    this.currentUrl = params.url;
    this.needPop = params.needPop;
    makeAutoObservable<this, "shownUrl" | "titleCallback" | "needPop">(
      this,
      {
        params: false,
        navigation: false,
        uploads: false,
        bridge: false,
        source: observableRef,
        currentUrl: false,
        shownUrl: false,
        titleCallback: false,
        needPop: false,
        wxContactInfo: observableRef,
        formalDetailData: observableRef,
      },
      { autoBind: true },
    );
  }

  /** The page that sent the message, and the page that contains it, must both be the company's. */
  isCompanyMessage({ nativeEvent }: WebViewMessageEvent): boolean {
    return isCompanyPage(nativeEvent.url) && isCompanyPage(this.shownUrl ?? nativeEvent.url);
  }

  handleNavigationState({ url, canGoBack }: Pick<WebViewNavigation, "url" | "canGoBack">): void {
    this.currentUrl = url;
    this.shownUrl = url;
    this.backButtonEnabled = canGoBack;
    if (url.includes("/customer_detail")) this.setTitle("客户详情");
  }

  setBackButtonEnabled(enabled: boolean): void {
    this.backButtonEnabled = enabled;
  }

  setTitle(title: unknown): void {
    this.navigation.setParams({ title });
  }

  viewImage(url?: unknown): void {
    this.viewImgUrl = asTextOrEmpty(url);
  }

  showWxRecord(contact: object = {}): void {
    this.wxContactInfo = contact;
    this.visibleWxRecord = true;
  }

  hideWxRecord(): void {
    this.visibleWxRecord = false;
  }

  showBindWx(customer: object = {}): void {
    this.formalDetailData = customer;
    this.visibleBindWx = true;
  }

  hideBindWx(): void {
    this.visibleBindWx = false;
  }

  /** The page shows the customer with the new contact only when it loads again. */
  wxBound(): void {
    this.hideBindWx();
    toast.success("绑定成功");
    this.updateHandler();
  }

  /** Answers in the form that pages expect of most replies. */
  sendMessageToWebView(reply: Reply): void {
    const isAndroid = deviceInfo().os === "android";
    this.raise(reply, isAndroid ? "object" : "text", "window");
  }

  /** Answers as the web view's own message channel does, which also differs by platform. */
  post(reply: Reply): void {
    const isAndroid = deviceInfo().os === "android";
    this.raise(reply, "text", isAndroid ? "document" : "window");
  }

  private raise(reply: Reply, as: "text" | "object", on: "window" | "document"): void {
    const json = JSON.stringify(reply);
    this.page?.injectJavaScript(messageScript({ as, json, on, origins: companyOrigins }));
  }

  /** Nothing before the web view is drawn, and after the screen has closed. */
  private get page() {
    return this.bridge.webRef.current;
  }

  updateHandler(): void {
    if (!this.isGone) {
      this.page?.reload();
      return;
    }
    this.source = { uri: this.currentUrl };
    this.isGone = false;
  }

  /** The page's history is gone too. */
  rendererGone(): void {
    this.isGone = true;
    this.backButtonEnabled = false;
  }

  /** A newer request replaces one that is still waiting. False: there is no page to ask. */
  getDocumentTitle(receive: (title: string) => void): boolean {
    if (!this.page) return false;
    this.titleCallback = receive;
    this.page.injectJavaScript(titleScript);
    return true;
  }

  takeTitle(title: string): void {
    const receive = this.titleCallback;
    this.titleCallback = undefined;
    receive?.(title);
  }

  pressRightNav({ onPress }: RightNavItem): void {
    const asked = this.getDocumentTitle((title) => onPress(this.currentUrl, { title }));
    if (!asked) onPress(this.currentUrl);
  }

  /** The back arrow and the phone's back button. */
  onBack(): void {
    if (!this.navigation.isFocused() || this.goBackInPage()) return;
    this.params.backHandler();
    this.navigation.goBack();
  }

  goBackInPage(): boolean {
    if (!this.backButtonEnabled || !this.page) return false;
    this.page.goBack();
    return true;
  }

  closeByUser(): void {
    if (!this.navigation.isFocused()) return;
    this.params.backHandler();
    this.close();
  }

  /** Does nothing if another screen has been opened above this one meanwhile. */
  close(): void {
    if (this.navigation.isFocused()) NavigationService.pop();
  }

  /** A follow-up has been finished in the page; the first one may close the screen. */
  followUpFinished(): void {
    if (this.needPop) this.close();
    this.needPop = false;
  }
}
