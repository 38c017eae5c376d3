import { afterEach, expect, it, vi } from "vitest";
import { jxFetch } from "@/core/http/jxFetch";
import { answerCalls } from "@/testing/answerCalls";
import {
  confirmMomentsMedia,
  createMomentsUploadTicket,
  dispatchMomentsMaterial,
  getMomentsDetail,
  redispatchMomentsMaterial,
} from "./api";

afterEach(() => vi.unstubAllGlobals());

const all = { audienceScope: "ALL", audienceVersion: "v" } as const;
const dispatch = (changes: object) => () =>
  dispatchMomentsMaterial({
    idempotencyKey: "k",
    content: " ",
    materialType: "TEXT",
    ...all,
    ...changes,
  });
const ticket = (changes: object) => () =>
  createMomentsUploadTicket({
    kind: "IMAGE",
    mimeType: "a",
    fileSize: 1,
    clientUploadId: "c",
    ...changes,
  });
const selected = { audienceScope: "SELECTED", audienceVersion: undefined };
const video = { kind: "VIDEO", coverMimeType: "image/jpeg" };

it.each<[string, () => Promise<unknown>]>([
  ["request_invalid:emptyMaterial", dispatch({ content: "" })],
  [
    "request_invalid:mediaRefs",
    dispatch({ materialType: "IMAGES", mediaRefs: Array(10).fill("m") }),
  ],
  ["request_invalid:mediaRefs", dispatch({ mediaRefs: ["m"], idempotencyKey: "" })],
  ["contract_invalid:mediaRefs[1]", dispatch({ materialType: "IMAGES", mediaRefs: ["m", " "] })],
  ["request_invalid:targetRefs", dispatch({ targetRefs: ["t"] })],
  ["request_invalid:targetRefs", dispatch({ ...selected, targetRefs: [] })],
  ["request_invalid:audienceVersion", dispatch({ audienceScope: "SELECTED", targetRefs: ["t"] })],
  ["request_invalid:cover", ticket({ coverFileSize: 1 })],
  ["request_invalid:coverMimeType", ticket({ ...video, coverMimeType: "image/png" })],
  ["request_invalid:coverFileSize", ticket({ ...video, coverFileSize: 0 })],
  ["request_invalid:confirmOneOf", () => confirmMomentsMedia({ ticket: "t" })],
  ["contract_invalid:id", () => confirmMomentsMedia({ ticket: "t", doc: { docId: "0" } })],
  ["request_invalid:detailOneOf", () => getMomentsDetail({ materialId: "1", deliveryId: "2" })],
])("moments_%s keeps a request from being sent", async (message, request) => {
  const sent = answerCalls({ code: 1, msg: "" });
  await expect(request()).rejects.toThrow(new Error(`moments_${message}`));
  expect(sent).toEqual([]);
});

it("retries a dispatch with its key, but never a redispatch", async () => {
  const sent = answerCalls(new Error("cut"), new Error("cut"), { code: 1, msg: "" });
  jxFetch.setRequestConfig({ repeatTimes: 1 });
  await expect(redispatchMomentsMaterial({ materialId: "1", ...all })).rejects.toThrow();
  await dispatch({})();
  const body = { idempotencyKey: "k", content: " ", materialType: "TEXT", ...all };
  expect(sent.map((one) => one.body)).toEqual([{ materialId: "1", ...all }, body, body]);
});
