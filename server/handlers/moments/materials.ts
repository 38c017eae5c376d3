/*
 * Serves moments material to the app: the feeds, the detail of one item, the marks for opened and
 * shared, the unread count and the push registration. A phone reaches material through its
 * deliveries, an employee through having created it, and the two ways give different rights.
 * Deliveries belong to the session's phone, while creation belongs to its employee. Opening a
 * delivery sets its `openedAt`, from which the unread marks and counts are derived, so no separate
 * counter has to be kept in step.
 */
import { type Call, count, type Handlers, isFields, Malformed, text } from "../../call";
import { documentAddress } from "../../samples/address";
import {
  type Delivery,
  type Material,
  materialTypeOf,
  metricsOf,
  momentsOf,
  receiversOf,
} from "../../world/moments";
import { staffOf } from "../../world/people";
import { inAnHour, MOMENTS, materialOf, onceBy, pageAt, refusal, timeOf } from "./protocol";

const received = ({ world, session }: Call): Delivery[] =>
  momentsOf(world).deliveries.filter(({ phoneSn }) => phoneSn === session.phoneSn);

const unreadCount = (call: Call) => received(call).filter(({ openedAt }) => !openedAt).length;

/**
 * Tells an unknown delivery from one that belongs to another phone. The comparison uses the phone
 * and not the employee.
 */
function ownDelivery(call: Call): Delivery {
  const deliveryId = text(call.body, "deliveryId");
  const delivery = momentsOf(call.world).deliveries.find((one) => one.deliveryId === deliveryId);
  if (!delivery) throw refusal("NOT_FOUND");
  if (delivery.phoneSn !== call.session.phoneSn) throw refusal("FORBIDDEN");
  return delivery;
}

const headOf = ({ world }: Call, material: Material) => ({
  materialId: material.materialId,
  materialType: materialTypeOf(material),
  creatorName: staffOf(world, material.creatorId).name,
  createdAt: timeOf(material.createdAt),
});

function feedRow(call: Call, material: Material) {
  // Text-only material has no first medium, so `coverUrl` stays undefined and is missing from the
  // JSON. A medium without a cover of its own shows its document instead. The preview is cut by
  // code points, so the 60th character is never half of a surrogate pair.
  const [first] = material.media;
  return {
    ...headOf(call, material),
    contentPreview: [...material.content].slice(0, 60).join(""),
    mediaCount: material.media.length,
    coverUrl: first && documentAddress(first.coverId ?? first.documentId),
  };
}

function feedRows(call: Call): object[] {
  const { world, body, session } = call;
  if (body.scope === "RECEIVED") {
    return received(call).map(({ materialId, deliveryId, deliveredAt, openedAt }) => ({
      ...feedRow(call, materialOf(call, materialId)),
      deliveryId,
      deliveredAt: timeOf(deliveredAt),
      unread: !openedAt,
    }));
  }
  if (body.scope !== "CREATED") throw new Malformed("scope: RECEIVED or CREATED expected");
  // Only created material carries metrics; the rows of the received feed have delivery fields in
  // their place.
  return momentsOf(world)
    .materials.filter(({ creatorId }) => creatorId === session.staff.staffId)
    .map((one) => ({ ...feedRow(call, one), metrics: metricsOf(world, one.materialId) }));
}

