/*
 * Checks what becomes of asset writes when the local server is told to spoil their answers.
 */
import { expect, it } from "vitest";
import * as gateway from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { startLocalApp } from "@/testing/localApp";

it.each([
  ["asset-addAsset", gateway.addAsset],
  ["digitalAsset-setDefaultMobile", gateway.setDefaultAssetMobile],
  ["flow-start", gateway.startTransferApply],
  ["flow-approve", gateway.approveTransferApply],
  ["flow-reject", gateway.rejectTransferApply],
  ["flow-withdraw", gateway.withdrawTransferApply],
] as const)("doesn't send %s again when its answer is lost", async (method, call) => {
  const server = await startLocalApp();
  // The fault is lasting, so a repeated request would meet it too and raise `hits` above 1. A
  // repeat could carry out the same write twice.
  const lost = server.fault(`tq-brivo-${method}`, { cut: "after", lasting: true });
  await expect(call().then(accepted)).rejects.toThrow();
  expect(lost.hits).toBe(1);
});

it("treats an answer with a positive code as a failure", async () => {
  const server = await startLocalApp();
  // Here an answer does arrive, and only the code in its envelope tells of the failure, which
  // `accepted` turns into a rejection with the server's message.
  server.fault("tq-brivo-flow-approve", { envelope: { code: 1, msg: "请先认证" } });
  await expect(gateway.approveTransferApply().then(accepted)).rejects.toThrow("请先认证");
});
