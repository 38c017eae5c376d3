/*
 * Exercises the HTTP client over real connections to test servers that give scripted answers, and
 * checks what was sent, what the caller got and what the hooks saw. Each test builds its own
 * client, whose log entries and final errors are collected in arrays, so settings and server
 * switches don't leak between tests; the login count is shared by the whole module. The tests rely
 * on a server giving its answers in order and repeating the last one.
 */
import { describe, expect, it } from "vitest";
import {
  type Answer,
  cut,
  cutInside,
  json,
  serve as serveOrigin,
  silence,
} from "@/testing/httpServer";
import { loginCount, raiseLoginCount } from "../storage/login";
import type { Envelope, JxError } from "./errors";
import { createClient, type JxFetch, type NetworkLogInfo } from "./jxFetch";

async function serve(...answers: Answer[]) {
  const { seen, url } = await serveOrigin(...answers);
  return { seen, url: `${url}/workphone/` };
}

/**
 * Without a `probe` the fail-over finds no other server and the client stays where it is. Leaving
 * the argument out of `createClient` would bring in `fastestUrl`, which asks the servers from the
 * app's settings.
 */
function clientOf(baseURL: string, probe?: () => Promise<string | undefined>) {
  const client = createClient(probe ?? (async () => undefined));
  const logged: NetworkLogInfo[] = [];
  const final: JxError[] = [];
  client.init();
  client.setRequestConfig({
    baseURL,
    httpHeader: { "Content-Type": "application/json" },
    logInterceptor: (info) => void logged.push(info),
    resultInterceptor: (error) => void final.push(error),
  });
  return { client, logged, final };
}

/**
 * Turns the expected rejection into a value. Both handlers belong to one `then`, so the error
 * thrown by `unreachable` isn't caught by the second one, and an unexpected success fails the
 * test.
 */
const failureOf = (call: Promise<unknown>): Promise<JxError> =>
  call.then(
    () => expect.unreachable("the call should fail"),
    (error) => error,
  );

describe("an answered call", () => {
  // Only a number below zero is a business failure: a missing code, a positive one and a text all
  // count as success.
  it.each([{ code: 0, data: 1 }, { data: 1 }, { code: 7, msg: "仍然成功" }, { code: "OK" }])(
    "gives the whole envelope %j",
    async (envelope) => {
      const server = await serve(json(envelope));
      const { client } = clientOf(server.url);
      // The base address ends with a slash and this path begins with one; the address that arrives
      // has just one between them.
      expect(await client.post("/api/workphone/x")).toEqual(envelope);
      expect(server.seen[0]?.url).toBe("/workphone/api/workphone/x");
    },
  );

  it.each([
    [{ zh: "库存不足" }, undefined],
    [404, "404"],
  ])("makes the message %j a string or drops it", async (msg, text) => {
    // The same `msg` goes through both outcomes: code 500 is a success despite its look, and -1
    // makes the call fail.
    const server = await serve(json({ code: 500, msg }), json({ code: -1, msg }));
    const { client } = clientOf(server.url);
    expect(await client.post("x")).toEqual({ code: 500, msg: text });
    const { message, extErrorInfo } = await failureOf(client.post("x"));
    expect([message, extErrorInfo?.msg]).toEqual([text ?? "", text]);
  });

  it("fails for a negative code, without a retry, and is logged as a successful exchange", async () => {
    const envelope = { code: -1, msg: "库存不足", errorCode: "STOCK" };
    const server = await serve(json(envelope));
    const { client, logged, final } = clientOf(server.url);
    const error = await failureOf(client.post("x", { a: 1 }));
    expect(error).toMatchObject({
      type: "2",
      message: "库存不足",
      errorCode: -1,
      extErrorInfo: envelope,
      requestUrl: `${server.url}x`,
      requestParams: { a: 1 },
    });
    // The client's limit is three retries, so a single request shows that a business failure isn't
    // repeated.
    expect(server.seen).toHaveLength(1);
    expect(logged).toMatchObject([{ status: 200, responseData: envelope, method: "post" }]);
    // `toMatchObject` ignores additional fields, so the absence of `error` needs a check of its
    // own.
    expect(logged[0]).not.toHaveProperty("error");
    expect(final).toEqual([error]);
  });

  // An exception from a hook must not pass for a network failure, which would send the request
  // again, nor replace the error that the caller gets.
  it("isn't requested again when a hook fails", async () => {
    const server = await serve(json({ code: -1, msg: "库存不足" }));
    const { client } = clientOf(server.url);
    const broken = () => {
      throw new Error("a fault of our own");
    };
    client.setRequestConfig({
      logInterceptor: broken,
      resultErrorInterceptor: broken,
      resultInterceptor: broken,
    });
    expect((await failureOf(client.post("x"))).message).toBe("库存不足");
    expect(server.seen).toHaveLength(1);
  });

  it("knows under which login the call began", async () => {
    const server = await serve(json({ code: -1 }));
    const { client } = clientOf(server.url);
    const before = loginCount();
    // The client reads the login count before its first `await`, so the raise on the next line
    // comes after the reading.
    const failure = failureOf(client.get("x"));
    raiseLoginCount();
    expect((await failure).loginCount).toBe(before);
  });
});

