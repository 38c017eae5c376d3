/*
 * Runs real clients against a local HTTP server and checks both what they return and what the
 * server saw. The first part plays the gateway: a client fetches a time stamp, exchanges a session
 * key under RSA, then sends proofs and reads answers under AES. AES on the gateway's side comes
 * from node:crypto, so the app's node-forge results must match a second implementation. The second
 * part checks fixed-origin requests, which ask their caller before they go and refuse settings
 * that could alter them.
 */
import { createCipheriv, createDecipheriv, generateKeyPairSync } from "node:crypto";
import forge from "node-forge";
import { describe, expect, it } from "vitest";
import { type Answer, json, serve, silence } from "@/testing/httpServer";
import { settings } from "../settings/settings";
import type { RequestOptions } from "./clientSettings";
import { createClient } from "./jxFetch";

/**
 * Sixteen ASCII characters make the 16 bytes that aes-128 requires as a key.
 */
const sessionKey = "0123456789abcdef";
const encrypted = (text: string, key: string) => {
  const cipher = createCipheriv("aes-128-ecb", key, null);
  // Node holds back bytes that don't fill a base64 group until `final`, so the two texts join into
  // one valid string.
  return cipher.update(text, "utf8", "base64") + cipher.final("base64");
};
const decrypted = (base64: string, key: string) => {
  const decipher = createDecipheriv("aes-128-ecb", key, null);
  return decipher.update(base64, "base64", "utf8") + decipher.final("utf8");
};

describe("request security", () => {
  it("agrees on one key, proves it with each request and reads the encrypted answer", async () => {
    const { publicKey, privateKey } = generateKeyPairSync("rsa", {
      modulusLength: 2048,
      publicKeyEncoding: { type: "spki", format: "pem" },
      privateKeyEncoding: { type: "pkcs1", format: "pem" },
    });
    const rsa = forge.pki.privateKeyFromPem(privateKey);
    const unwrapped = (base64: string) => rsa.decrypt(forge.util.decode64(base64));
    let time = 100;
    const gateway: Answer = (request, response, body) => {
      const fields = JSON.parse(body);
      // A table of functions, so that only the handler of the requested `apiKey` runs; the others
      // would trip over fields that this request lacks.
      const answer = {
        "tq-gateway-getTimeStamp": () => ({ val: ++time, isProd: true }),
        "tq-gateway-security-getAuthKey": () => {
          expect(Number(unwrapped(fields.authcode))).toBeGreaterThan(100);
          // The session key travels under a one-time key of the client's choice, `token`, which
          // itself arrives wrapped with RSA.
          return { key: encrypted(sessionKey, unwrapped(fields.token)), keyVer: "7" };
        },
        "tq-secret": () => {
          expect(fields._sec_keyVer).toBe("7");
          const proof = decrypted(fields._sec_token, sessionKey);
          return { val: encrypted(JSON.stringify({ 款号: fields.id, proof }), sessionKey) };
        },
      }[fields.apiKey as string];
      json({ code: 0, data: answer?.() })(request, response, body);
    };
    const server = await serve(gateway);
    const client = createClient();
    client.setRequestConfig({
      baseURL: server.url,
      httpHeader: { "Content-Type": "application/json" },
      encryptionApiKeyList: ["tq-secret"],
    });
    const ask = (id: number) => client.post("api.do", { apiKey: "tq-secret", id });

    // No gateway key is set yet, so the call fails after a single request. The counter fits that
    // being the time-stamp call: it took 101, which leaves 102 and 103 to the calls below.
    await expect(ask(0)).rejects.toMatchObject({ type: "6" });
    expect(server.seen).toHaveLength(1);

    // The gateway reports `isProd: true`, so the production entry has to hold the key that `rsa`
    // can undo.
    settings.gatewayPublicKeys = { production: publicKey, test: "" };
    // Both calls start before a session key exists and must share one key exchange, which the
    // count of `getAuthKey` calls confirms. Either may get its time stamp first, so each proof may
    // be 102 or 103.
    const answers = await Promise.all([ask(1), ask(2)]);
    expect(answers.map((answer) => answer.data)).toEqual([
      { 款号: 1, proof: expect.stringMatching(/^10[23]$/) },
      { 款号: 2, proof: expect.stringMatching(/^10[23]$/) },
    ]);
    const keyCalls = server.seen.filter((call) => call.body.includes("getAuthKey"));
    expect(keyCalls).toHaveLength(1);
  });
});

