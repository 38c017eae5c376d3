/*
 * Tests which route a share takes for the phone's capabilities and the kind of media, and what
 * happens when a route fails. The share code is real; the fake phone answers its native calls and
 * records them, and the api is mocked. The `share` helper turns the recorded calls into short
 * strings, so that their order can be compared.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { recordMomentsShareInvoked } from "../api";
import { shareMoments } from "./shareMoments";

vi.mock("../api");

const OPERATIONS = {
  shareDirectTimeline: "DIRECT_TIMELINE",
  shareOpenSdk: "OPEN_SDK",
  shareSystemChooser: "SYSTEM_CHOOSER",
  prepareMaterialPack: "MATERIAL_PACK",
};

function answer(operation: keyof typeof OPERATIONS, result: string, more: object = {}) {
  const value = { route: OPERATIONS[operation], result, fallbackUsed: false, ...more };
  workPhone.answer("MomentsShareModule", operation, value);
}

beforeEach(() => {
  // Every report fails, so the tests also show that a share doesn't depend on it. The reset drops
  // the calls of the previous test.
  vi.mocked(recordMomentsShareInvoked).mockReset().mockRejectedValue(new Error("offline"));
  answer("shareDirectTimeline", "HANDOFF_REQUESTED");
  answer("prepareMaterialPack", "FALLBACK_PREPARED");
  workPhone.answer("Album", "save", true);
});

/** Shares one file for each letter, "v" being a video; `steps` is what the phone was given. */
async function share(offered: string[], paths: string) {
  const capabilities = Object.fromEntries(offered.map((name) => [name, true]));
  workPhone.answer("MomentsShareModule", "getCapabilities", capabilities);
  // Emptied in place, so `steps` holds just the calls of this share.
  workPhone.calls.length = 0;
  const outcome = await shareMoments({
    materialId: "1",
    deliveryId: "2",
    content: "新款",
    materialType: paths === "v" ? "VIDEO" : paths ? "IMAGES" : "TEXT",
    media: [...paths].map((path) => ({ path, localId: path, mime: "", fileSize: 1 })),
    signal: new AbortController().signal,
  });
  // The query for capabilities is filtered out, as it is neither an operation nor a call to the
  // album.
  const steps = workPhone.calls
    .filter(({ module, method }) => module === "Album" || method in OPERATIONS)
    .map(({ method, args: [given] }) => {
      // The album gets a bare path, which has no `mediaPaths`. An empty list joins to "", which
      // `??` keeps, hence "prepareMaterialPack " with a space at its end for a text.
      return `${method} ${(given as { mediaPaths?: string[] }).mediaPaths?.join("") ?? given}`;
    });
  return { outcome, steps, reports: vi.mocked(recordMomentsShareInvoked).mock.calls.flat() };
}

const EVERYTHING = ["directTimeline", "openSdk", "systemChooser", "materialPack"];

// The direct route takes one picture, so "b" and "c" must be stored before "a" opens WeChat.
// Without a material pack they are saved to the album one by one.
it.each([
  [EVERYTHING, "abc", ["prepareMaterialPack bc", "shareDirectTimeline a"]],
  [["directTimeline"], "abc", ["save b", "save c", "shareDirectTimeline a"]],
  [EVERYTHING, "a", ["shareDirectTimeline a"]],
  [EVERYTHING, "v", ["shareOpenSdk v"]],
  [EVERYTHING, "", ["prepareMaterialPack "]],
  [["openSdk", "systemChooser"], "a", ["shareOpenSdk a"]],
  [["openSdk", "systemChooser"], "ab", ["shareSystemChooser ab"]],
  [["systemChooser"], "v", ["save v"]],
])(
  "a phone with %j shares %j by %j, and the share is reported",
  async (offered, paths, expected) => {
    const { outcome, steps, reports } = await share(offered, paths);
    expect(steps).toEqual(expected);
    // Matching arrays must be equally long, so there is exactly one report. It counts all the
    // media, so "abc" gives 3.
    expect(reports).toMatchObject([{ route: outcome.route, effectiveMediaCount: paths.length }]);
  },
);

// In the second case the pack holds 1 of the 2 pictures "bc". An incomplete pack counts as failed,
// and a new one with all three takes the place of the direct route.
it.each([
  ["FAILED_RECOVERABLE", {}],
  ["FALLBACK_PREPARED", { preparedMediaCount: 1 }],
  ["NO_SUCH_RESULT", {}],
])(
  "the first picture isn't posted when the pack of the others ends %s %j",
  async (result, more) => {
    answer("prepareMaterialPack", result, more);
    const { steps } = await share(EVERYTHING, "abc");
    expect(steps).toEqual(["prepareMaterialPack bc", "prepareMaterialPack abc"]);
  },
);

// A cancellation is final: neither the direct route nor a second pack follows.
it("ends unreported when the pack is cancelled", async () => {
  answer("prepareMaterialPack", "CANCELLED");
  expect(await share(EVERYTHING, "abc")).toMatchObject({
    outcome: { result: "CANCELLED" },
    steps: ["prepareMaterialPack bc"],
    reports: [],
  });
});

it("says so when the pack after a failed route fails too", async () => {
  workPhone.answer("MomentsShareModule", "shareDirectTimeline", new Error("no WeChat"));
  // Without a material pack the fallback saves to the album, so this makes it fail as well.
  workPhone.answer("Album", "save", new Error("full"));
  expect(await share(["directTimeline"], "a")).toMatchObject({
    outcome: { result: "FAILED_RECOVERABLE", errorCode: "MATERIAL_PACK_FAILED" },
    steps: ["shareDirectTimeline a", "save a"],
    reports: [],
  });
});
