/*
 * Checks three things: which portrait answers are accepted, which answers or errors count as a
 * lost right to read, and what a fetch sends. The valid `read` is varied one case at a time, to
 * show that the status, the visibility and the portrait have to agree.
 */
import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { getContactPortrait, isPortraitReadRevoked, parsePortraitRead } from "./portrait";

const portrait = {
  status: 1,
  portraitText: "常买牛仔外套",
  tags: ["牛仔"],
  generationState: "SUCCEEDED",
  resultOrigin: null,
};
/**
 * The contact id has more digits than a number can hold exactly, so it has to stay text
 * throughout. A phone number of one space is accepted, as only the empty text is refused.
 */
const read = {
  wxContactId: "123456789012345678901234",
  unitId: "1",
  staffId: "2",
  ownerWxUserId: "3",
  phoneSn: " ",
  scopeVersion: "v",
  visible: true,
  portraitStatus: "present",
  reasonCode: null,
  portrait,
};
/**
 * The number 2 matches the text "2", and the null unit isn't compared at all.
 */
const asked = { wxContactId: read.wxContactId, staffId: 2, unitId: null };
const none = { portrait: null, portraitStatus: "missing" };

// A hidden portrait may be either "missing" or "not_applicable". The last case carries an
// unfinished portrait, which counts as "missing" and needs no text.
it.each([
  {},
  none,
  { ...none, visible: false },
  { ...none, visible: false, portraitStatus: "not_applicable" },
  { portrait: { ...portrait, status: 4, portraitText: "" }, portraitStatus: "missing" },
])("gives the data as it was sent, with %j", (change) => {
  const data = { ...read, ...change };
  // `toBe` demands the very same object, not an equal copy.
  expect(parsePortraitRead(data, asked)).toBe(data);
});

it.each([
  { portrait: undefined },
  { portrait: null },
  { portraitStatus: "missing" },
  { visible: false },
  { ...none, portraitStatus: "not_applicable" },
  { portrait: { ...portrait, portraitText: " " } },
  { portrait: { ...portrait, generationState: "DONE" } },
  { unitId: "01" },
  { phoneSn: "" },
])("refuses %j", (change) => {
  expect(() => parsePortraitRead({ ...read, ...change }, asked)).toThrow(
    "portrait_contract_invalid",
  );
});

it("refuses an answer about another employee or phone", () => {
  expect(() => parsePortraitRead(read, { staffId: "3" })).toThrow("portrait_identity_mismatch");
  expect(() => parsePortraitRead(read, { phoneSn: "SN" })).toThrow("portrait_identity_mismatch");
  // "02" isn't a valid id, so this fails before any comparison, with a different error.
  expect(() => parsePortraitRead(read, { staffId: "02" })).toThrow("portrait_identity_invalid");
});

// `code` outranks the response's status, so a 500 with a 403 inside doesn't revoke.
it.each([
  [{ code: 403 }, true],
  [{ response: { status: 401 } }, true],
  [{ code: 1, msg: "CONSOLE_PHONE_OWNER_SNAPSHOT_INVALID" }, true],
  [new Error("x CONSOLE_PHONE_BINDING_INVALID"), true],
  [{ code: 500, response: { status: 403 }, msg: "" }, false],
  [new Error("CONSOLE_PHONE_INVALID"), false],
  [null, false],
])("%j revokes the right to read: %s", (value, revoked) => {
  expect(isPortraitReadRevoked(value)).toBe(revoked);
});

it("requires a contact, a phone and a session", async () => {
  const data = { ...read, wxContactId: "12", ...none };
  // Three replies for six calls: the first three calls are refused before sending and use none up.
  const sent = answerCalls({ code: 0, data }, { code: 403 }, { code: 7 });
  await expect(getContactPortrait("012", "", "")).rejects.toThrow("portrait_identity_invalid");
  await expect(getContactPortrait(0, "s", "SN")).rejects.toThrow("portrait_identity_invalid");
  await expect(getContactPortrait(12, "s", "")).rejects.toThrow("PORTRAIT_SCOPE_INVALID");
  expect(sent).toEqual([]);
  expect((await getContactPortrait(12, "s", "S N")).data).toEqual(data);
  // The session id travels in the query beside the phone, and the body holds just the contact.
  const path = "/api/workphone/wx-friend/portrait?phoneSn=S%20N&sessionId=s";
  expect(sent).toEqual([{ path, body: { wxContactId: "12" } }]);
  await expect(getContactPortrait(12, "s", "SN")).rejects.toThrow("PORTRAIT_SCOPE_INVALID");
  await expect(getContactPortrait(12, "s", "SN")).rejects.toThrow("画像状态暂不可用");
});
