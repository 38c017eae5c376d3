/*
 * Checks what the contract accepts, which fields it keeps and, above all, which violation it names
 * first. The fixtures at the top are small valid answers, and a case spreads one of them and
 * breaks it. Most broken values go through a response parser and are compared by the full path in
 * the error. The last test goes one step further and passes the parsed page to the check of its
 * scope.
 */
import { describe, expect, it } from "vitest";
import {
  assertFeedPageScope,
  assertMomentsId,
  type MomentsParser,
  parseCapabilitiesResponse,
  parseDetailResponse,
  parseFeedPageResponse,
  parseMomentsEnvelope,
  parseUnreadCountResponse,
  parseUploadTicketResponse,
} from "./contract";

const at = "2026-03-05T08:00:00Z";
const url = "https://files.invalid/a";
const metrics = { deliveredCount: 1, openedCount: 0, shareActorCount: 0, shareInvokedCount: 0 };
/**
 * Valid as it stands: a TEXT row must have a mediaCount of 0. Changing only the type to VIDEO
 * therefore breaks it.
 */
const row = {
  materialType: "TEXT",
  materialId: "1",
  creatorName: "林",
  contentPreview: "",
  mediaCount: 0,
  createdAt: at,
};
/**
 * unread is false on purpose: a field counts as present whenever it isn't null or undefined, so
 * this row still has its full delivery.
 */
const delivered = { ...row, deliveryId: "2", deliveredAt: at, unread: false };
const feed = (...items: object[]) => ({ items, serverTime: at });
const ticket = { expiresAt: at, ticket: "t" };
const doc = { method: "POST", uploadUrl: url, headers: [], formFields: [] };
const put = { method: "PUT", putUrl: url, headers: [] };
/**
 * Shared by pictures and videos. The picture limit thus carries a maxDurationMs that its check
 * doesn't know, and an unknown field is no violation.
 */
const limits = { allowedMimeTypes: [], maxFileSizeBytes: 1, maxDurationMs: 1 };
const capabilities = {
  textLimit: { maxChars: 1 },
  imageLimit: { ...limits, minCount: 0, maxCount: 1 },
  videoLimit: limits,
  upload: { image: true, video: false },
};
const detail = { material: { ...row, content: "" }, media: [], accessRole: "CREATOR" };

/**
 * An error object makes toThrow compare the whole message; a string would also match a longer path
 * that contains it.
 */
const violation = (path: string) => new Error(`moments_contract_invalid:${path}`);

describe("the envelope", () => {
  const parse = (body: unknown) => parseMomentsEnvelope(body, parseUnreadCountResponse);

  // Several bodies have more than one fault, which pins the order. { code: 0.5 } also lacks msg,
  // yet code is named.
  it.each([
    [[], "envelope"],
    [{ code: "0", msg: "" }, "envelope.code"],
    [{ code: 0.5 }, "envelope.code"],
    [{ code: 0 }, "envelope.msg"],
    [{ code: 1, msg: "", errorCode: " " }, "envelope.errorCode"],
    [{ code: 0, msg: "", data: null }, "envelope.data"],
  ])("%j fails at %s", (body, path) => {
    expect(() => parse(body)).toThrow(violation(path));
  });

  // With a code other than 0 the data isn't even looked at: the 5 would fail as an unread count.
  // toStrictEqual also notices a key that is left with the value undefined.
  it("has no data with a positive code, and takes null for absent", () => {
    expect(parse({ code: 1, msg: "", errorCode: null, data: 5 })).toStrictEqual({
      code: 1,
      msg: "",
    });
  });
});

