/*
 * Turns the texts that a web page posts into actions of the app. The receiver keeps the last text
 * and its time in a closure, so each opened page has its own memory of repeats. What passes the
 * first filters is parsed, and then goes to the title, to `handle` or only to the log. `handle`
 * logs a shortened form and picks an entry of `requests`, or the screen's own handler.
 */
import type { WebViewMessageEvent } from "react-native-webview";
import { Log2File, logRecorder } from "@/core/log/recorder";
import { sanitizeLogText, sanitizeLogValue } from "@/core/log/redact";
import { deviceInfo } from "@/core/platform/device";
import { asTextOrEmpty } from "@/core/reading/answer";
import type { CallFollowUp } from "./CallFollowUp";
import { CONSOLE_MARK, HISTORY_SIGNAL, TITLE_ANSWER } from "./pageScripts";
import { requests } from "./requests";
import { WebBridgeEvent, type WebBridgeEventType } from "./WebBridgeEvent";
import type { WebScreenStore } from "./WebScreenStore";

interface PageMessage {
  type?: unknown;
  title?: unknown;
  eventType?: unknown;
  data?: unknown;
}

const SAME_MESSAGE_MS = 1000;
/** For the log: a message can contain whole pictures as strings. */
const LONGEST_TEXT = 200;

/** Takes the messages of one opened page. */
export function messageReceiver(page: WebScreenStore, calls: CallFollowUp) {
  let lastMessage: string | undefined;
  let lastMessageTime = 0;

  return async function onMessage(event: WebViewMessageEvent): Promise<void> {
    const { data: text, canGoBack = false } = event.nativeEvent;
    // Console output between two equal messages doesn't make the second one new.
    if (text.startsWith(CONSOLE_MARK)) return;
    const now = Date.now();
    // A dropped repeat doesn't renew the time: equal texts at 0, 600 and 1100 ms are handled,
    // dropped, handled. `Math.abs` keeps a clock that was set back from blocking repeats.
    if (text === lastMessage && Math.abs(now - lastMessageTime) < SAME_MESSAGE_MS) return;
    lastMessage = text;
    lastMessageTime = now;
    if (text === HISTORY_SIGNAL && deviceInfo().os === "ios") page.setBackButtonEnabled(canGoBack);
    if (!text.includes("{")) return;
    // The `await` below keeps a rejected promise of a request inside this `try`, so that it is
    // logged too.
    try {
      const message: PageMessage = JSON.parse(text);
      if (message.type === TITLE_ANSWER) page.takeTitle(asTextOrEmpty(message.title));
      else if (page.isCompanyMessage(event)) await handle(message);
      else Log2File(`应用消息来自其他网页，未处理 ${typeName(message)}`);
    } catch (error) {
      Log2File(`应用消息错误${sanitizeLogText((error as Error).message)}`);
    }
  };

  function handle(message: PageMessage): unknown {
    const readable = JSON.stringify(sanitizeLogValue(message), (_key, value) =>
      typeof value === "string" ? value.slice(0, LONGEST_TEXT) : value,
    );
    logRecorder.logDefault(`应用消息${readable}`);
    const { eventType, data } = message;
    if (!isRequest(eventType)) return page.params.messageHandler(message);
    return requests[eventType]({ page, calls, eventType, data, message });
  }
}

const typeName = ({ eventType }: PageMessage): string =>
  sanitizeLogText(String(eventType).slice(0, LONGEST_TEXT));

/**
 * Checks the listed values, so a page can't reach inherited members of `requests` with a name like
 * "toString".
 */
const isRequest = (eventType: unknown): eventType is WebBridgeEventType =>
  Object.values(WebBridgeEvent).includes(eventType as WebBridgeEventType);
