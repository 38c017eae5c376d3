/*
 * Drives the message receiver as a page would: `openPage` builds a real screen store and receiver
 * around fake navigation, a fake web view and a fake dialler, and `post` delivers messages to
 * them. The tests then look at which fakes were called, which scripts were injected and what was
 * logged. Time is simulated, so repeats and delayed closing depend on explicit clock steps.
 * Because equal messages in quick succession are dropped, several tests add a field such as `n` or
 * `again` merely to make a message differ.
 */
import { runInNewContext } from "node:vm";
import type { WebViewMessageEvent } from "react-native-webview";
import { beforeEach, describe, expect, it, vi } from "vitest";
import { EventBus, EventTypes } from "@/core/async/events";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { navigationRef } from "@/core/navigation/NavigationService";
import { workPhone } from "@/core/platform/workPhone.web";
import { envConfig } from "@/core/settings/config";
import { CallFollowUp } from "./CallFollowUp";
import { messageReceiver } from "./receiveMessage";
import { WebScreenStore } from "./WebScreenStore";
import { readParams } from "./webScreenParams";

await import("@/core/log/setup");
const OURS = envConfig.crmH5;

/**
 * Opens a company page that has no history yet; `params` can override any screen parameter, even
 * the address.
 */
function openPage(params: object = {}) {
  let focused = true;
  const navigation = {
    // Reads the variable at each call, so `cover` takes effect on a screen that is already open.
    isFocused: () => focused,
    goBack: vi.fn(),
    navigate: vi.fn(),
    setParams: vi.fn(),
  };
  const dispatch = vi.fn();
  // Some requests navigate through this shared reference and others through the screen's own
  // `navigation`, so the tests can tell the two ways apart.
  navigationRef.current = { canGoBack: () => true, dispatch } as never;
  const page = new WebScreenStore(readParams({ url: OURS, ...params }), navigation);
  const scripts: string[] = [];
  const goBack = vi.fn();
  const injectJavaScript = (script: string) => void scripts.push(script);
  // Stands where the mounted web view would be; scripts are collected here and not run.
  page.bridge.webRef.current = { injectJavaScript, reload() {}, goBack };
  page.handleNavigationState({ url: OURS, canGoBack: false });
  const makePhone = vi.fn();
  const calls = Object.assign(new CallFollowUp(() => {}), { makePhone });
  const onMessage = messageReceiver(page, calls);
  // A string is sent as it is, as the marked messages need; anything else becomes JSON. `event`
  // can replace the sender's address.
  const post = (message: unknown, event: object = {}) => {
    const data = typeof message === "string" ? message : JSON.stringify(message);
    return onMessage({ nativeEvent: { data, url: OURS, ...event } } as WebViewMessageEvent);
  };
  const cover = () => {
    focused = false;
  };
  return { page, post, scripts, navigation, dispatch, goBack, makePhone, cover };
}

/**
 * The second argument of a native "log" call is the line's text.
 */
const lines = () =>
  workPhone.calls.filter(({ method }) => method === "log").map(({ args }) => String(args[1]));

beforeEach(() => {
  vi.useFakeTimers();
  workPhone.calls.length = 0;
  return () => vi.useRealTimers();
});

