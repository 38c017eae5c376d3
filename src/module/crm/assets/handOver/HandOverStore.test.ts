/*
 * Runs the store against a local server with prepared answers, to check which assets count as
 * pending and what a submit sends. The alert is mocked so that a failure's message can be read
 * from its calls.
 */
import { afterEach, expect, it, vi } from "vitest";
import { alert } from "@/component/alert/AppAlert";
import { startLocalApp } from "@/testing/localApp";
import { EAccountType } from "../enums";
import { HandOverStore } from "./HandOverStore";

vi.mock("@/component/alert/AppAlert");
afterEach(() => vi.clearAllMocks());

const { ACCOUNT_SOURCE, PHONE, WX } = EAccountType;
const PENDING = "tq-brivo-asset-getHandoverProcessingAssets";
const ASSETS = "tq-brivo-asset-myAsset";
const START = "tq-brivo-flow-start";

const answer = (data: unknown) => ({ envelope: { code: 0, data } });

/**
 * The numbers overlap on purpose: 11 is the `assetId` of a WeChat account and of a phone, and also
 * the row `id` of another phone. A match on the wrong field, or without the kind, would mark a
 * wrong row.
 */
async function opened() {
  const server = await startLocalApp();
  const rows = [
    { assetType: WX, id: 1, assetId: 11 },
    { assetType: PHONE, id: 2, assetId: 11 },
    { assetType: PHONE, id: 11, assetId: 12 },
    { assetType: ACCOUNT_SOURCE, id: 4, assetId: 14 },
  ];
  // The two answers can spell an id differently.
  server.fault(PENDING, answer({ rows: [{ assetType: PHONE, assetId: "11" }] }));
  server.fault(ASSETS, answer({ rows }));
  const store = new HandOverStore();
  await store.load();
  return { server, store };
}

it("knows a pending asset by its kind and its assetId", async () => {
  const lists = (await opened()).store.assets.value;
  const pending = ([PHONE, WX] as const).map((kind) => lists?.[kind].map((a) => a.isProcessing));
  expect(pending).toEqual([[true, false], [false]]);
});

it("keeps every choice after a failure, and sends one request for two presses", async () => {
  const { server, store } = await opened();
  const recipient = { recipientId: 7, recipientName: "陈志强" };
  store.setRecipient(recipient);
  expect(store.canSubmit).toBe(false);
  // Ticked in the opposite order to the one expected in the request, which follows the kinds and
  // not the presses.
  store.toggle(1, WX);
  store.toggle(11, PHONE);

  const onSuccess = vi.fn();
  server.fault(START, { envelope: { code: -1, msg: "系统繁忙" } });
  await store.submit(onSuccess);
  expect(alert).toHaveBeenCalledExactlyOnceWith("系统繁忙");
  expect(store.canSubmit).toBe(true);

  server.fault(START, answer({}));
  // The second call comes while the first is still running and sends nothing. With the failed
  // attempt before, that makes two requests in all.
  const presses = [store.submit(onSuccess), store.submit(onSuccess)];
  expect(store.canSubmit).toBe(false);
  await Promise.all(presses);
  expect(onSuccess).toHaveBeenCalledOnce();
  const assets = [
    { assetType: PHONE, assetId: 11 },
    { assetType: WX, assetId: 1 },
  ];
  const body = { jsonParam: { auditBizType: 1, context: { ...recipient, assets } } };
  expect(server.requests.filter(({ path }) => path === START)).toMatchObject([{ body }, { body }]);
});
