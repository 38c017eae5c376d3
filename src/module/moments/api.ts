import {
  anything,
  type Check,
  count,
  filledText,
  oneOf,
  optional,
  parse,
  positiveCount,
  record,
} from "@/core/reading/answer";
import {
  AUDIENCE_SCOPES,
  type MomentsAudienceScope,
  type MomentsFeedScope,
  type MomentsMaterialType,
  type MomentsMediaKind,
  type MomentsShareResult,
  type MomentsShareRoute,
  SHARE_RESULTS,
  SHARE_ROUTES,
} from "@/core/share/momentsEnums";
import { readFrom, type Send, writeOnce, writeWithKey } from "@/session/api/request";
import {
  assertFeedPageScope,
  assertMomentsId,
  assertOpaqueRef,
  type MomentsParser,
  parseAudiencePageResponse,
  parseCapabilitiesResponse,
  parseDetailResponse,
  parseDispatchResponse,
  parseFeedPageResponse,
  parseFeedScope,
  parseMaterialType,
  parseMediaConfirmResponse,
  parseMomentsEnvelope,
  parseOpenResponse,
  parsePushRegisterResponse,
  parsePushUnregisterResponse,
  parseRedispatchResponse,
  parseShareInvokedResponse,
  parseUnreadCountResponse,
  parseUploadTicketResponse,
} from "./contract";

const BASE = "/api/workphone/moments";

export const MOMENTS_ENDPOINTS = {
  capabilities: `${BASE}/capabilities`,
  uploadTicket: `${BASE}/media/upload-ticket`,
  mediaConfirm: `${BASE}/media/confirm`,
  audienceOptions: `${BASE}/audience/options`,
  dispatch: `${BASE}/material/dispatch`,
  redispatch: `${BASE}/material/redispatch`,
  feedList: `${BASE}/feed/list`,
  materialDetail: `${BASE}/material/detail`,
  deliveryOpen: `${BASE}/delivery/open`,
  shareInvoked: `${BASE}/material/share-invoked`,
  unreadCount: `${BASE}/unread-count`,
  pushRegister: `${BASE}/push/register`,
  pushUnregister: `${BASE}/push/unregister`,
};

/** What the server puts into the `errorCode` of a refusal. */
export const MOMENTS_ERROR_CODES = [
  "MOMENTS_FORBIDDEN",
  "MOMENTS_NOT_FOUND",
  "MOMENTS_VALIDATION_FAILED",
  "MOMENTS_MEDIA_TICKET_INVALID",
  "MOMENTS_MEDIA_REF_EXPIRED",
  "MOMENTS_MEDIA_UNSUPPORTED",
  "MOMENTS_TARGET_INVALID",
  "MOMENTS_IDEMPOTENCY_CONFLICT",
  "MOMENTS_TEMPORARY_UNAVAILABLE",
] as const;

export type MomentsErrorCode = (typeof MOMENTS_ERROR_CODES)[number];

/** WeChat takes no more, whatever the server's capabilities say. */
export const MAX_IMAGES = 9;

const MEDIA_COUNTS: Record<MomentsMaterialType, [least: number, most: number]> = {
  TEXT: [0, 0],
  IMAGES: [1, MAX_IMAGES],
  VIDEO: [1, 1],
};

const requestError = (field: string) => new Error(`moments_request_invalid:${field}`);

function demand(holds: boolean, field: string): asserts holds {
  if (!holds) throw requestError(field);
}

/** The named fields of a request, checked and kept in this order; those not given are left out. */
const fieldsOf = (request: object, fields: Record<string, Check<unknown>>): object =>
  parse(record(fields), request, requestError);

const isGiven = (value: unknown) => value !== undefined;

const references = (values: string[], name: string) =>
  values.map((value, index) => assertOpaqueRef(value, `${name}[${index}]`));

/** The call of one endpoint. Nothing is sent when `bodyOf` refuses the request. */
const call =
  <Args extends unknown[], Data>(
    send: Send,
    path: string,
    parseData: MomentsParser<Data>,
    bodyOf: (...args: Args) => object,
  ) =>
  async (...args: Args) =>
    parseMomentsEnvelope(await send(path, bodyOf(...args)), parseData);