describe("a page's messages", () => {
  it("count once if repeated within 1 s, and a dropped one doesn't extend that time", async () => {
    const { post, makePhone } = openPage();
    const call = { eventType: "makePhone", data: { calleeNumber: "1" } };
    // The call is posted at 0, 600 and 1200 ms. The one at 600 is dropped; if it restarted the
    // second, the one at 1200 would be dropped as well, and the count would be 1. The console line
    // in between shows that other traffic doesn't make the receiver forget the last call.
    for (const _at of [0, 600, 1200]) {
      await post(call);
      await post("__console__line");
      vi.advanceTimersByTime(600);
    }
    expect(makePhone).toHaveBeenCalledTimes(2);
    // Other data makes another message, so it needs no waiting.
    await post({ ...call, data: { calleeNumber: "2" } });
    expect(makePhone).toHaveBeenCalledTimes(3);
    vi.setSystemTime(Date.now() - 3_600_000); // The phone's clock was wrong.
    // The same message again, now apparently an hour before the last one. A negative interval must
    // not count as a repeat, or calls would be ignored until the clock had caught up.
    await post({ ...call, data: { calleeNumber: "2" } });
    expect(makePhone).toHaveBeenCalledTimes(4);
  });

  it("are obeyed only from the company's pages, but titles are taken from any page", async () => {
    const { page, post, makePhone } = openPage();
    // What stands before "@" is user information, so the host is evil.example although the address
    // begins with the company's. A check by prefix would accept it.
    const evil = `https://${new URL(OURS).host}@evil.example/`;
    const data = { calleeNumber: "13900003001" };
    await post({ eventType: "makePhone", data }, { url: "https://evil.example" });
    await post({ eventType: "makePhone", data, n: 1 }, { url: evil });
    // From here the event still names the company's address but the screen has moved elsewhere.
    // Both must belong to the company for a call to be obeyed.
    page.handleNavigationState({ url: `${evil}?u=${OURS}`, canGoBack: false });
    await post({ eventType: "makePhone", data, n: 2 });
    page.handleNavigationState({ url: getHttpImgUrl("610000000000000262"), canGoBack: false });
    await post({ eventType: "makePhone", data, n: 3 });
    expect(makePhone).not.toHaveBeenCalled();
    expect(lines()).toEqual(Array(4).fill("应用消息来自其他网页，未处理 makePhone"));

    const receive = vi.fn();
    page.getDocumentTitle(vi.fn());
    // A second question replaces the first, whose callback never runs. The answer "a" uses up the
    // remaining one, so "b" reaches nobody.
    page.getDocumentTitle(receive);
    for (const title of ["a", "b"]) await post({ type: "documentTitle", title }, { url: evil });
    expect(receive.mock.calls).toEqual([["a"]]);
    // Still the four refusals: title answers add no line to the log.
    expect(lines()).toHaveLength(4);
  });

  it("are logged without secrets; failures leave one line", async () => {
    const messageHandler = vi.fn();
    const { post } = openPage({ messageHandler });
    await post("navigationStateChange");
    await post({ eventType: "applyOnlinePay", data: { phone: "13900003001" } });
    await post({ other: 1 });
    expect(messageHandler).toHaveBeenCalledTimes(2);
    // A broken bridge call leaves just its error. The `setPageTitle` without data below is logged
    // as a message first and then fails, which makes three lines in all.
    await post("__bridge__[{}]");
    await post({ eventType: "setPageTitle" });
    const [pay, other, ...failures] = lines();
    expect(pay).toBe('应用消息{"eventType":"applyOnlinePay","data":{"phone":"***"}}');
    expect(other).toBe('应用消息{"other":1}');
    expect(failures.map((line) => line.slice(0, 6))).toEqual([
      "应用消息错误",
      '应用消息{"',
      "应用消息错误",
    ]);
  });
});

it("a reply never reaches another page that has replaced the one that asked", () => {
  const { page, scripts } = openPage();
  page.post({ type: "staff" });
  page.sendMessageToWebView({ type: "staff" });
  // Runs the collected scripts as if a page of the given origin had received them. `window` and
  // `document` are one target, so events on either are counted together.
  const repliesAt = (origin: string) => {
    const target = { dispatchEvent: vi.fn() };
    const globals = { location: { origin }, window: target, document: target, MessageEvent };
    for (const script of scripts) runInNewContext(script, globals);
    return target.dispatchEvent.mock.calls.length;
  };
  // The origin is compared when the script runs, not when it is made, so the same two scripts
  // raise two events in our page and none in the other.
  expect([repliesAt(new URL(OURS).origin), repliesAt("https://evil.example")]).toEqual([2, 0]);
});

