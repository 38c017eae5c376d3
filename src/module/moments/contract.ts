/*
 * Checks the answers of the Moments endpoints before the rest of the module uses them. Small
 * checks are combined into one for each answer, and `parser` turns each of those into a function
 * that returns the typed value or throws with the path of the violation. The exported types are
 * derived from the same checks, so the two can't drift apart. For a whole body,
 * parseMomentsEnvelope reads the head first and hands the data to the parser it is given. A feed
 * page then needs assertFeedPageScope as well, since the parser alone doesn't know which scope was
 * asked for.
 */
import { isoTime } from "@/core/date/parse";
import { refused, refusedByCode } from "@/core/log/failure";
import {
  type Check,
  type Checked,
  count,
  filledText,
  flag,
  isRecord,
  list,
  maybe,
  oneOf,
  optional,
  parse,
  positiveCount,
  record,
  rule,
  text,
  where,
} from "@/core/reading/answer";
import { isId64 } from "@/core/reading/ids";
import {
  ACCESS_ROLES,
  ALLOWED_ACTIONS,
  FEED_SCOPES,
  MATERIAL_TYPES,
  MEDIA_KINDS,
  type MomentsFeedScope,
} from "@/core/share/momentsEnums";

// What the Moments endpoints answer. Fields are checked in the order in which they stand here, and
// the first violation fails with its path:
// "moments_contract_invalid:envelope.data.items[2].createdAt".

const contractError = (path: string) => new Error(`moments_contract_invalid:${path}`);

/**
 * `path` is where the value stands in the whole answer; the paths of violations inside the value
 * are appended to it.
 */
export type MomentsParser<T> = (value: unknown, path: string) => T;

/**
 * Binds a check to the Moments error but leaves the path open, because the same kind of check
 * serves for data in an envelope and for a lone id.
 */
const parser =
  <T>(check: Check<T>): MomentsParser<T> =>
  (value, path) =>
    parse(check, value, contractError, path);

/** Runs `first` before `then`, so that its violations are reported first. */
const after =
  <T>(first: Check<unknown>, then: Check<T>): Check<T> =>
  (value) => {
    // The result is dropped, so `then` has to name every field that the caller should get, even
    // those that `first` has checked.
    first(value);
    return then(value);
  };

/**
 * Fixes the form only. An hour of 25 matches, which is why `time` also asks isoTime whether such a
 * moment exists. The zone is required: without it the same text would mean different moments on
 * different phones.
 */
const TIME = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?(Z|[+-]([01]\d|2[0-3]):[0-5]\d)$/;

const object = rule(isRecord);
const id = rule(isId64);
/** A ticket, a media file or a work phone, by a name that only the server understands. */
const reference = filledText;
const time = where(text, (value) => TIME.test(value) && !Number.isNaN(isoTime(value)));
const httpsUrl = where(text, (value) => value.startsWith("https://"));
const materialType = oneOf(MATERIAL_TYPES);
const mediaKind = oneOf(MEDIA_KINDS);
/**
 * A value may be empty, a name may not.
 */
const nameValues = list(record({ name: filledText, value: text }));

const metadata = record({
  mimeType: filledText,
  fileSize: count,
  width: optional(positiveCount),
  height: optional(positiveCount),
  durationMs: optional(positiveCount),
});

const metrics = record({
  deliveredCount: count,
  openedCount: count,
  shareActorCount: count,
  shareInvokedCount: count,
});

/**
 * The first record asks only whether the four sections are there, so a missing `upload` is
 * reported before a bad maxChars. The last condition has no path of its own and fails at the
 * capabilities as a whole. A minCount equal to maxCount is fine.
 */
const capabilities = where(
  after(
    record({ textLimit: object, imageLimit: object, videoLimit: object, upload: object }),
    record({
      textLimit: record({ maxChars: positiveCount }),
      imageLimit: record({
        minCount: count,
        maxCount: positiveCount,
        allowedMimeTypes: list(filledText),
        maxFileSizeBytes: positiveCount,
      }),
      videoLimit: record({
        allowedMimeTypes: list(filledText),
        maxFileSizeBytes: positiveCount,
        maxDurationMs: positiveCount,
      }),
      upload: record({ image: flag, video: flag }),
    }),
  ),
  ({ imageLimit }) => imageLimit.minCount <= imageLimit.maxCount,
);

