/*
 * Sends moments material to employees' phones: it lists the possible receivers, creates and
 * delivers new material, and delivers existing material again. The client first fetches the
 * options, then names its audience either by the version of the whole phone list or by the
 * references of chosen phones. Both forms are digests recomputed from the devices on each request,
 * so no table of them is kept. A dispatch checks everything before it stores anything, and runs
 * once for each idempotency key.
 */
import { createHash } from "node:crypto";
import { type Call, count, type Handlers, list, Malformed, text } from "../../call";
import {
  addMaterial,
  deliver,
  type Material,
  materialTypeOf,
  momentsOf,
  receiversOf,
} from "../../world/moments";
import { staffOf } from "../../world/people";
import type { World } from "../../world/world";
import { CAPABILITIES, inAnHour, MOMENTS, materialOf, onceBy, pageAt, refusal } from "./protocol";

/**
 * Sixteen hex digits keep 64 bits of the hash: short enough for an id, while a collision among a
 * company's phones stays very unlikely.
 */
const digest = (of: string) => createHash("sha256").update(of).digest("hex").slice(0, 16);
const phonesOf = (world: World) => world.devices.map(({ phoneSn }) => phoneSn);
/**
 * The serial numbers are joined in device order, so adding, removing or reordering a phone changes
 * the version.
 */
const audienceVersionOf = (world: World) => digest(phonesOf(world).join());
const targetRefOf = (phoneSn: string) => `target-${digest(phoneSn)}`;

function ownMaterial(call: Call): Material {
  const material = materialOf(call, text(call.body, "materialId"));
  if (material.creatorId !== call.session.staff.staffId) throw refusal("FORBIDDEN");
  return material;
}

function audienceOptions(call: Call) {
  const { world, body, session } = call;
  // Without a material nobody counts as served, and every phone is eligible. With one,
  // `ownMaterial` refuses material that another employee created.
  const served =
    body.materialId === undefined
      ? new Set()
      : receiversOf(momentsOf(world), ownMaterial(call).materialId);
  const targetRefExpiresAt = inAnHour(call);
  const rows = world.devices.map(({ phoneSn, staffId }) => {
    const { name, mobile, depId } = staffOf(world, staffId);
    return {
      targetRef: targetRefOf(phoneSn),
      targetRefExpiresAt,
      staffName: name,
      phoneTail: mobile.slice(-4),
      isCurrentPhone: phoneSn === session.phoneSn,
      alreadyDelivered: served.has(phoneSn),
      shopName: world.departments.find(({ id }) => id === depId)?.depName,
    };
  });
  // An omitted keyword becomes the empty text, which every name includes, so all rows stay. A
  // missing shop name simply does not match.
  const keyword = body.keyword === undefined ? "" : text(body, "keyword");
  const found = rows.filter((row) =>
    [row.staffName, row.shopName].some((it) => it?.includes(keyword)),
  );
  // `eligibleCount` is taken from all rows and not from the found ones, so a keyword narrows the
  // list without changing the count.
  return {
    eligibleCount: rows.filter((row) => !row.alreadyDelivered).length,
    audienceVersion: audienceVersionOf(world),
    ...pageAt(found, body.cursor, count(body, "pageSize", 20)),
  };
}

/** The serial numbers of the phones that a request names. */
function chosenPhones({ world, body }: Call): string[] {
  if (body.audienceScope === "ALL") {
    // The client agreed to the audience it saw. If the phone list has changed since, the dispatch
    // is refused and does not reach phones the client did not know about.
    if (text(body, "audienceVersion") !== audienceVersionOf(world)) throw refusal("TARGET_INVALID");
    return phonesOf(world);
  }
  if (body.audienceScope !== "SELECTED") throw new Malformed("audienceScope: unknown");
  const refs = new Set(list(body, "targetRefs"));
  // Filtering the devices, and not mapping the references, yields serial numbers in device order,
  // and the set absorbs repeated references.
  const phones = phonesOf(world).filter((phoneSn) => refs.has(targetRefOf(phoneSn)));
  // Fewer phones than references means that some reference fits no phone: three references with
  // two matches refuse the whole request, and nothing is delivered in part.
  if (phones.length === 0 || phones.length < refs.size) throw refusal("TARGET_INVALID");
  return phones;
}

function writtenMaterial({ world, body, session }: Call): Omit<Material, "materialId"> {
  const creatorId = session.staff.staffId;
  const content = body.content ?? "";
  if (typeof content !== "string") throw new Malformed("content: text expected");
  const media = (body.mediaRefs === undefined ? [] : list(body, "mediaRefs")).map((mediaRef) => {
    const medium = momentsOf(world).media.get(String(mediaRef));
    // An unknown reference gives undefined, which differs from the creator's id too, so it is
    // refused just like another employee's medium.
    if (medium?.staffId !== creatorId) throw refusal("MEDIA_REF_EXPIRED");
    return medium;
  });
  // A video has to stand alone: one video and one image make two media where one is allowed.
  // Spreading the text counts code points, so an emoji stored as two UTF-16 units counts once.
  // Material with neither text nor media is refused.
  const hasVideo = media.some(({ kind }) => kind === "VIDEO");
  const isValid =
    body.materialType === materialTypeOf({ media }) &&
    media.length <= (hasVideo ? 1 : CAPABILITIES.imageLimit.maxCount) &&
    [...content].length <= CAPABILITIES.textLimit.maxChars &&
    (content !== "" || media.length > 0);
  if (!isValid) throw refusal("VALIDATION_FAILED");
  return { creatorId, content, media, createdAt: world.now() };
}

const dispatch = (call: Call) =>
  onceBy(call, "idempotencyKey", () => {
    // Both checks run before the effect is returned, so a refusal leaves no material behind and
    // the key unused.
    const written = writtenMaterial(call);
    const phones = chosenPhones(call);
    return () => {
      const moments = momentsOf(call.world);
      const { materialId, createdAt } = addMaterial(moments, written);
      return { materialId, deliveredCount: deliver(moments, materialId, phones, createdAt).length };
    };
  });

function redispatch(call: Call) {
  const { materialId } = ownMaterial(call);
  const phones = chosenPhones(call);
  // `deliver` returns the new deliveries, and the rest of the chosen phones count as having
  // received the material: 5 phones with 3 new deliveries leave 2.
  const deliveries = deliver(momentsOf(call.world), materialId, phones, call.world.now());
  return {
    materialId,
    newDeliveryIds: deliveries.map(({ deliveryId }) => deliveryId),
    newCount: deliveries.length,
    alreadyReceivedCount: phones.length - deliveries.length,
  };
}

export const momentsDispatches: Handlers = {
  [`${MOMENTS}/audience/options`]: audienceOptions,
  [`${MOMENTS}/material/dispatch`]: dispatch,
  [`${MOMENTS}/material/redispatch`]: redispatch,
};