describe("requests", () => {
  it("tolerate values of another type", async () => {
    const { page, post, scripts } = openPage();
    const odd = { text: 1 };
    await post({ eventType: "viewImg", data: { streamUrl: odd } });
    await post({ eventType: "viewImg", data: { streamUrl: null } });
    expect(page.viewImgUrl).toBe("");
    const receive = vi.fn();
    page.getDocumentTitle(receive);
    await post({ type: "documentTitle", title: odd });
    // The one script is the question for the title; the two `viewImg` requests injected nothing. A
    // title that isn't text arrives as an empty string.
    expect([receive.mock.calls, scripts.length]).toEqual([[[""]], 1]);
    await post({ eventType: "saveImage", data: { streamUrl: odd } });
    expect(lines().filter((line) => line.startsWith("应用消息错误"))).toEqual([]);
  });

  it("open screens; the page can't change the kind of a shared customer", async () => {
    const { post, dispatch } = openPage();
    const data = { id: 7, pageFrom: "mine" };
    for (const eventType of ["clientShare", "clientHandover", "clientDistribute"]) {
      await post({ eventType, data });
    }
    const targets = dispatch.mock.calls.map(([{ payload }]) => [payload.name, payload.params]);
    // For sharing, "mine" is overwritten with "formal". The other two kinds open the same screen,
    // keep the page's data and differ in `batchType`.
    expect(targets).toEqual([
      ["ShareBusinessScreen", { id: 7, pageFrom: "formal" }],
      ["HandoverBusinessScreen", { ...data, batchType: "handover" }],
      ["HandoverBusinessScreen", { ...data, batchType: "distribute" }],
    ]);
  });

  it("a finished follow-up closes the screen once, and only while it is on top", async () => {
    const dropped: unknown[] = [];
    const listener = (payload: unknown) => void dropped.push(payload);
    EventBus.addListener(EventTypes.BUSINESS_EMPLOYEE_FOLLOW_DELETE, listener);
    // Both rounds send two finished follow-ups and then let a second pass. The screen on top
    // closes once, not twice; the covered one stays.
    for (const isCovered of [false, true]) {
      const { post, dispatch, cover } = openPage({ needPop: true });
      await post({ eventType: "clientFollowUp", data: { clientId: 1 } });
      await post({ eventType: "clientFollowUp" });
      if (isCovered) cover();
      vi.advanceTimersByTime(1000);
      expect(dispatch).toHaveBeenCalledTimes(isCovered ? 0 : 1);
    }
    // The event goes out for each follow-up, whether or not the screen closes, and without an ID
    // if the page sent no data.
    expect(dropped).toEqual([{ id: 1 }, { id: undefined }, { id: 1 }, { id: undefined }]);
  });

  it("step back in the page as long as it has a history", async () => {
    const backHandler = vi.fn();
    const { page, post, goBack, dispatch, navigation, cover } = openPage({ backHandler });
    page.handleNavigationState({ url: `${OURS}customer_detail`, canGoBack: true });
    expect(navigation.setParams).toHaveBeenCalledWith({ title: "客户详情" });
    await post({ eventType: "touchGoBack" });
    page.onBack();
    // One step from the page's request and one from the back button, both taken inside the web
    // view.
    expect(goBack).toHaveBeenCalledTimes(2);
    page.handleNavigationState({ url: OURS, canGoBack: false });
    await post({ eventType: "touchGoBack", again: 1 });
    // With no history left, the page's own request closes the screen without asking `backHandler`;
    // the back button, tried next, does call it.
    expect([dispatch.mock.calls.length, backHandler.mock.calls.length]).toEqual([1, 0]);
    page.onBack();
    expect([navigation.goBack.mock.calls.length, backHandler.mock.calls.length]).toEqual([1, 1]);
    // Once another screen lies on top, neither the page nor the user's buttons may close anything,
    // so the counts below stay at 1.
    cover();
    await post({ eventType: "closeApp" });
    page.closeByUser();
    page.onBack();
    expect([dispatch.mock.calls.length, navigation.goBack.mock.calls.length]).toEqual([1, 1]);
  });
});

it("a link's strings aren't taken for objects or functions", () => {
  // Each value has the wrong type for its parameter and must fall back to a default, so that the
  // screen never calls a string or reads fields from it.
  const texts = { rightNav: "a", backHandler: "b", navBgColor: { colors: "x" }, title: ["c"] };
  expect(
    readParams({ ...texts, url: "file:///etc/hosts", hideNav: "false", needPop: "1" }),
  ).toMatchObject({
    url: "",
    title: "",
    rightNav: [],
    navBgColor: "#fff",
    hideNav: false,
    needPop: true,
  });
});