export const getMomentsCapabilities = call(
  readFrom,
  MOMENTS_ENDPOINTS.capabilities,
  parseCapabilitiesResponse,
  () => ({}),
);

interface UploadTicketRequest {
  kind: MomentsMediaKind;
  mimeType: string;
  fileSize: number;
  coverMimeType?: string;
  coverFileSize?: number;
  width?: number;
  height?: number;
  durationMs?: number;
  /** The same for every attempt to upload one file. */
  clientUploadId: string;
}

export const createMomentsUploadTicket = call(
  writeWithKey("clientUploadId"),
  MOMENTS_ENDPOINTS.uploadTicket,
  parseUploadTicketResponse,
  (request: UploadTicketRequest) => {
    const { kind, coverMimeType, coverFileSize } = request;
    if (kind === "VIDEO") {
      demand(coverMimeType === "image/jpeg", "coverMimeType");
      demand(isGiven(coverFileSize), "coverFileSize");
    } else {
      demand(!isGiven(coverMimeType) && !isGiven(coverFileSize), "cover");
    }
    return fieldsOf(request, {
      kind: anything,
      mimeType: filledText,
      fileSize: positiveCount,
      ...(kind === "VIDEO" && { coverMimeType: anything, coverFileSize: positiveCount }),
      width: anything,
      height: anything,
      durationMs: anything,
      clientUploadId: filledText,
    });
  },
);

export interface MediaConfirmation {
  ticket: string;
  doc?: { docId: string };
  vod?: { uploadCompleted: true };
}

export const confirmMomentsMedia = call(
  writeWithKey("ticket"),
  MOMENTS_ENDPOINTS.mediaConfirm,
  parseMediaConfirmResponse,
  ({ ticket, doc, vod }: MediaConfirmation) => {
    demand(isGiven(doc) !== isGiven(vod), "confirmOneOf");
    return {
      ticket: assertOpaqueRef(ticket, "ticket"),
      ...(doc
        ? { doc: { docId: assertMomentsId(doc.docId) } }
        : { vod: { uploadCompleted: true } }),
    };
  },
);

interface AudienceQuery {
  keyword?: string;
  cursor?: string;
  pageSize?: number;
  /** Asks for the audience of a redispatch of that material. */
  materialId?: string;
}

export const getMomentsAudienceOptions = call(
  readFrom,
  MOMENTS_ENDPOINTS.audienceOptions,
  parseAudiencePageResponse,
  (query: AudienceQuery = {}) =>
    fieldsOf(query, {
      keyword: anything,
      cursor: anything,
      pageSize: anything,
      materialId: optional(assertMomentsId),
    }),
);

/** All work phones of one version of the audience, or the named ones. */
export interface AudienceSelection {
  audienceScope: MomentsAudienceScope;
  audienceVersion?: string;
  targetRefs?: string[];
}

function buildAudienceSelection(selection: AudienceSelection): object {
  const { audienceScope, audienceVersion, targetRefs } = selection;
  demand(AUDIENCE_SCOPES.includes(audienceScope), "audienceScope");
  if (audienceScope === "ALL") {
    demand(!isGiven(targetRefs), "targetRefs");
    return fieldsOf(selection, { audienceScope: anything, audienceVersion: filledText });
  }
  demand(!isGiven(audienceVersion), "audienceVersion");
  demand(Array.isArray(targetRefs) && targetRefs.length > 0, "targetRefs");
  return { audienceScope, targetRefs: references(targetRefs, "targetRefs") };
}

/** A material whose media are uploaded, as it is dispatched. */
export interface MomentsCreateDraft {
  content?: string;
  materialType: MomentsMaterialType;
  mediaRefs?: string[];
}

export const dispatchMomentsMaterial = call(
  writeWithKey("idempotencyKey"),
  MOMENTS_ENDPOINTS.dispatch,
  parseDispatchResponse,
  (request: { idempotencyKey: string } & MomentsCreateDraft & AudienceSelection) => {
    const { content, materialType, mediaRefs } = request;
    const [least, most] = MEDIA_COUNTS[parseMaterialType(materialType)];
    const mediaCount = mediaRefs?.length ?? 0;
    demand(mediaCount >= least && mediaCount <= most, "mediaRefs");
    const body = {
      ...fieldsOf(request, { idempotencyKey: filledText, content: anything }),
      materialType,
      ...(mediaRefs && { mediaRefs: references(mediaRefs, "mediaRefs") }),
      ...buildAudienceSelection(request),
    };
    demand(Boolean(content) || mediaCount > 0, "emptyMaterial");
    return body;
  },
);

