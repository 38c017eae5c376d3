/*
 * Drives the editor store with injected save and read functions, so that a case decides what the
 * server answers. The helper starts with tag 9 ticked and adds 10, which leaves a change ready to
 * save. The cases follow a save to success, refusal, a lost answer, a lost right, a closed screen
 * or another login. They check the store's state and who is told: the opener through onSaved, or
 * the sections through the event bus.
 */
import { expect, it, onTestFinished, vi } from "vitest";
import { EventBus, EventTypes } from "@/core/async/events";
import type { saveCrmTags } from "./api";
import { CrmTagEditorStore } from "./CrmTagEditorStore";
import { CrmTagError } from "./CrmTagError";
import { CrmTagSelection } from "./CrmTagSelection";
import type { CrmTagSnapshot } from "./snapshot";

const tag = (id: string, name: string) => ({ id, name, version: 1 });
const snapshot: CrmTagSnapshot = {
  supported: true,
  canEdit: true,
  crmTags: [tag("9", "大vip")],
  catalog: [tag("9", "大vip"), tag("10", "新款"), tag("11", "补单")],
  version: 3,
  catalogVersion: 2,
  tagScopeRef: `crm-tag-scope-v1:${"a".repeat(64)}`,
};

/** An editor in which one more tag is ticked. */
function editor() {
  // An object, so that a case can end the login after the store has been built: isCurrent reads it
  // anew at each call.
  const login = { isCurrent: true };
  const save = vi.fn<typeof saveCrmTags>(async () => snapshot);
  const [onSaved, changed] = [vi.fn(), vi.fn()];
  // What addListener returns runs when the test ends, so that the listener doesn't outlast its
  // case on the shared bus.
  onTestFinished(EventBus.addListener(EventTypes.CRM_TAGS_CHANGED, changed));
  const store = new CrmTagEditorStore(
    {
      initial: new CrmTagSelection(snapshot, "42"),
      wxContactId: "42",
      sessionId: "s",
      phoneSn: "SN",
      isCurrent: () => login.isCurrent,
      onSaved,
    },
    { save, read: async () => ({ ...snapshot, crmTags: [], version: 4 }) },
  );
  store.selection.toggle("10");
  return { store, save, onSaved, changed, login };
}

it("saves only a changed set of tags, one save at a time", async () => {
  const { store, save, onSaved } = editor();
  // Unticks 10, takes 9 off and puts it back, and ignores an id that the catalog lacks. That
  // leaves 9 alone, as in the snapshot, so nothing has changed.
  for (const id of ["10", "9", "9", "unknown"]) store.selection.toggle(id);
  await store.save();
  expect(save).not.toHaveBeenCalled();

  store.selection.toggle("10");
  // The first call sets busy before it waits. The second save then stops at canSave, and the
  // refresh at the check in run.
  await Promise.all([store.save(), store.save(), store.refresh()]);
  expect(save).toHaveBeenCalledOnce();
  // Ids are sorted as text, so "10" comes before "9" although it was ticked later.
  expect(save.mock.calls[0]?.[0]).toMatchObject({ tagIds: ["10", "9"], expectedVersion: 3 });
  expect(onSaved).toHaveBeenCalledExactlyOnceWith(snapshot);
});

it("repeats one submission until a tag is ticked", async () => {
  const { store, save } = editor();
  save.mockRejectedValue(new Error("网络不给力，请重试"));
  await store.save();
  await store.save();
  // The second tick restores the same set, but each tick drops the pending submission, so the
  // third save gets a new request id.
  for (const id of ["11", "11"]) store.selection.toggle(id);
  await store.save();
  const [first, second, third] = save.mock.calls.map(([submission]) => submission);
  expect(second).toBe(first);
  expect(third?.requestId).not.toBe(first?.requestId);
});

it.each([
  [new CrmTagError(-1410, "已变化"), { stale: true, locked: false, canSave: false }],
  [new CrmTagError(-1411, "不可用"), { stale: true, locked: false, canSave: false }],
  [new CrmTagError(-1401, "无权限"), { stale: false, locked: true, canSave: false }],
  [new CrmTagError(-14, "请登录"), { stale: false, locked: true, canSave: false }],
  [new CrmTagError(5, "忙"), { stale: false, locked: false, canSave: true }],
  [new Error(), { errorText: "标签未保存，请重试", canSave: true }],
])("keeps the ticks after %s", async (error, state) => {
  const { store, save } = editor();
  save.mockRejectedValue(error);
  await store.save();
  // The state is spread last, so the row whose error has no message expects the fallback text
  // instead.
  expect(store).toMatchObject({ errorText: error.message, busy: false, ...state });
  expect(store.selection.selected).toEqual(["9", "10"]);
});

it("locks when the answer says that the right has gone", async () => {
  const { store, save, onSaved } = editor();
  save.mockResolvedValue({ ...snapshot, canEdit: false });
  await store.save();
  expect(store).toMatchObject({ locked: true, errorText: "当前已无编辑权限，请关闭后重新查看" });
  expect(onSaved).not.toHaveBeenCalled();
});

it("begins anew with the server's tags after a refresh", async () => {
  const { store, save } = editor();
  store.search(" VIP ");
  // " VIP " is trimmed and lowercased to "vip", which the name of tag 9 contains.
  expect(store.matches.map(({ id }) => id)).toEqual(["9"]);
  save.mockRejectedValue(new CrmTagError(-1410, "已变化"));
  await store.save();
  await store.refresh();
  expect(store).toMatchObject({ stale: false, searchText: "", errorText: "", chipsOff: false });
  expect(store.selection).toMatchObject({ selected: [], snapshot: { version: 4 } });
});

it.each([
  ["no answer", new Error("网络不给力，请重试"), 1],
  ["an answer that can't be read", new CrmTagError(-1411, "不可用"), 1],
  ["a refusal", new CrmTagError(-1410, "已变化"), 0],
])("tells the sections about a save that may have happened: %s", async (_name, error, told) => {
  const { store, save, changed } = editor();
  save.mockRejectedValue(error);
  await store.save();
  // While the editor is open an uncertain save is only remembered; dispose is what announces it.
  expect(changed).not.toHaveBeenCalled();
  store.dispose();
  expect(changed).toHaveBeenCalledTimes(told);
});

it("tells the sections about a save that ends after its screen has gone", async () => {
  const { store, onSaved, changed } = editor();
  const saving = store.save();
  // Nothing is known of the save yet, so dispose itself emits nothing. The one event comes when
  // the answer finds the editor closed.
  store.dispose();
  await saving;
  expect(onSaved).not.toHaveBeenCalled();
  expect(changed).toHaveBeenCalledOnce();
});

it("drops what arrives under another login", async () => {
  const { store, onSaved, changed, login } = editor();
  const saving = store.save();
  login.isCurrent = false;
  await saving;
  expect(onSaved).not.toHaveBeenCalled();
  expect(changed).not.toHaveBeenCalled();
});
