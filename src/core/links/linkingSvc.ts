import { logRecorder } from "../log/recorder";
import { sanitizeLogText } from "../log/redact";
import { AUTH_ROUTES, WEB_SCREEN } from "../navigation/routeNames";
import { isCompanyPage } from "../settings/companyPages";
import { originOf } from "../text/url";
import { linkTargets } from "./linkTargets";
import { openOutside } from "./openOutside";
import { parseUrl } from "./parseUrl";

interface NavigationHandle {
  navigate(name: string, params?: object, options?: { pop?: boolean; merge?: boolean }): void;
}

const PROTOCOL = "tarvofenvor:";
const HOST = "ai";

/**
 * Follows the app's own links in the answers of the AI assistant. The open chat supplies its
 * navigation and receives the texts of "reply" links.
 */
export class LinkingSvc {
  _navigation: NavigationHandle | undefined;
  handleAiReplyCallback: ((text: string) => void) | undefined;

  navigation(handle: NavigationHandle): this {
    this._navigation = handle;
    return this;
  }

  onHandleAiReply(callback?: (text: string) => void): this {
    this.handleAiReplyCallback = callback;
    return this;
  }

  /** False when the link has been dealt with; true when the caller opens it as any other link. */
  onInAppLinking = (url: string): boolean => {
    logRecorder.logDefault(`onInAppLinking===>${sanitizeLogText(url)}`);
    const link = parseUrl(url);
    if (link?.protocol !== PROTOCOL || link.host !== HOST) return true;
    const { action, page, ...parameters } = Object.fromEntries(link.searchParams);
    if (action === "reply") return this.reply(parameters.content);
    if (action === "navigate") return this.open(page, parameters);
    return true;
  };

  private reply(content: unknown): boolean {
    if (typeof content !== "string" || !content || !this.handleAiReplyCallback) {
      logRecorder.logDefault("AI回复 无内容 或 未设置回调");
      return true;
    }
    this.handleAiReplyCallback(decoded(content));
    return false;
  }

  private open(page: unknown, parameters: { url?: unknown }): boolean {
    if (typeof page !== "string" || !page) {
      logRecorder.logDefault("page参数不存在或指定的页面不存在");
      return true;
    }
    const { url } = parameters;
    if (page === WEB_SCREEN && typeof url === "string" && originOf(url) && !isCompanyPage(url)) {
      // Inside the app the page could use whatever the app may, such as the microphone.
      openOutside(url);
      return false;
    }
    if (linkTargets.routeNames.includes(page)) {
      this._navigation?.navigate(page, parameters, { pop: true, merge: true });
      return false;
    }
    if (page === AUTH_ROUTES.login) {
      linkTargets.openLogin();
      return true;
    }
    logRecorder.logDefault("指定的内部页面不存在，忽略跳转");
    return false;
  }
}

/** Links carry a reply URL-encoded twice. One that was encoded once is decoded already. */
function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}

export const linkingSvc = new LinkingSvc();
