import { type Call, Refusal, text } from "../../call";
import { type Material, momentsOf } from "../../world/moments";

export const MOMENTS = "/api/workphone/moments";

export const CAPABILITIES = {
  textLimit: { maxChars: 2000 },
  imageLimit: {
    minCount: 1,
    maxCount: 9,
    allowedMimeTypes: ["image/jpeg", "image/png"],
    maxFileSizeBytes: 10 * 1024 * 1024,
  },
  videoLimit: {
    allowedMimeTypes: ["video/mp4"],
    maxFileSizeBytes: 50 * 1024 * 1024,
    maxDurationMs: 30_000,
  },
  upload: { image: true, video: true },
};

const REFUSALS = {
  FORBIDDEN: "无权操作该素材",
  NOT_FOUND: "素材不存在",
  VALIDATION_FAILED: "素材内容不符合要求",
  MEDIA_TICKET_INVALID: "上传凭证无效",
  MEDIA_REF_EXPIRED: "媒体已失效，请重新上传",
  MEDIA_UNSUPPORTED: "不支持该媒体",
  TARGET_INVALID: "派发范围已变化",
  IDEMPOTENCY_CONFLICT: "同一请求标识对应了不同内容",
};

export const refusal = (reason: keyof typeof REFUSALS) =>
  new Refusal(REFUSALS[reason], { errorCode: `MOMENTS_${reason}` });

export const timeOf = (at: number): string => new Date(at).toISOString();
export const inAnHour = ({ world }: Call): string => timeOf(world.now() + 3_600_000);

/**
 * Takes effect once for each value of the body's field `keyName`; `replayed` marks a repeat. `plan`
 * checks the request and returns the effect. A request that `plan` refuses leaves the key unused:
 * the app dispatches again with the same key after the audience has changed.
 */
export function onceBy<T extends object>(
  call: Call,
  keyName: string,
  plan: () => () => T,
  content: unknown = call.body,
): T & { replayed: boolean } {
  const key = `moments ${keyName} ${text(call.body, keyName)}`;
  const replayed = call.outcomeOf(key) !== undefined;
  const effect = replayed ? () => ({}) as T : plan();
  const conflict = refusal("IDEMPOTENCY_CONFLICT");
  return { ...call.once(key, effect, { content, conflict }), replayed };
}

export function materialOf({ world }: Call, materialId: string): Material {
  const found = momentsOf(world).materials.find((one) => one.materialId === materialId);
  if (!found) throw refusal("NOT_FOUND");
  return found;
}

/** A cursor is the number of the rows before its page. */
export function pageAt<Row>(rows: Row[], cursor: unknown, pageSize: number) {
  const from = Number(cursor ?? 0);
  if (!Number.isInteger(from) || from < 0 || pageSize > 100) throw refusal("VALIDATION_FAILED");
  const to = from + pageSize;
  return { items: rows.slice(from, to), nextCursor: to < rows.length ? String(to) : null };
}
