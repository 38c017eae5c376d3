/*
 * Checks how `parseUrl` splits an address and how `LinkingSvc` acts on the result. A link passes
 * through the parser to a reply callback, a route, the login or the browser, each replaced by a
 * mock or a fake phone. The boolean that comes back matters as much as the action: true leaves the
 * link to the caller, false means that it has been dealt with.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { getHttpImgUrl } from "../media/documentUrl";
import { workPhone } from "../platform/workPhone.web";
import { envConfig } from "../settings/config";
import { LinkingSvc } from "./linkingSvc";
import { linkTargets } from "./linkTargets";
import { parseUrl } from "./parseUrl";

describe("an address", () => {
  const value = (text: string) =>
    parseUrl(`a://b?k=${encodeURIComponent(text)}`)?.searchParams.get("k");

  it("is split into its parts", () => {
    // A repeated name collects its values in a list, here with `{}` as an empty record. The entry
    // without a name is dropped, a plus sign stays as it is, and "c+d=e" loses what follows its
    // second "=".
    const { searchParams, ...parts } =
      parseUrl("tarvo_1://ai/x/y?a=1&&=2&b=c+d=e&a=2&a={}#top?") ?? {};
    expect(parts).toEqual({ protocol: "tarvo_1:", host: "ai", pathname: "/x/y", hash: "#top?" });
    expect([...(searchParams ?? [])]).toEqual([
      ["a", ["1", "2", {}]],
      ["b", "c+d"],
    ]);
  });

  it.each(["", "ai", "tel:138", "a-b://c", "a://", "a:///x", "a://b?x=%"])(
    "isn't recognised in %j",
    (text) => {
      expect(parseUrl(text)).toBeUndefined();
    },
  );

  it("carries flat records in braces", () => {
    // Values stay texts, so 7 becomes "7". A quoted comma doesn't split, entries without a colon
    // or a name are dropped, and `url:a:b` splits at its first colon.
    expect(value(' { "id": 7, name : "甲,乙:丙", none, "":1, url:a:b } ')).toEqual({
      id: "7",
      name: "甲,乙:丙",
      url: "a:b",
    });
    expect(value("{ }")).toEqual({});
    expect(value("{a")).toBe("{a");
  });
});

describe("a link in an answer", () => {
  const navigate = vi.fn();
  const reply = vi.fn();
  const links = new LinkingSvc();
  beforeEach(() => {
    vi.resetAllMocks();
    links.navigation({ navigate }).onHandleAiReply(reply);
    // `linkTargets` is shared, so it is filled afresh for each test, as the shell does at its
    // start.
    Object.assign(linkTargets, {
      routeNames: ["MetricDetailScreen", "WebScreen"],
      openLogin: vi.fn(),
    });
  });

  it("opens the route that it names, with the other parameters", () => {
    const link = "tarvofenvor://ai?action=navigate&page=MetricDetailScreen&metricType=A&n=1";
    expect(links.onInAppLinking(link)).toBe(false);
    const [name, parameters] = navigate.mock.calls[0] ?? [];
    expect([name, parameters]).toEqual(["MetricDetailScreen", { metricType: "A", n: "1" }]);
  });

  // Unknown pages give false: the link is the app's own, so the caller shouldn't try it elsewhere.
  // "constructor" shows that names inherited by objects don't pass for routes. The broken escape
  // "%E4" makes the whole address unreadable.
  it.each([
    ["https://example.com/?action=navigate&page=MetricDetailScreen", true],
    ["tel:13800000000", true],
    ["tarvofenvor://pay?action=navigate&page=MetricDetailScreen", true],
    ["tarvofenvor://ai?action=buy", true],
    ["tarvofenvor://ai?action=navigate", true],
    ["tarvofenvor://ai?action=navigate&page=MetricDetailScreen&x=%E4", true],
    ["tarvofenvor://ai?action=navigate&page=MainTabs", false],
    ["tarvofenvor://ai?action=navigate&page=constructor", false],
    ["tarvofenvor://ai?action=reply", true],
  ])("that leads nowhere opens nothing: %s", (link, isOrdinary) => {
    expect(links.onInAppLinking(link)).toBe(isOrdinary);
    expect(navigate).not.toHaveBeenCalled();
    expect(reply).not.toHaveBeenCalled();
  });

  it("hands a reply to the open chat", () => {
    const send = (content: string) =>
      links.onInAppLinking(`tarvofenvor://ai?action=reply&content=${content}`);
    // The first is encoded twice and needs both decodings. The second is plain after one, and
    // another changes nothing. The third becomes "50%", where a second decoding throws and the
    // text is kept.
    for (const text of [encodeURIComponent(encodeURIComponent("好 50%")), "%E5%A5%BD", "50%25"]) {
      expect(send(text)).toBe(false);
    }
    expect(reply.mock.calls).toEqual([["好 50%"], ["好"], ["50%"]]);
    links.onHandleAiReply();
    expect(send("a")).toBe(true);
  });

  it("is logged without its secrets", () => {
    links.onInAppLinking("https://a/?sessionId=s-1&n=1");
    expect(workPhone.calls.at(-1)?.args[1]).toBe("onInAppLinking===>https://a/?sessionId=***&n=1");
  });

  it.each([
    [`${envConfig.crmH5}customer`, "here"],
    ["https://stranger.example/?hideNav=1", "in the browser"],
    ["HTTPS://stranger.example", "in the browser"],
    [getHttpImgUrl("610000000000000262"), "in the browser"],
  ])("to the web page %s opens it %s", (url, where) => {
    // Clears what earlier links did on the phone, so that only this link's calls are compared.
    workPhone.calls.length = 0;
    const link = `tarvofenvor://ai?action=navigate&page=WebScreen&url=${encodeURIComponent(url)}`;
    expect(links.onInAppLinking(link)).toBe(false);
    const opened = workPhone.calls.filter(({ method }) => method === "openUrl");
    const isHere = where === "here";
    expect(navigate.mock.calls.map(([, parameters]) => parameters)).toEqual(
      isHere ? [{ url }] : [],
    );
    expect(opened.map(({ args }) => args)).toEqual(isHere ? [] : [[url]]);
  });

  it("to the login opens the login", () => {
    // Unlike a page in `routeNames`, the login is opened and the result is still true.
    expect(links.onInAppLinking("tarvofenvor://ai?action=navigate&page=LoginScreen")).toBe(true);
    expect(linkTargets.openLogin).toHaveBeenCalledOnce();
  });
});
