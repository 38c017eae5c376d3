/*
 * Runs clients made by `createPelmarRequests` against scripted network answers, once as the build
 * for an assigned phone and once as the build with its own login. Flags and store are passed in,
 * so a test can pick an edition and change the login in the middle of a call. The answers are used
 * up in order, which makes the order of the calls in each test part of what it checks.
 */
import { afterEach, describe, expect, it, vi } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { createPelmarRequests } from "./partner";

afterEach(() => {
  // The last test switches to a fake clock; restoring it here also covers a run in which that test
  // fails halfway.
  vi.useRealTimers();
});

describe("the partner test build", () => {
  const phone = () => ({ user: { sessionId: "s 1" }, phoneSn: "SN" });

  it("sends the phone's session, and never retries", async () => {
    // One answer for each of the three calls below: usable data, a success without data, and a
    // broken connection. A retry after the break would make `sent` longer than three.
    const sent = answerCalls({ code: 0, data: { valid: true } }, { code: 0 }, new Error("cut"));
    const { requestPelmar } = createPelmarRequests({ isTestBuild: true, store: phone() });
    expect(await requestPelmar("context")).toEqual({ valid: true });
    expect(sent[0]?.path).toMatch(/\/pelmar\/v1\/context\?sessionId=s%201&phoneSn=SN$/);
    await expect(requestPelmar("context")).rejects.toThrow("Pelmar服务暂未返回结果");
    await expect(requestPelmar("context")).rejects.toThrow();
    expect(sent).toHaveLength(3);
  });

  it("drops the answer if the login has changed meanwhile", async () => {
    const store = phone();
    // The serial number changes after the request has gone out but before its answer is read, so
    // "SN" was sent and "OTHER" is found afterwards.
    answerCalls(() => {
      store.phoneSn = "OTHER";
      return { code: 0, data: {} };
    });
    const { requestPelmar } = createPelmarRequests({ isTestBuild: true, store });
    await expect(requestPelmar("context")).rejects.toThrow("账号已切换，请重新进入Pelmar");
  });

  it("is closed to every other build", async () => {
    const { requestPelmar, loginPelmarPartner } = createPelmarRequests({ store: phone() });
    await expect(requestPelmar("context")).rejects.toThrow("请先在已分配的测试工作机登录Lunoa");
    await expect(loginPelmarPartner("a", "b")).rejects.toThrow("请使用Pelmar测试包");
  });
});

describe("the partner build", () => {
  // Each client keeps its session in its own closure, so no test inherits a login from another.
  const partner = () => createPelmarRequests({ isPartnerBuild: true });
  const session = { code: 0, data: { session: "p" } };

  it("needs a login of its own", async () => {
    // The first request is refused before it reaches the network and uses up none of these. The
    // first login therefore gets the empty data, the second gets the session.
    const sent = answerCalls(
      { code: 0, data: {} },
      session,
      { code: 1, msg: "无权限" },
      { code: 0 },
    );
    const { requestPelmar, loginPelmarPartner, endPelmarPartnerSession } = partner();
    await expect(requestPelmar("fixtures")).rejects.toThrow("请先登录Lunoa测试账号");
    expect(sent).toEqual([]);
    await expect(loginPelmarPartner("a", "b")).rejects.toThrow("测试服务未返回登录会话");
    await loginPelmarPartner("a", "b");
    await expect(requestPelmar("fixtures")).rejects.toThrow("无权限");
    await expect(requestPelmar("fixtures")).rejects.toThrow("Pelmar自测服务暂未返回结果");
    endPelmarPartnerSession();
    await expect(requestPelmar("fixtures")).rejects.toThrow("请先登录Lunoa测试账号");
  });

  it("drops what arrives after a logout", async () => {
    const { requestPelmar, loginPelmarPartner, endPelmarPartnerSession } = partner();
    // The logout happens while the request is under way: it left with "p", and the session is
    // empty when the answer is compared.
    answerCalls(session, () => {
      endPelmarPartnerSession();
      return { code: 0, data: {} };
    });
    await loginPelmarPartner("a", "b");
    await expect(requestPelmar("fixtures")).rejects.toThrow("请重新进入测试页面");
  });

  it("sends its session in a header and times out after 35 s", async () => {
    const { requestPelmar, loginPelmarPartner } = partner();
    answerCalls(session);
    await loginPelmarPartner("a", "b");
    // Has to come before the request, so that its deadline is set on the fake clock.
    vi.useFakeTimers();
    // Never answers by itself; only the abort signal can end the call.
    const fetch = vi.fn(
      (_url: string, { signal }: RequestInit) =>
        new Promise((_, reject) => {
          signal?.addEventListener("abort", () => reject(signal.reason));
        }),
    );
    vi.stubGlobal("fetch", fetch);
    // The expectation is attached before the clock moves, otherwise the rejection would arrive
    // with nobody handling it.
    const failure = expect(requestPelmar("fixtures")).rejects.toThrow(/abort/);
    await vi.advanceTimersByTimeAsync(35_000);
    await failure;
    expect(fetch.mock.calls[0]?.[1].headers).toMatchObject({ "X-Pelmar-Test-Session": "p" });
  });
});