/** A picture goes to the document store, as a form. */
const docInstruction = record({
  method: oneOf(["POST"]),
  uploadUrl: httpsUrl,
  headers: nameValues,
  formFields: nameValues,
});

/**
 * Kept apart from putTarget so that the methods of the video and its cover are both checked before
 * any address. { method: "PUT", cover: {} } fails at cover.method, not at the missing putUrl.
 */
const byPut = { method: oneOf(["PUT"]) };
const putTarget = { ...byPut, putUrl: httpsUrl, headers: nameValues };

/** A video and its cover go to the video store, each as it is. */
const vodInstruction = after(
  record({ ...byPut, cover: record(byPut) }),
  record({ ...putTarget, cover: record(putTarget) }),
);

const ticketHead = { expiresAt: time, ticket: reference };
/**
 * Tests for null and undefined, not for truth: an `unread` of false is present. It also serves as
 * a check, whose result is then the boolean itself.
 */
const isPresent = (value: unknown) => value !== undefined && value !== null;

/**
 * Exactly one instruction must be there. In the first record doc and vod become booleans, so
 * neither gives false and false, both give true and true, and either pair fails at
 * ".uploadInstruction" before an instruction is looked into. Only the second record yields the
 * instruction.
 */
const uploadTicket = after(
  where(
    record({ ...ticketHead, doc: isPresent, vod: isPresent }),
    ({ doc, vod }) => doc !== vod,
    ".uploadInstruction",
  ),
  record({ ...ticketHead, doc: optional(docInstruction), vod: optional(vodInstruction) }),
);

/**
 * phoneTail and shopName may be empty texts; the reference and the staff name may not.
 */
const audienceItem = record({
  targetRef: reference,
  targetRefExpiresAt: time,
  staffName: filledText,
  phoneTail: text,
  isCurrentPhone: flag,
  alreadyDelivered: flag,
  shopName: optional(text),
});

const audiencePage = record({
  eligibleCount: count,
  audienceVersion: filledText,
  items: list(audienceItem),
  nextCursor: optional(text),
});

/**
 * The count must suit the type: 0 for TEXT, any count for IMAGES, and 1 otherwise. The delivery
 * fields and the metrics are optional here because rows of both scopes share this check;
 * assertFeedPageScope decides which of them must be there.
 */
const feedItem = where(
  record({
    materialType,
    materialId: id,
    creatorName: filledText,
    contentPreview: text,
    mediaCount: count,
    createdAt: time,
    deliveryId: optional(id),
    coverUrl: optional(httpsUrl),
    deliveredAt: optional(time),
    unread: optional(flag),
    metrics: optional(metrics),
  }),
  (row) =>
    row.materialType === "IMAGES" || row.mediaCount === (row.materialType === "TEXT" ? 0 : 1),
  ".mediaCount",
);

const feedPage = record({ items: list(feedItem), serverTime: time, nextCursor: optional(text) });

const mediaView = record({
  mediaId: id,
  sequenceNo: count,
  kind: mediaKind,
  url: httpsUrl,
  metadata,
  thumbnailUrl: optional(httpsUrl),
});

/**
 * A creator can't be allowed to USE the material. The path ends in "creatorUse", which is no field
 * but names the broken rule.
 */
const detail = where(
  record({
    material: record({
      materialId: id,
      creatorName: filledText,
      content: text,
      materialType,
      createdAt: time,
    }),
    media: list(mediaView),
    accessRole: oneOf(ACCESS_ROLES),
    allowedActions: list(oneOf(ALLOWED_ACTIONS)),
    metrics: optional(metrics),
  }),
  ({ accessRole, allowedActions }) => accessRole !== "CREATOR" || !allowedActions.includes("USE"),
  ".allowedActions.creatorUse",
);

/**
 * Derived from the checks: a field added to a check appears in its type, and one that is removed
 * breaks the code that reads it.
 */
export type MomentsNameValue = Checked<typeof nameValues>[number];
export type MomentsMetrics = Checked<typeof metrics>;
export type MomentsCapabilitiesResponse = Checked<typeof capabilities>;
export type MomentsDocInstruction = Checked<typeof docInstruction>;
export type MomentsAudienceItem = Checked<typeof audienceItem>;
export type MomentsAudiencePageResponse = Checked<typeof audiencePage>;
export type MomentsFeedItem = Checked<typeof feedItem>;
export type MomentsFeedPageResponse = Checked<typeof feedPage>;
export type MomentsMediaView = Checked<typeof mediaView>;
export type MomentsDetailResponse = Checked<typeof detail>;