describe("a request", () => {
  it("merges common fields, moves urlParams into the address and writes JSON or a form", async () => {
    const server = await serve(json({}));
    const { client } = clientOf(server.url);
    // The common `a` is there to lose: the posts carry their own `a`, while the GET has none and
    // sends "common".
    client.setCommonParams({ a: "common", b: 2 });
    const params = { a: 1, deep: { list: [1, null] }, none: null, urlParams: { s: "S 1" } };
    await client.post("x?y=2", params);
    // Any content type other than exactly "application/json" selects the form body, in which
    // nested values and null become JSON text.
    await client.post("x", params, { httpHeader: { "Content-Type": "form" } });
    await client.get("x", { q: "衣 服" });
    // The call's own `s` overrides this one but keeps its place in front of `t`, and the nested
    // list is written as `t[u][0]=1`.
    client.setUrlCommonParams({ s: "common", t: { u: [1] } });
    await client.post("x", params);
    const { urlParams, ...body } = params;
    expect(server.seen.map((one) => one.url)).toEqual([
      "/workphone/x?y=2&s=S%201",
      "/workphone/x?s=S%201",
      "/workphone/x?a=common&b=2&q=%E8%A1%A3%20%E6%9C%8D",
      "/workphone/x?s=S%201&t%5Bu%5D%5B0%5D=1",
    ]);
    expect(JSON.parse(server.seen[0]?.body ?? "")).toEqual({ b: 2, ...body });
    expect(Object.fromEntries(new URLSearchParams(server.seen[1]?.body))).toEqual({
      a: "1",
      b: "2",
      deep: '{"list":[1,null]}',
      none: "null",
    });
    expect(params.urlParams).toBe(urlParams);
  });

  it("isn't sent if it can't be written as JSON", async () => {
    const server = await serve(json({}));
    const { client, final } = clientOf(server.url);
    const endless: Record<string, unknown> = {};
    endless.self = endless;
    expect(await failureOf(client.post("x", endless))).toMatchObject({ type: "6", message: "" });
    expect(server.seen).toEqual([]);
    // Errors of this type are thrown before `nextCall` reaches the result interceptor, so only the
    // caller learns of them.
    expect(final).toEqual([]);
  });
});

