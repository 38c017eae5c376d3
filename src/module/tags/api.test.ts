/*
 * Checks how CRM tags are read and saved: first the parser alone, then getCrmTags and saveCrmTags
 * against prepared answers, and last against the local server with its own world. answerCalls
 * takes the answers for a test and returns the list of calls sent, so a test can prove what went
 * out or that nothing did. The fixtures fit together: submission expects the very versions and
 * scope that snapshot carries, so a case needs to change only what it tests.
 */
import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { startLocalApp } from "@/testing/localApp";
import { addContact } from "../../../server/world/contacts";
import { crmTagsOf, tagsOfContact } from "../../../server/world/crmTags";
import { deviceOf, PHONES, sessionOf } from "../../../server/world/sessions";
import { getCrmTags, saveCrmTags } from "./api";
import { parseCrmTagSnapshot } from "./snapshot";

/**
 * A scope needs 64 lower-case hex digits: "a" fits, while "A", or one digit fewer, is refused
 * below.
 */
const scope = (digit: string) => `crm-tag-scope-v1:${digit.repeat(64)}`;
/**
 * The spaces around the name must survive parsing: names are checked, not trimmed.
 */
const vip = { id: "1", name: " VIP ", version: 0 };
const snapshot = {
  supported: true,
  canEdit: true,
  crmTags: [vip],
  catalog: [vip],
  version: 3,
  catalogVersion: 2,
  tagScopeRef: scope("a"),
};
const unsupported = { supported: false, canEdit: false, tagScopeRef: null };
const submission = {
  wxContactId: 42,
  tagIds: ["1"],
  expectedVersion: 3,
  expectedCatalogVersion: 2,
  expectedTagScopeRef: scope("a"),
  requestId: "r-1",
};
const INVALID = { code: -1411, message: "标签数据暂不可用，请刷新重试" };
const NO_PHONE = { code: -1411, message: "工作机信息尚未就绪，请重新进入后重试" };
const FALLBACK = "标签暂时无法保存或读取，请重试";

it("takes the known fields of a snapshot, and nothing of an unsupported one", () => {
  const withMore = { ...snapshot, more: 1, crmTags: [{ ...vip, more: 1 }] };
  expect(parseCrmTagSnapshot(withMore)).toEqual(snapshot);
  expect(parseCrmTagSnapshot({ ...snapshot, ...unsupported })).toEqual({
    ...unsupported,
    crmTags: [],
    catalog: [],
    version: 0,
    catalogVersion: 0,
  });
});

// The first two rows miss one mark of an unsupported answer, so they face the full check, which
// demands supported: true. The empty catalog fails because crmTags still names tag 1, and 2 ** 53
// is one above the largest safe integer.
it.each([
  { ...unsupported, tagScopeRef: undefined },
  { ...unsupported, canEdit: true },
  { canEdit: 1 },
  { tagScopeRef: scope("A") },
  { tagScopeRef: scope("a").slice(0, -1) },
  { catalog: [] },
  { catalog: [vip, vip] },
  { crmTags: [{ ...vip, name: " " }] },
  { version: -1 },
  { version: 2 ** 53 },
  { catalogVersion: "3" },
])("refuses a snapshot with %j", (change) => {
  expect(() => parseCrmTagSnapshot({ ...snapshot, ...change })).toThrow(INVALID.message);
});

// A serial with a space at its edge is refused, not trimmed, and 129 characters are one over the
// limit.
it.each([
  ["0123", "s", "SN", INVALID],
  [-5, "s", "SN", INVALID],
  [2 ** 53, "s", "SN", INVALID],
  [42, "s", " SN", NO_PHONE],
  [42, "s", "NULL", NO_PHONE],
  [42, "s", "S\u0001N", NO_PHONE],
  [42, "s", "S".repeat(129), NO_PHONE],
  [42, "", "SN", { code: -14, message: "请重新登录" }],
])("sends nothing for contact %j, session %j and serial %j", async (id, session, serial, error) => {
  const sent = answerCalls({ code: 0, data: snapshot });
  await expect(getCrmTags(id, session, serial)).rejects.toMatchObject(error);
  expect(sent).toEqual([]);
});

