/*
 * Exercises the query calls against a local app that is started anew for each test. The first
 * groups inject envelopes to pin down how addresses are built and how refusals, malformed data and
 * a changed identity are reported. The last group injects nothing and checks how the local server
 * treats request ids, moving its clock by hand.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../server/backend";
import { type Caller, queryApi, queryURL } from "./api";
import { presentQueryIdentity } from "./identity";

const PATH = "/api/workphone/quillon-query";
/**
 * An identity that stays current, for the tests that aren't about a change of login.
 */
const current = { isCurrent: () => true };

let server: Backend;
let caller: Caller;
beforeEach(async () => {
  server = await startLocalApp();
  caller = presentQueryIdentity() as Caller;
});

/**
 * Wraps the data in a successful envelope, so that what is tested is the check of the data and not
 * the handling of refusals.
 */
const answerWith = (endpoint: string, data: unknown) =>
  server.fault(`${PATH}/${endpoint}`, { envelope: { code: 0, data } });
/**
 * Since a reference is given, the empty stored body is not what gets sent.
 */
const status = () => queryApi.queryStatus(caller, {}, "ref", current);

describe("the address", () => {
  const who = { sessionId: "a/b", phoneSn: "SN", baseURL: "https://h/w" };

  it("drops one slash and encodes the session", () => {
    const url = `https://h/w${PATH}/ask?sessionId=a%2Fb`;
    expect(queryURL(who, "ask")).toBe(url);
    expect(queryURL({ ...who, baseURL: "https://h/w/" }, "ask")).toBe(url);
    // One trailing slash is removed, not all: `w//` becomes `w/`, and the path adds its own slash,
    // which gives `/w//api`.
    expect(queryURL({ ...who, baseURL: "https://h/w//" }, "ask")).toContain("/w//api");
  });

  // The serial number is one character over its limit of 128. The session fails for its trailing
  // space, not for its length.
  it.each([
    [{ sessionId: "a " }, "IDENTITY_UNAVAILABLE"],
    [{ phoneSn: "x".repeat(129) }, "IDENTITY_UNAVAILABLE"],
    [{ baseURL: "ftp://h" }, "CONFIG_UNAVAILABLE"],
  ])("is refused for %o", (change, code) => {
    // `queryURL` throws at once instead of rejecting, so the call has to be wrapped in a function.
    expect(() => queryURL({ ...who, ...change }, "ask")).toThrow(expect.objectContaining({ code }));
  });
});

describe("an answer", () => {
  // An array is no record, so even code 0 is refused, and without any named reason the general
  // code is used. In the second case the inner code wins over the outer one; in the third the
  // outer one fills in.
  it.each([
    [{ code: 0, data: [] }, "SOURCE_UNAVAILABLE"],
    [{ code: -1, errorCode: "OUTER", data: { errorCode: "SCOPE_MISMATCH" } }, "SCOPE_MISMATCH"],
    [{ code: 1, errorCode: "OUTER", data: {} }, "OUTER"],
  ])("%o is a refusal", async (envelope, code) => {
    server.fault(`${PATH}/status`, { envelope });
    await expect(status()).rejects.toMatchObject({ code });
  });

  const file = { resourceRef: "r", fileName: "表.pdf", mimeType: "a/b", sizeBytes: 1 };
  // `%#` puts the index of the case into the title.
  it.each([
    { state: "done" },
    { state: "running", requestRef: " r" },
    { state: "succeeded", text: 5 },
    { state: "succeeded", data: [] },
    { state: "succeeded", resources: Array(31).fill(file) },
    { state: "succeeded", resources: [{ ...file, sizeBytes: 0 }] },
  ])("that breaks a rule is not used: %#", async (data) => {
    answerWith("status", data);
    await expect(status()).rejects.toMatchObject({ code: "INVALID_RESPONSE" });
  });

  it("has only its state read, until it has succeeded", async () => {
    // `resources: 7` would break the rules in a succeeded answer. Here it is ignored, and the half
    // sentence is left out of the result.
    answerWith("status", { state: "running", text: "半句", resources: 7 });
    expect(await status()).toEqual({ state: "running", resources: [] });
  });

  it("may name unknown capabilities, but no unknown format", async () => {
    // A `staffName` that isn't text is read as empty instead of making the whole context invalid.
    const context = { contextRef: "c", assistantMode: "", scope: { staffName: 1 } };
    answerWith("context", { ...context, capabilities: ["fly", "ask"], exportFormats: [] });
    expect(await queryApi.queryContext(caller, current)).toMatchObject({
      capabilities: ["ask"],
      scope: { staffName: "" },
    });
    answerWith("context", { ...context, capabilities: [], exportFormats: ["csv"] });
    await expect(queryApi.queryContext(caller, current)).rejects.toThrow("返回内容暂不可用");
  });

  it("is dropped if the identity changes meanwhile, and nothing more is sent", async () => {
    // True until the first request arrives. So the first call passes the check before sending and
    // fails the one after the answer, while the second call fails before sending; that leaves one
    // request in total.
    const options = { isCurrent: () => server.requests.length === 0 };
    for (const _ of [1, 2]) {
      await expect(queryApi.queryContext(caller, options)).rejects.toThrow("会话已变化");
    }
    expect(server.requests).toHaveLength(1);
  });
});

describe("the local server", () => {
  async function question() {
    const { contextRef } = await queryApi.queryContext(caller, current);
    return { contextRef, requestId: "a".repeat(32), text: "你好", conversationRef: "default" };
  }

  it("advances a request with its clock, and refuses its id with another body", async () => {
    const start = Date.now();
    const asked = await question();
    const states = [];
    for (const passed of [0, 2000, 4000]) {
      // The same body is sent at 0, 2 and 4 seconds. Repeating a known id reports how far the
      // request has come and starts no second one.
      server.world.now = () => start + passed;
      states.push((await queryApi.queryAsk(caller, asked, current)).state);
    }
    expect(states).toEqual(["accepted", "running", "succeeded"]);
    await expect(
      queryApi.queryAsk(caller, { ...asked, text: "别的" }, current),
    ).rejects.toMatchObject({ code: "REQUEST_CONFLICT" });
  });

  it("never runs a request whose status was checked before it arrived", async () => {
    const asked = await question();
    // A status check without a server reference sends the stored body, which names its operation
    // as well.
    const stored = { ...asked, operation: "ask" };
    expect((await queryApi.queryStatus(caller, stored, undefined, current)).state).toBe("failed");
    // The status check has settled the id as failed, so the question that arrives afterwards can't
    // start it.
    expect((await queryApi.queryAsk(caller, asked, current)).state).toBe("failed");
  });
});