describe("a bad network", () => {
  // `first` is how many attempts the first server gets before the switch. HTTP errors move the
  // call at once, timeouts after the second, and cut connections not at all, so their 4 leaves
  // nothing for the other server.
  it.each([
    {
      name: "HTTP errors",
      answer: json({}, 500),
      type: "3",
      first: 1,
      message: "服务器开小差了，请稍后重试(500)",
    },
    {
      name: "silence",
      answer: silence,
      type: "1",
      first: 2,
      message: "网络不给力，请重试",
      timeout: 60,
    },
    {
      name: "cut connections",
      answer: cut,
      type: "4",
      first: 4,
      message: "网络连接错误:Network Error",
    },
    {
      name: "answers cut off in the middle",
      answer: cutInside,
      type: "3",
      first: 1,
      message: "服务器开小差了，请稍后重试(200)",
    },
  ])(
    "$name: four attempts, the server switch after $first",
    async ({ answer, type, first, message, timeout = 30_000 }) => {
      // Both servers fail alike, so the call uses up its first attempt and three retries; with
      // `first` 1 they see 1 and 3 requests.
      const [one, two] = [await serve(answer), await serve(answer)];
      const { client, logged, final } = clientOf(one.url, async () => two.url);
      const error = await failureOf(client.post("x", {}, { timeout }));
      expect(error).toMatchObject({ type, message });
      expect([one.seen.length, two.seen.length]).toEqual([first, 4 - first]);
      expect(logged).toHaveLength(4);
      expect(final).toEqual([error]);
      // The fail-over changes the current address only, and the configured one stays.
      expect(client.getRequestConfig().baseURL).toBe(one.url);
    },
  );

  // Failures that a later attempt makes good don't reach the result interceptor.
  it("recovers within one call", async () => {
    const server = await serve(json({}, 502), cut, json({ code: 0 }));
    const { client, final } = clientOf(server.url);
    expect(await client.post("x")).toEqual({ code: 0 });
    expect(final).toEqual([]);
  });

  it("sends once with repeatTimes 0, yet moves later calls to the other server", async () => {
    const [one, two] = [await serve(json({}, 500)), await serve(json({ code: 0 }))];
    const { client } = clientOf(one.url);
    client.setRequestConfig({ serverList: [one.url, two.url] });
    // `nextCall` switches the server before it checks whether a retry is left, so even a call that
    // is sent once moves the later ones.
    await failureOf(client.post("write", {}, { repeatTimes: 0 }));
    expect(one.seen).toHaveLength(1);
    expect(await client.post("next")).toEqual({ code: 0 });
    const other = "https://other.example/";
    client.setServer(other);
    expect([client.getBaseUrl(), client.getRequestConfig().baseURL]).toEqual([other, other]);
  });

  it("a full-URL post switches the server only for itself", async () => {
    const [one, two] = [await serve(json({}, 500)), await serve(json({ code: 0 }))];
    const { client } = clientOf(one.url);
    const full = (serverUrlList?: string[]) =>
      client.postFullUrl(
        `${one.url}x`,
        {},
        { repeatTimes: 1, ...(serverUrlList && { serverUrlList }) },
      );
    expect(await full([`${one.url}x`, `${two.url}x`])).toEqual({ code: 0 });
    expect(await full([`${two.url}y`])).toEqual({ code: 0 });
    await failureOf(full());
    expect(two.seen.map((call) => call.url)).toEqual(["/workphone/x", "/workphone/y"]);
    // The first two calls reach this server once each before failing over; the third has no list
    // and spends both its attempts here: 1 + 1 + 2 = 4.
    expect(one.seen).toHaveLength(4);
    expect(client.getBaseUrl()).toBe(one.url);
  });

  it("uses the message that the error interceptor chose", async () => {
    const server = await serve(json({ msg: "正在维护" }, 503));
    const { client } = clientOf(server.url);
    client.setRequestConfig({
      // The returned error is the one that the caller gets, and `failure` still holds the HTTP
      // response, from whose body the text is taken.
      resultErrorInterceptor: (error, failure) => {
        const body = (failure as JxError).response?.data as Envelope;
        return Object.assign(error, { message: body.msg });
      },
    });
    expect((await failureOf(client.get("x"))).message).toBe("正在维护");
  });
});

describe("cancelling", () => {
  const ways: [string, (client: JxFetch, cancel: () => void) => void][] = [
    ["by its key", (client) => client.cancelRequestByKey("k")],
    ["with all others", (client) => client.cancelAllRequest()],
    ["by its handle", (_client, cancel) => cancel()],
  ];
  it.each(ways)("%s ends the call without a retry", async (_way, stop) => {
    const server = await serve(silence);
    const { client, final } = clientOf(server.url);
    let cancel = () => {};
    const options = {
      cancelKey: "k",
      cancelHandle: (handle: () => void) => {
        cancel = handle;
      },
    };
    const failure = failureOf(client.post("x", {}, options));
    // The request must have arrived before it is stopped; cancelling earlier could find no running
    // attempt.
    await expect.poll(() => server.seen.length).toBe(1);
    stop(client, cancel);
    expect(await failure).toMatchObject({ type: "5", message: "cancel request" });
    expect(server.seen).toHaveLength(1);
    expect(final).toEqual([]);
  });

  it("works between two attempts", async () => {
    const server = await serve(json({}, 500));
    let client: JxFetch | undefined;
    // The probe runs after the first attempt failed but before that attempt is ended, so its
    // signal can still be aborted. `nextCall` checks the signal once the probe is done and throws
    // instead of retrying.
    const setup = clientOf(server.url, async () => void client?.cancelAllRequest());
    client = setup.client;
    expect(await failureOf(client.post("x"))).toMatchObject({ type: "5" });
    expect(server.seen).toHaveLength(1);
  });
});
