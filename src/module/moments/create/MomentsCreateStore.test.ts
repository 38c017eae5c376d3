/*
 * Tests how the create store uploads media one after another and what remains after a failure.
 * setUp gives it three pictures and holds every request, so that a test decides when the
 * capabilities and each upload are answered or fail. The list of upload requests then proves which
 * files were sent, how often and in which order.
 */
import { expect, it } from "vitest";
import { raiseLoginCount } from "@/core/storage/login";
import { heldCall } from "@/testing/heldCall";
import type { MomentsEditorMedia } from "../editor/MomentsEditorModel";
import { MomentsRoot, SAFE_CAPABILITIES } from "../MomentsRootStore";
import { MomentsCreateStore } from "./MomentsCreateStore";

const FAILED = "素材处理失败，请检查后重试";
const allowed = { data: { ...SAFE_CAPABILITIES, upload: { image: true, video: true } } };

function setUp() {
  const capabilities = heldCall<unknown, object>();
  const uploads = heldCall<string, string>();
  const root = new MomentsRoot({
    getMomentsCapabilities: capabilities.call,
    currentIdentityKey: () => "a",
  } as never);
  const uploader = {
    // Follows the rule of the real uploaders: an item with a reference isn't sent again.
    upload: async (item: MomentsEditorMedia) => item.mediaRef ?? uploads.call(item.path),
  };
  const store = new MomentsCreateStore(undefined, root, { IMAGE: uploader, VIDEO: uploader });
  const picture = { preview: "", mime: "image/png", fileSize: 1, width: 1, height: 1 };
  store.model.setContent(" ");
  store.model.addMedia(
    "IMAGE",
    [..."abc"].map((path) => ({ ...picture, path })),
  );
  // Not awaited, as the capabilities are answered only later by each test.
  store.initialize();
  const states = () => store.model.media.map(({ state }) => state);
  return { store, capabilities, uploads, states };
}

it("stops at the picture that fails, and goes on from there", async () => {
  const { store, capabilities, uploads, states } = setUp();
  await capabilities.answer(allowed);
  const failed = store.prepareDraft();
  // A second call during the first returns at once and starts no upload.
  expect(await store.prepareDraft()).toBeUndefined();
  await uploads.answer("A");
  await uploads.fail();
  expect([await failed, store.errorMessage]).toEqual([undefined, FAILED]);
  expect(states()).toEqual(["CONFIRMED", "FAILED", "LOCAL"]);

  store.model.retryMedia(store.model.media[1]?.localId ?? "");
  const draft = store.prepareDraft();
  // Lets the store pass over "a", which has its reference, and reach "b"; until then there is no
  // request to answer.
  await new Promise((done) => setTimeout(done));
  await uploads.answer("B");
  await uploads.answer("C");
  expect(await draft).toEqual({ content: " ", materialType: "IMAGES", mediaRefs: ["A", "B", "C"] });
  // "b" stands twice for its failure and its retry, "a" once.
  expect(uploads.requests).toEqual(["a", "b", "b", "c"]);
});

it("fails at once without the server's capabilities, and asks for them again", async () => {
  const { store, capabilities, uploads, states } = setUp();
  await capabilities.fail();
  await store.prepareDraft();
  // The pictures stay LOCAL because the capabilities are checked before any upload starts.
  expect([store.errorMessage, states()]).toEqual([FAILED, ["LOCAL", "LOCAL", "LOCAL"]]);
  // There is a second request to answer only because the failure has made the store load the
  // capabilities again.
  await capabilities.answer(allowed);
  store.prepareDraft();
  expect(uploads.requests).toEqual(["a"]);
});

it("uploads nothing more under another login, and tells a closed screen nothing", async () => {
  const { store, capabilities, uploads } = setUp();
  await capabilities.answer(allowed);
  const draft = store.prepareDraft();
  // Raised while "a" is under way. That upload still ends, but the login is compared before each
  // file, so "b" is never requested.
  raiseLoginCount();
  store.dispose();
  await uploads.answer("A");
  expect(uploads.requests).toEqual(["a"]);
  // The changed login makes the draft fail, but a disposed store sets no message.
  expect([await draft, store.errorMessage]).toEqual([undefined, ""]);
});
