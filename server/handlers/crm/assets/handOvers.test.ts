/*
 * Drives hand-over requests through the gateway from start to end, as the owner, the recipient and
 * the approver. The first test runs once per way of ending a request and checks who holds the card
 * afterwards; the second checks the data a new backend starts with.
 */
import { expect, it } from "vitest";
import { createBackend } from "../../../backend";
import { gatewayCaller } from "../../../gatewayCaller";
import { assetsHeldBy, KIND } from "../../../world/assets/assets";
import { deviceOf, PHONES } from "../../../world/sessions";

it.each([
  ["approve", PHONES.first, true],
  ["reject", PHONES.first, false],
  ["withdraw", PHONES.seller, false],
])("%s ends a hand-over, and only once", async (action, phoneSn, moves) => {
  // A backend for each case, so a card moved in one is back with the seller in the next.
  const server = createBackend();
  const as = (phone: string) => gatewayCaller(server, phone);
  const holder = (phone: string) => deviceOf(server.world, phone).staffId;
  const cardsOf = (phone: string) => assetsHeldBy(server.world, holder(phone), KIND.phone);
  const assetId = cardsOf(PHONES.seller).find((card) => card.defaultMobile)?.id;
  const context = { recipientId: holder(PHONES.secondSeller), assets: [{ assetType: 1, assetId }] };
  const start = () => as(PHONES.seller)("flow-start", { auditBizType: 1, context });

  // The reason matters to the reject case alone. The next start fails because this request still
  // holds the card, and the second seller, as recipient, may see the request but not end it.
  const request = { instId: (await start()).id, rejectReason: "不同意" };
  await expect(start()).rejects.toThrow("正在交接中");
  await expect(as(PHONES.secondSeller)(`flow-${action}`, request)).rejects.toThrow("无权操作");
  await as(phoneSn)(`flow-${action}`, request);
  await expect(as(PHONES.first)("flow-approve", request)).rejects.toThrow("已处理");

  expect(cardsOf(PHONES.secondSeller).some(({ id }) => id === assetId)).toBe(moves);
  // Holds in all three cases: the seller who gave the default card away has another as default,
  // and the recipient has not gained a second one.
  for (const phone of [PHONES.seller, PHONES.secondSeller]) {
    expect(cardsOf(phone).filter((card) => card.defaultMobile)).toHaveLength(1);
  }
  // A rejected or withdrawn request releases the card, so it can be offered again.
  if (moves) await expect(start()).rejects.toThrow("不在你名下");
  else await start();
});

it("the first phone has requests in each tab and state, and more than a page of them", async () => {
  const ask = gatewayCaller(createBackend(), PHONES.first);
  const total = async (tab: string, status?: number) =>
    (await ask(`flow-${tab}`, { status })).total;
  for (const tab of ["mySubmit", "myRelated"]) {
    for (const status of [0, 1, 2]) expect(await total(tab, status)).toBeGreaterThan(0);
  }
  expect(await total("myApproving")).toBeGreaterThan(0);
  expect(await total("mySubmit")).toBeGreaterThan(20);
});
