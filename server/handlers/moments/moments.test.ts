/*
 * Tests the moments requests through the whole backend, from the URL and the JSON body to the
 * parsed reply. Each test sets up a backend of its own and relies on its sample data. They cover
 * the order of an upload, the single effect of repeated requests, and the separation between
 * phones. Steps within a test build on each other, so their order matters.
 */
import { expect, it } from "vitest";
import { createBackend } from "../../backend";
import { momentsOf } from "../../world/moments";
import { SAMPLE_MOMENTS } from "../../world/sampleMoments";
import { PHONES, sessionOf } from "../../world/sessions";
import { MOMENTS } from "./protocol";
import { TRANSFERS } from "./uploads";

function setUp() {
  const { world, answer } = createBackend();
  // Signs the request with the session of the given phone, which decides both the employee and the
  // phone that the handlers see.
  async function post(path: string, body: object, phoneSn: string = PHONES.first) {
    const reply = await answer({
      method: "POST",
      url: `/workphone${MOMENTS}/${path}?sessionId=${sessionOf(world, phoneSn)?.id}`,
      headers: { "content-type": "application/json" },
      bytes: Buffer.from(JSON.stringify(body)),
    });
    const { data, errorCode } = JSON.parse(String(reply?.body));
    // Returns the data or, failing that, the error code, so an expectation can name either. A
    // refusal without an error code comes back as undefined.
    return data ?? errorCode;
  }
  // Uploads carry no session id. The bytes are all zero, as the server compares just the type and
  // the length.
  const put = async (url: string, headers: Record<string, string>, size: number) =>
    (await answer({ method: "PUT", url, headers, bytes: Buffer.alloc(size) }))?.status;
  return { world, post, put };
}

it("confirms only files that match their ticket, and each upload once", async () => {
  const { post, put } = setUp();
  const video = { kind: "VIDEO", mimeType: "video/mp4", fileSize: 5, clientUploadId: "u" };
  const silent = { ...video, coverMimeType: "image/jpeg", coverFileSize: 2 };
  // The duration is missing, which makes the announcement malformed, so the reply has no error
  // code either.
  expect(await post("media/upload-ticket", silent)).toBeUndefined();
  const request = { ...silent, durationMs: 1 };
  const { ticket } = await post("media/upload-ticket", request);
  // The same `clientUploadId` with the same medium returns the first ticket and marks the repeat.
  expect(await post("media/upload-ticket", request)).toMatchObject({ ticket, replayed: true });
  const confirm = () => post("media/confirm", { ticket, vod: { uploadCompleted: true } });
  const headers = (type: string) => ({ "x-upload-ticket": ticket, "content-type": type });

  // The first attempt lacks the ticket header and the second is one byte short of the announced
  // five. Neither may use up the ticket, since the third has to succeed.
  expect(await put(TRANSFERS.video, { "content-type": "video/mp4" }, 5)).toBe(400);
  expect(await put(TRANSFERS.video, headers("video/mp4"), 4)).toBe(400);
  expect(await put(TRANSFERS.video, headers("video/mp4"), 5)).toBe(200);
  // The video has arrived but its cover has not, so the client's claim of completion is not
  // enough.
  expect(await confirm()).toBe("MOMENTS_MEDIA_TICKET_INVALID");
  expect(await put(TRANSFERS.cover, headers("image/jpeg"), 2)).toBe(200);
  const { mediaRef } = await confirm();
  expect(await confirm()).toMatchObject({ mediaRef, replayed: true });
});

it("dispatches once per key, and leaves it unused if the audience has changed", async () => {
  const { world, post } = setUp();
  const { audienceVersion, eligibleCount } = await post("audience/options", { keyword: "陈" });
  // The keyword narrows the listed rows, yet the count still covers every device.
  expect(eligibleCount).toBe(world.devices.length);
  const text = { idempotencyKey: "k", materialType: "TEXT", content: "新款", audienceScope: "ALL" };
  // `more` is spread last so that a call can replace the audience version or the content.
  const dispatch = (more: object) =>
    post("material/dispatch", { ...text, audienceVersion, ...more });

  // This refusal uses the same key as the next call, which succeeds only because a refused plan
  // leaves the key free.
  expect(await dispatch({ audienceVersion: "old" })).toBe("MOMENTS_TARGET_INVALID");
  const { materialId } = await dispatch({});
  expect(await dispatch({})).toEqual({ materialId, deliveredCount: eligibleCount, replayed: true });
  expect(await dispatch({ content: "别的" })).toBe("MOMENTS_IDEMPOTENCY_CONFLICT");
  // The new material and one from the sample data: neither the refusals nor the repeat has added
  // another.
  expect((await post("feed/list", { scope: "CREATED" })).items).toHaveLength(2);
});

it("counts a share once, and shows a delivery only to its phone", async () => {
  const { world, post } = setUp();
  // The delivery has to belong to the first phone, which `post` uses by default. The fallback is
  // there for the type checker, as the array might be empty.
  const { materialId, deliveryId } = momentsOf(world).deliveries[0] ?? {};
  const event = { clientEventId: "e", route: "OPEN_SDK", result: "HANDOFF_REQUESTED" };
  const share = { materialId, deliveryId, ...event, deviceContext: {} };
  await post("material/share-invoked", share);
  expect(await post("material/share-invoked", share)).toEqual({ accepted: true, replayed: true });
  // Read from the boss's phone because metrics are shown to the creator alone; a receiver would
  // get null.
  const { metrics } = await post("material/detail", { materialId }, PHONES.boss);
  expect(metrics.shareInvokedCount).toBe(1);
  const foreign = { deliveryId: SAMPLE_MOMENTS.textDelivery };
  expect(await post("material/detail", foreign, PHONES.seller)).toBe("MOMENTS_FORBIDDEN");
});