describe("a fixed-origin request", () => {
  const allow = () => true;
  const fixed: RequestOptions = { fixedRequest: true, fixedBeforeDispatch: allow };

  it("keeps the settings it began with, and the serial number that its caller gives", async () => {
    const server = await serve(json({ code: 0 }));
    const client = createClient();
    client.setCommonParams({ common: 1 });
    const options = {
      ...fixed,
      httpHeader: { "X-Phone-Sn": "S1" },
      // Changes the settings while the request is waiting for permission. The address still
      // carries `common=1`, so they must have been copied before the question.
      fixedBeforeDispatch: () => {
        client.setCommonParams({ common: "changed meanwhile" });
        return true;
      },
    };
    expect(await client.get(`${server.url}/a?b=2`, { own: 3 }, options)).toEqual({ code: 0 });
    expect(server.seen).toMatchObject([
      { method: "GET", url: "/a?b=2&common=1&own=3", headers: { "x-phone-sn": "S1" } },
    ]);
  });

  let deep: object = {};
  // Wraps 64 times, which gives 65 nested objects. `snapshot` reaches the innermost with a path of
  // 64 and throws.
  for (let level = 1; level < 65; level += 1) deep = { deep };
  it.each<[string, string, object, RequestOptions, object?]>([
    ["a fragment", "/a#b", {}, {}],
    ["a query without a path", "?a=1", {}, {}],
    ["no question before it goes", "/a", {}, { fixedBeforeDispatch: undefined as never }],
    ["other servers", "/a", {}, { serverUrlList: ["https://other.example"] }],
    ["encryption", "/a", {}, { needEncryption: true }],
    ["the user's cookie", "/a", {}, { httpHeader: { Cookie: "a" } }],
    ["a session id for all requests", "/a", {}, {}, { deep: [{ session_id: "s" }] }],
    ["an instance of a class", "/a", { set: new Set() }, {}],
    ["endless nesting", "/a", deep, {}],
    ["half a retry", "/a", {}, { repeatTimes: 0.5 }],
  ])("refuses %s", async (_name, path, params, options, commonParams) => {
    const server = await serve(json({}));
    const client = createClient();
    client.setRequestConfig({ commonParams: { ...commonParams } });
    // The row's options come last, so even an `undefined` replaces the valid question in `fixed`.
    const call = client.post(server.url + path, params, { ...fixed, ...options });
    const message = "invalid fixed request configuration";
    await expect(call).rejects.toMatchObject({ type: "6", message });
    expect(server.seen).toEqual([]);
  });

  it("asks before each attempt and keeps to its address", async () => {
    const server = await serve(silence);
    // An ordinary request that times out changes its server before the second retry. With
    // `repeatTimes: 2` the call gets that far, yet must stay at its address.
    const client = createClient(async () => "http://other.example");
    const asked: number[] = [];
    const options = { ...fixed, repeatTimes: 2, timeout: 150 };
    // `push` returns the new length, so this notes how many requests had arrived and also answers
    // true.
    const fixedBeforeDispatch = () => asked.push(server.seen.length) > 0;
    const call = client.post(`${server.url}/a`, {}, { ...options, fixedBeforeDispatch });
    await expect(call).rejects.toMatchObject({ type: "1", requestUrl: `${server.url}/a` });
    expect(asked).toEqual([0, 1, 2]);
    expect(server.seen).toHaveLength(3);
  });

  it("ends as cancelled when it isn't allowed to go, or when somebody cancels", async () => {
    const server = await serve(silence);
    const client = createClient();
    const post = (options: RequestOptions) =>
      expect(client.post(`${server.url}/a`, {}, { ...fixed, ...options })).rejects.toMatchObject({
        type: "5",
        message: "cancel request",
      });
    // Only the boolean true lets a request go; the text "true" doesn't.
    await post({ fixedBeforeDispatch: () => "true" });
    expect(server.seen).toHaveLength(0);
    const waiting = post({ cancelKey: "k", fixedBeforeDispatch: () => new Promise(() => {}) });
    const sent = post({});
    // `waiting` never gets its answer, so the one arrival is `sent`. Cancelling then meets one
    // call before dispatch and one in flight.
    await expect.poll(() => server.seen.length).toBe(1);
    client.cancelAllRequest();
    await Promise.all([waiting, sent]);
  });
});