// The path in the first column is what follows "data". In the first case textLimit lacks maxChars
// too, but a missing section is reported before the contents of any section. An empty path means
// that the fields are valid one by one and only their combination is wrong, as with a minCount of
// 2 over a maxCount of 1.
it.each<[string, MomentsParser<unknown>, unknown]>([
  [".upload", parseCapabilitiesResponse, { ...capabilities, textLimit: {}, upload: null }],
  [
    ".textLimit.maxChars",
    parseCapabilitiesResponse,
    { ...capabilities, textLimit: { maxChars: 0 } },
  ],
  [
    "",
    parseCapabilitiesResponse,
    { ...capabilities, imageLimit: { ...limits, minCount: 2, maxCount: 1 } },
  ],
  [".ticket", parseUploadTicketResponse, { expiresAt: at }],
  [".uploadInstruction", parseUploadTicketResponse, { ...ticket, doc: null }],
  [".uploadInstruction", parseUploadTicketResponse, { ...ticket, doc: {}, vod: {} }],
  [".doc.method", parseUploadTicketResponse, { ...ticket, doc: { ...doc, method: "post" } }],
  [
    ".doc.uploadUrl",
    parseUploadTicketResponse,
    { ...ticket, doc: { ...doc, uploadUrl: "HTTPS://a" } },
  ],
  [
    ".vod.cover.method",
    parseUploadTicketResponse,
    { ...ticket, vod: { method: "PUT", cover: {} } },
  ],
  [
    ".vod.cover.headers[0].name",
    parseUploadTicketResponse,
    { ...ticket, vod: { ...put, cover: { ...put, headers: [{ name: "" }] } } },
  ],
  [".items[1].materialType", parseFeedPageResponse, feed(row, {})],
  [".items[0].mediaCount", parseFeedPageResponse, feed({ ...row, mediaCount: 1 })],
  [".items[0].mediaCount", parseFeedPageResponse, feed({ ...row, materialType: "VIDEO" })],
  [".allowedActions.creatorUse", parseDetailResponse, { ...detail, allowedActions: ["USE"] }],
])("a violation at data%s is the first that is found", (path, parse, value) => {
  expect(() => parse(value, "data")).toThrow(violation(`data${path}`));
});

it("accepts only valid times with a time zone", () => {
  const parse = (serverTime: string) => () =>
    parseUnreadCountResponse({ count: 0, serverTime }, "d");
  expect(parse("2026-03-05T08:00:00.123456+08:00")).not.toThrow();
  // One fault each: no zone, a small z, an offset without a colon, a space for the T. The last has
  // the right form and fails only because there is no hour 25.
  for (const end of ["T08:00:00", "T08:00:00z", "T08:00:00+0800", " 08:00:00Z", "T25:00:00Z"]) {
    expect(parse(`2026-03-05${end}`), end).toThrow(violation("d.serverTime"));
  }
});

// The last one is 2 to the power of 63, one more than the largest signed 64-bit number. The number
// 1 is refused because ids are strings.
it.each(["0", "01", " 1", 1, "9223372036854775808"])("%j isn't an id", (id) => {
  expect(() => assertMomentsId(id)).toThrow(violation("id"));
});

it("keeps only the known fields of a row", () => {
  // The row keeps its mediaCount of 0, which is allowed for IMAGES.
  const pictures = { ...row, materialType: "IMAGES" };
  const page = parseFeedPageResponse(feed({ ...pictures, coverUrl: null, more: 1 }), "d");
  expect(page.items).toStrictEqual([pictures]);
});

// Both rows of a case pass the parser, where these fields are optional; only the scope makes the
// second one wrong. The good row comes first, so the path must say items[1]. The null for unread
// reads as absent.
it.each([
  ["RECEIVED", delivered, { ...delivered, unread: null }, "receivedShape"],
  ["RECEIVED", delivered, { ...delivered, metrics }, "receivedShape"],
  ["CREATED", { ...row, metrics }, row, "createdShape"],
  ["CREATED", { ...row, metrics }, { ...row, metrics, unread: false }, "createdShape"],
] as const)("a %s page refuses a row of another shape", (scope, good, odd, shape) => {
  expect(() => assertFeedPageScope(parseFeedPageResponse(feed(good, odd), "d"), scope)).toThrow(
    violation(`envelope.data.items[1].${shape}`),
  );
});