export const parseCapabilitiesResponse = parser(capabilities);
export const parseUploadTicketResponse = parser(uploadTicket);
export const parseMediaConfirmResponse = parser(
  record({ mediaRef: reference, kind: mediaKind, metadata, expiresAt: time }),
);
export const parseAudiencePageResponse = parser(audiencePage);
export const parseDispatchResponse = parser(
  record({ materialId: id, deliveredCount: count, replayed: flag }),
);
export const parseRedispatchResponse = parser(
  record({
    materialId: id,
    newDeliveryIds: list(id),
    newCount: count,
    alreadyReceivedCount: count,
  }),
);
export const parseFeedPageResponse = parser(feedPage);
export const parseDetailResponse = parser(detail);
export const parseOpenResponse = parser(
  record({ firstOpenedAt: time, unreadCount: count, replayed: flag }),
);
export const parseShareInvokedResponse = parser(
  record({ accepted: flag, replayed: flag, metrics: optional(metrics) }),
);
export const parseUnreadCountResponse = parser(record({ count, serverTime: time }));
export const parsePushRegisterResponse = parser(
  record({ registered: flag, retryable: flag, expiresAt: optional(time) }),
);
export const parsePushUnregisterResponse = parser(record({ unregistered: flag, retryable: flag }));

/**
 * Any whole number is a code, also a negative one; "0" and 0.5 are refused. An errorCode may be
 * missing or null but not blank.
 */
const parseEnvelopeHead = parser(
  record({
    code: rule((value): value is number => Number.isInteger(value)),
    msg: text,
    errorCode: optional(filledText),
  }),
);

/** Only an answer with the code 0 has `data`. */
export type MomentsEnvelope<Data> = ReturnType<typeof parseEnvelopeHead> & { data?: Data };

/**
 * Throws when the answer breaks the contract. A well-formed refusal by the server doesn't throw
 * here for its code: it comes back without data, so a caller must look at the code or test for
 * data.
 */
export function parseMomentsEnvelope<Data>(
  body: unknown,
  parseData: MomentsParser<Data>,
): MomentsEnvelope<Data> {
  const head = parseEnvelopeHead(body, "envelope");
  if (head.code !== 0) return refusedByCode(head.code, head);
  // The head has dropped `data` as an unknown field, so it is read from the body again. A code of
  // 0 with missing data is left to parseData, which fails at "envelope.data" unless it accepts
  // undefined.
  return { ...head, data: parseData(object(body).data, "envelope.data") };
}

/** A receiver's row has its delivery and no figures; a creator's has figures and no delivery. */
export function assertFeedPageScope(
  page: MomentsFeedPageResponse,
  scope: MomentsFeedScope,
): MomentsFeedPageResponse {
  // One flag states both shapes. For RECEIVED the three delivery fields must be present and the
  // metrics absent; for CREATED it is the other way round. A mixture fits neither.
  const isReceived = scope === "RECEIVED";
  const fits = ({ deliveryId, deliveredAt, unread, metrics }: MomentsFeedItem) =>
    isPresent(metrics) !== isReceived &&
    [deliveryId, deliveredAt, unread].every((field) => isPresent(field) === isReceived);
  // Finds the first misfit, or -1 if all fit, as in an empty page. If the second row of a received
  // page has metrics, the path is "envelope.data.items[1].receivedShape", whatever path the page
  // was parsed under.
  const odd = page.items.findIndex((row) => !fits(row));
  if (odd < 0) return page;
  const path = `envelope.data.items[${odd}].${isReceived ? "received" : "created"}Shape`;
  throw refused(path, contractError(path));
}

export const parseMaterialType = (value: unknown) => parser(materialType)(value, "materialType");
export const parseFeedScope = (value: unknown) => parser(oneOf(FEED_SCOPES))(value, "scope");
export const assertMomentsId = (value: unknown) => parser(id)(value, "id");
/**
 * Unlike the three above, it takes the path from the caller, since a reference can stand for
 * different things.
 */
export const assertOpaqueRef = parser(reference);

/**
 * A detail that came as a route's parameter; nothing when it isn't one. A link can send anything,
 * and a picture or video whose address isn't https would be taken for a file of the phone.
 */
export const asMomentsDetail: Check<MomentsDetailResponse | undefined> = maybe(detail);