it.each([
  [{ code: -1401, msg: "没有权限" }, -1401, "没有权限"],
  [{ code: 5 }, 5, FALLBACK],
  ["<html>", -1, FALLBACK],
])("turns the answer %j into a tag error", async (answer, code, message) => {
  answerCalls(answer);
  await expect(getCrmTags(42, "s", "SN")).rejects.toMatchObject({ code, message });
});

it("shares a read that is under way, within one session", async () => {
  const sent = answerCalls({ code: 0, data: snapshot });
  const read = (id: string | number, session = "s") => getCrmTags(id, session, "S/N");
  // 42 and "42" become the same key and share one request, while the other session needs its own.
  // The read after these finds nothing under way and is sent again: three requests in all.
  await Promise.all([read(42), read("42"), read(42, "other")]);
  await read(42);
  const path = "/api/workphone/crm-tags/contact/get?phoneSn=S%2FN&sessionId=";
  expect(sent).toEqual(
    ["s", "other", "s"].map((session) => ({ path: path + session, body: { wxContactId: "42" } })),
  );
});

it.each([{ code: 0, data: snapshot }, { code: 5 }])(
  "a read after a save answered with code $code doesn't share one from before it",
  async (saveAnswer) => {
    let release = (_answer: object) => {};
    const held = new Promise((resolve) => {
      release = resolve;
    });
    const sent = answerCalls(() => held, saveAnswer, {
      code: 0,
      data: { ...snapshot, version: 4 },
    });
    const before = getCrmTags(42, "s", "SN");
    // The answers go out in the order of the calls, so the save must wait until the first read has
    // taken the held one.
    await expect.poll(() => sent.length).toBe(1);
    await saveCrmTags(submission, "s", "SN").catch(() => {});
    const after = getCrmTags(42, "s", "SN");
    // The old read is answered only now: it brings version 3 to its own caller, while the later
    // read gets the third answer, with version 4.
    release({ code: 0, data: snapshot });
    expect([(await before).version, (await after).version]).toEqual([3, 4]);
  },
);

it("refuses a save's answer from another scope, but accepts one that says tags aren't supported", async () => {
  const other = { ...snapshot, tagScopeRef: scope("b") };
  // The second answer has a null scope, which isn't compared with the expected one.
  const sent = answerCalls({ code: 0, data: other }, { code: 0, data: unsupported });
  await expect(saveCrmTags(submission, "s", "SN")).rejects.toMatchObject({ code: -1410 });
  expect(await saveCrmTags(submission, "s", "SN")).toMatchObject(unsupported);
  // Comparing strings also pins the order of the keys, and shows that the session id isn't in the
  // body.
  expect(JSON.stringify(sent[0]?.body)).toBe(JSON.stringify({ ...submission, wxContactId: "42" }));
});

it("the local server accepts a save only for the versions and the scope that it holds", async () => {
  const { world } = await startLocalApp();
  const { staffId } = deviceOf(world, PHONES.first);
  const friend = addContact(world, { staffId, nickname: "好友" });
  const { catalogVersion, scopeRef } = crmTagsOf(world);
  const fitting = {
    ...submission,
    wxContactId: friend.wxContactId,
    expectedVersion: 0,
    expectedCatalogVersion: catalogVersion,
    expectedTagScopeRef: scopeRef,
  };
  const save = (change: object) =>
    saveCrmTags({ ...fitting, ...change }, sessionOf(world, PHONES.first)?.id, PHONES.first);
  for (const outdated of [
    { requestId: "r-2", expectedVersion: 1 },
    { requestId: "r-3", expectedCatalogVersion: catalogVersion + 1 },
    { requestId: "r-4", expectedTagScopeRef: scope("b") },
  ]) {
    await expect(save(outdated)).rejects.toMatchObject({ code: -1410 });
    expect(tagsOfContact(world, friend).tagIds).toEqual([]);
  }
  // Both saves carry r-1, so the second is a resend: the version goes from 0 to 1 and stays there.
  expect([(await save({})).version, (await save({})).version]).toEqual([1, 1]);
});