/** Whoever opens a delivery counts as its receiver, even the creator on their own phone. */
function detail(call: Call) {
  const { world, body, session } = call;
  const isDelivery = body.deliveryId !== undefined;
  // Exactly one id is allowed. With both or neither, the two sides are equal and the request is
  // malformed.
  if (isDelivery === (body.materialId !== undefined)) throw new Malformed("one id expected");
  const materialId = isDelivery ? ownDelivery(call).materialId : text(body, "materialId");
  const material = materialOf(call, materialId);
  const isCreator = !isDelivery && material.creatorId === session.staff.staffId;
  // Someone who asks by material id without being its creator still gets in if this phone has
  // received the material. The answer then has the receiver's role, no metrics and only the "USE"
  // action.
  if (!isCreator && !receiversOf(momentsOf(world), materialId).has(session.phoneSn)) {
    throw refusal("FORBIDDEN");
  }
  return {
    material: { ...headOf(call, material), content: material.content },
    media: material.media.map(({ kind, metadata, documentId, coverId }, index) => ({
      mediaId: documentId,
      sequenceNo: index + 1,
      kind,
      url: documentAddress(documentId),
      metadata,
      thumbnailUrl: coverId && documentAddress(coverId),
    })),
    accessRole: isCreator ? "CREATOR" : "RECEIVER",
    allowedActions: isCreator ? ["REDISPATCH", "COPY_EDIT"] : ["USE"],
    metrics: isCreator ? metricsOf(world, materialId) : null,
  };
}

function open(call: Call) {
  const delivery = ownDelivery(call);
  // Has to be read before the next line, which sets `openedAt` and would make every opening look
  // like a repeat.
  const replayed = delivery.openedAt !== undefined;
  // Keeps the time of the first opening. The unread count is taken afterwards, so it no longer
  // includes this delivery.
  delivery.openedAt ??= call.world.now();
  return { firstOpenedAt: timeOf(delivery.openedAt), unreadCount: unreadCount(call), replayed };
}

const shareInvoked = (call: Call) =>
  onceBy(call, "clientEventId", () => {
    const { world, body, session } = call;
    // These checks belong to the plan, so they run for a new `clientEventId` and are skipped on a
    // repeat. The share is added in the returned effect, once they have all passed.
    const { materialId } = ownDelivery(call);
    // The body has to name the delivery's own material, as the share is recorded under that id and
    // appears in that material's metrics.
    if (body.materialId !== materialId) throw refusal("VALIDATION_FAILED");
    if (!isFields(body.deviceContext)) throw new Malformed("deviceContext: object expected");
    const outcome = { route: text(body, "route"), result: text(body, "result") };
    return () => {
      momentsOf(world).shares.push({ materialId, staffId: session.staff.staffId, ...outcome });
      return { accepted: true };
    };
  });

export const momentsMaterials: Handlers = {
  // The rows are reversed so that the last one stored comes first. `reverse` works in place, but
  // `feedRows` returns a fresh array, so the stored order is untouched.
  [`${MOMENTS}/feed/list`]: (call) => ({
    ...pageAt(feedRows(call).reverse(), call.body.cursor, count(call.body, "pageSize", 20)),
    serverTime: timeOf(call.world.now()),
  }),
  [`${MOMENTS}/material/detail`]: detail,
  [`${MOMENTS}/delivery/open`]: open,
  [`${MOMENTS}/material/share-invoked`]: shareInvoked,
  [`${MOMENTS}/unread-count`]: (call) => ({
    count: unreadCount(call),
    serverTime: timeOf(call.world.now()),
  }),
  [`${MOMENTS}/push/register`](call) {
    if (call.body.platform !== "ANDROID") throw new Malformed("platform: ANDROID expected");
    // Called for its check alone; the version is not kept.
    text(call.body, "appVersion");
    // Each phone has one client id, and registering again replaces it.
    momentsOf(call.world).clientIds.set(call.session.phoneSn, text(call.body, "cid"));
    return { registered: true, retryable: false, expiresAt: inAnHour(call) };
  },
  [`${MOMENTS}/push/unregister`]({ world, body, session }) {
    const { clientIds } = momentsOf(world);
    // Removes the registration only if the body names the current client id. A late request with
    // an old id thus leaves a newer registration in place and answers `unregistered: false`.
    const isKnown = clientIds.get(session.phoneSn) === text(body, "cid");
    return { unregistered: isKnown && clientIds.delete(session.phoneSn), retryable: false };
  },
};
