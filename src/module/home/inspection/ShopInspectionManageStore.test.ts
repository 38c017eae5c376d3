/*
 * Runs the store and the draft against a local server whose answers can be made to fail or wait,
 * and checks what a save leaves there. Each test starts with a new server, a new store and a
 * loaded list. The main concern is that a save replaces a salesperson's whole settings, so it must
 * not go out on missing or stale data.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { patrolsOf } from "../../../../server/world/inspection";
import { PatrolDraft } from "./PatrolDraft";
import { ShopInspectionManageStore } from "./ShopInspectionManageStore";

const LIST = "tq-brivo-patrol-config-list";
const MARKETS = "tq-brivo-market-permission-getPermissionMarketWithPatrol";
const SAVE = "tq-brivo-patrol-config-save";
const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };
/** The first has the markets 东门 and 西城, the second 东门 too. */
const [CHEN, HUANG] = [880202, 880203];
const [EAST, WEST, NORTH] = [440101, 440102, 440103];

let server: Backend;
let store: ShopInspectionManageStore;
const close = vi.fn();
beforeEach(async () => {
  server = await startLocalApp();
  store = new ShopInspectionManageStore();
  await store.getConfigList();
  close.mockClear();
});

/**
 * Follows the drawer's confirm button: no request goes out if the draft refuses its target or the
 * store can't save yet.
 */
async function confirm(): Promise<void> {
  const change = store.draft?.changeAmong(store.marketList);
  if (change) await store.saveConfig(change, close);
}
const saved = (staffId: number) => patrolsOf(server.world).get(staffId);

// Only digits are accepted: Number would read "1e3" as 1000, but the draft refuses it before
// converting.
it.each([
  ["007", 7],
  ["", 0],
  ["1.5", undefined],
  ["-1", undefined],
  ["1e3", undefined],
])("the target %j is saved as %s", (text, targetNum) => {
  const draft = new PatrolDraft({ staffId: 1, marketList: [] });
  draft.setTarget(text);
  expect(draft.changeAmong([])?.targetNum).toBe(targetNum);
});

it("saves nothing until this salesperson's markets are there", async () => {
  await store.edit(HUANG);
  // The markets answer is held back and then refused, so the first confirm meets a running load
  // and the second a failed one.
  const slow = server.fault(MARKETS, { ...BUSY, hold: true });
  const opening = store.edit(CHEN);
  expect(store.marketList).toEqual([]);
  await confirm();
  slow.release();
  await opening;
  await confirm();
  expect(server.requests.filter(({ path }) => path === SAVE)).toEqual([]);

  await store.getMarketList(CHEN);
  store.draft?.toggle(NORTH);
  await confirm();
  expect(saved(CHEN)).toEqual({ targetNum: 12, marketIds: [EAST, WEST, NORTH] });
});

it("a save keeps what another manager has changed since the list was loaded", async () => {
  patrolsOf(server.world).set(CHEN, { targetNum: 20, marketIds: [EAST, WEST, NORTH] });
  // The reload fails, so the draft still has the old target 12; saving it would undo the other
  // manager's 20.
  server.fault(LIST, BUSY);
  await store.edit(CHEN);
  await confirm();
  expect(saved(CHEN)?.targetNum).toBe(20);

  server.fault(LIST, { envelope: { code: 0, data: { total: 8 } } });
  await store.getMarketList(CHEN);
  await confirm();
  expect(saved(CHEN)?.targetNum).toBe(20);

  await store.getMarketList(CHEN);
  store.draft?.toggle(EAST);
  await confirm();
  expect(saved(CHEN)).toEqual({ targetNum: 20, marketIds: [WEST, NORTH] });

  // The target is typed before the settings arrive: 15 stays, while the ticks come from the
  // server.
  const opening = store.edit(CHEN);
  store.draft?.setTarget("15");
  await opening;
  await confirm();
  expect(saved(CHEN)).toEqual({ targetNum: 15, marketIds: [WEST, NORTH] });
});

it("a refusal with a positive code isn't taken for an empty list of markets", async () => {
  server.fault(MARKETS, { envelope: { code: 7, msg: "无权限" } });
  await store.edit(CHEN);
  await confirm();
  expect([toast.current?.text, saved(CHEN)?.marketIds]).toEqual(["无权限", [EAST, WEST]]);
});

it("only markets of other salespeople count as taken", async () => {
  await store.edit(CHEN);
  // EAST belongs to the second salesperson as well, WEST to the edited one alone.
  expect(store.checkedMarkets).toContain(EAST);
  expect(store.checkedMarkets).not.toContain(WEST);
});

it("a failed save keeps the drawer and its input; a successful one shows when it reopens", async () => {
  await store.edit(CHEN);
  store.draft?.reset();
  server.fault(SAVE, BUSY);
  await confirm();
  expect([toast.current?.text, close.mock.calls.length]).toEqual(["服务繁忙", 0]);

  // Holds the reload that follows the save, so that at first the saved values can come only from
  // the store's own update of the row.
  server.fault(LIST, { hold: true });
  await confirm();
  expect([toast.current?.text, close.mock.calls.length]).toEqual(["保存成功", 1]);
  expect(saved(CHEN)).toEqual({ targetNum: 0, marketIds: [] });
  await store.edit(CHEN);
  expect([store.draft?.target, store.draft?.isSelect(EAST)]).toEqual(["0", false]);
});

it("a slow save is sent once, and doesn't close a drawer that was opened meanwhile", async () => {
  await store.edit(CHEN);
  const slow = server.fault(SAVE, { hold: true, lasting: true });
  const saving = confirm();
  // This second confirm meets the running save and returns without a request.
  await confirm();
  await store.edit(HUANG);
  expect(store.canSave).toBe(false);
  slow.release();
  await saving;
  // One request was sent, and close wasn't called because the store has another draft by now.
  expect([slow.hits, close.mock.calls.length, store.canSave]).toEqual([1, 0, true]);
});
