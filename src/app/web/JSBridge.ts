import { logRecorder } from "@/core/log/recorder";
import { sanitizeLogValue } from "@/core/log/redact";
import type { WebPage } from "@/core/platform/types";
import { bridgeScript, CONSOLE_MARK, consoleScript, QUEUE_MARK, quoted } from "./pageScripts";

type Respond = (data?: unknown) => void;
type AppHandler = (data: unknown, respond?: Respond) => void;

interface QueueEntry {
  handlerName?: string;
  data?: unknown;
  callbackId?: string;
  responseId?: string;
  responseData?: unknown;
}

/**
 * Lets a screen and its web page call each other by handler names. What the page needs from the
 * start has to be registered before the web view is drawn.
 */
export class JSBridge {
  readonly webRef: { current: WebPage | null } = { current: null };
  _uniqueId = 0;
  readonly messageHandlers = new Map<string, AppHandler>();
  readonly responseCallbacks = new Map<string, Respond>();
  readonly injectedJsCodes: string[];

  constructor(forwardsConsole = false) {
    this.injectedJsCodes = forwardsConsole ? [bridgeScript, consoleScript] : [bridgeScript];
  }

  get injectJS(): string {
    return this.injectedJsCodes.join(" ");
  }

  /** The page may call this handler. */
  registerHandler(name: string, handler: AppHandler): void {
    this.messageHandlers.set(name, handler);
    this.injectJavaScript(`TarvoKit.registerNativeHandler(${quoted(name)});`);
  }

  /** Tells the page that the app will call the page's handler of that name. */
  registerJSHandler(name: string): void {
    this.injectJavaScript(`TarvoKit.registerJSHandler(${quoted(name)});`);
  }

  injectGlobalObject(key: string, value: unknown): void {
    this.injectJavaScript(globalObject(key, value));
  }

  updateGlobalObject(key: string, value: unknown): void {
    this.evaluateJavascript(globalObject(key, value));
  }

  injectJavaScript(script: string): void {
    this.injectedJsCodes.push(script);
  }

  evaluateJavascript(script: string): void {
    this.webRef.current?.injectJavaScript(`${script} true;`);
  }

  callHandler(handlerName: string, data?: unknown, respond?: Respond): void {
    const request: QueueEntry = { handlerName };
    if (data) request.data = data;
    if (respond) {
      this._uniqueId += 1;
      request.callbackId = `rn_cb_${this._uniqueId}`;
      this.responseCallbacks.set(request.callbackId, respond);
    }
    this.dispatchMessage(request);
  }

  dispatchMessage(message: QueueEntry): void {
    const text = quoted(JSON.stringify(message));
    this.evaluateJavascript(`WebViewJavascriptBridge._handleMessageFromObjC(${text});`);
  }

  handleWebViewMessage(text: string): void {
    if (text.startsWith(CONSOLE_MARK)) logConsole(text.slice(CONSOLE_MARK.length));
    else if (text.includes(QUEUE_MARK)) this.flushMessageQueue(text.replace(QUEUE_MARK, ""));
  }

  flushMessageQueue(text: string): void {
    if (!text) return;
    const queue: unknown = JSON.parse(text);
    if (!Array.isArray(queue)) throw new Error("WebView JS messageQueue must be a array!");
    for (const entry of queue as QueueEntry[]) this.handle(entry);
  }

  private handle({ handlerName = "", data, callbackId, responseId, responseData }: QueueEntry) {
    if (responseId) {
      const respond = this.responseCallbacks.get(responseId);
      this.responseCallbacks.delete(responseId);
      respond?.(responseData);
      return;
    }
    const respond = (answer?: unknown) =>
      this.dispatchMessage({ handlerName: "", responseId: callbackId, responseData: answer });
    this.messageHandlers.get(handlerName)?.(data, callbackId ? respond : undefined);
  }
}

const globalObject = (key: string, value: unknown): string =>
  `TarvoKit[${quoted(key)}] = JSON.parse(${quoted(JSON.stringify(value) ?? "null")});`;

const LONGEST_LINE = 1000;

function logConsole(encoded: string): void {
  const line = JSON.stringify(sanitizeLogValue(JSON.parse(decodeURIComponent(encoded))));
  logRecorder.logDefault(`网页 ${line.slice(0, LONGEST_LINE)}`);
}