export const redispatchMomentsMaterial = call(
  writeOnce,
  MOMENTS_ENDPOINTS.redispatch,
  parseRedispatchResponse,
  (request: { materialId: string } & AudienceSelection) => ({
    materialId: assertMomentsId(request.materialId),
    ...buildAudienceSelection(request),
  }),
);

interface FeedQuery {
  scope: MomentsFeedScope;
  cursor?: string;
  pageSize?: number;
}

const getFeedPage = call(
  readFrom,
  MOMENTS_ENDPOINTS.feedList,
  parseFeedPageResponse,
  (query: FeedQuery) =>
    fieldsOf(query, { scope: parseFeedScope, cursor: anything, pageSize: anything }),
);

export async function getMomentsFeed(query: FeedQuery) {
  const answer = await getFeedPage(query);
  if (answer.data) assertFeedPageScope(answer.data, query.scope);
  return answer;
}

/** Exactly one of the two: a creator names the material, a receiver the delivery. */
export interface MomentsDetailLocator {
  materialId?: string;
  deliveryId?: string;
}

export const getMomentsDetail = call(
  readFrom,
  MOMENTS_ENDPOINTS.materialDetail,
  parseDetailResponse,
  ({ materialId, deliveryId }: MomentsDetailLocator) => {
    demand(isGiven(materialId) !== isGiven(deliveryId), "detailOneOf");
    return isGiven(materialId)
      ? { materialId: assertMomentsId(materialId) }
      : { deliveryId: assertMomentsId(deliveryId) };
  },
);

export const openMomentsDelivery = call(
  writeWithKey("deliveryId"),
  MOMENTS_ENDPOINTS.deliveryOpen,
  parseOpenResponse,
  (request: { deliveryId: string }) => fieldsOf(request, { deliveryId: assertMomentsId }),
);

interface ShareReport {
  materialId: string;
  deliveryId: string;
  clientEventId: string;
  /** What was shared, after the receiver's changes. */
  effectiveMaterialType: MomentsMaterialType;
  effectiveMediaCount: number;
  route: MomentsShareRoute;
  result: MomentsShareResult;
  fallbackUsed: boolean;
  deviceContext: {
    appVersion: string;
    androidVersion: string;
    deviceModel: string;
    wechatVersion?: string;
  };
}

export const recordMomentsShareInvoked = call(
  writeWithKey("clientEventId"),
  MOMENTS_ENDPOINTS.shareInvoked,
  parseShareInvokedResponse,
  (report: ShareReport) => {
    const outcome = fieldsOf(report, { route: oneOf(SHARE_ROUTES), result: oneOf(SHARE_RESULTS) });
    return {
      ...fieldsOf(report, {
        materialId: assertMomentsId,
        deliveryId: assertMomentsId,
        clientEventId: filledText,
        effectiveMaterialType: parseMaterialType,
        effectiveMediaCount: count,
      }),
      ...outcome,
      ...fieldsOf(report, {
        fallbackUsed: anything,
        deviceContext: record({
          appVersion: filledText,
          androidVersion: filledText,
          deviceModel: filledText,
          wechatVersion: anything,
        }),
      }),
    };
  },
);

export const getMomentsUnreadCount = call(
  readFrom,
  MOMENTS_ENDPOINTS.unreadCount,
  parseUnreadCountResponse,
  () => ({}),
);

export const registerMomentsPush = call(
  writeWithKey("cid"),
  MOMENTS_ENDPOINTS.pushRegister,
  parsePushRegisterResponse,
  (request: { cid: string; appVersion: string }) =>
    fieldsOf(request, { cid: filledText, platform: () => "ANDROID", appVersion: filledText }),
);

export const unregisterMomentsPush = call(
  writeWithKey("cid"),
  MOMENTS_ENDPOINTS.pushUnregister,
  parsePushUnregisterResponse,
  (request: { cid: string; reason?: string }) =>
    fieldsOf(request, { cid: filledText, reason: anything }),
);
