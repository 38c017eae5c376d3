/*
 * Checks `TodayView`, its store and `ContractWatch` against a backend that the test creates
 * itself. `opened` starts the app for one phone, builds the view and loads the list once; a test
 * then presses, focuses or changes the category and judges by the toast, the calls of `refresh`
 * and the requests the server has recorded. `server.fault` refuses, holds or cuts a request to
 * bring about late and lost answers. Toast, login and clock are shared by the tests, so the hooks
 * reset the toast and move the clock on.
 */
import { afterEach, beforeEach, describe, expect, it, onTestFinished, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { workPhone } from "@/core/platform/workPhone.web";
import { parseAiTaskContract } from "@/session/api/taskContract";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import { createBackend } from "../../../../server/backend";
import { dayOf } from "../../../../server/businessTime";
import { PHONES } from "../../../../server/world/sessions";
import { changeContract, deskOf, holderOf, setTaskMode } from "../../../../server/world/tasks";
import type { World } from "../../../../server/world/world";
import { ContractWatch } from "./ContractWatch";
import { currentActorScope, TodayView } from "./TodayView";
import { taskCategoryKey, todayOptions } from "./todayCategories";

const LIST = "/api/workphone/tab/task/list";
const CONTEXT = "/api/workphone/tab/task/context";
const COMPLETE = "/api/workphone/ai-task/complete";
const CONFIRM = "/api/workphone/tab/task/plan/progress/confirm";

// The clock stands still in a test. It moves on between tests, so that another card can be pressed.
beforeEach(() => void vi.setSystemTime(Date.now() + 1000));
afterEach(() => toast.show(""));

/**
 * `prepare` changes the server's world before the app starts, so the login, the contract handed to
 * the view and the first load agree with it.
 */
async function opened(phoneSn: string = PHONES.first, prepare?: (world: World) => void) {
  const server = createBackend();
  prepare?.(server.world);
  await startLocalApp(server, phoneSn);
  const view = new TodayView({
    sessionId: CommonStore.user?.sessionId ?? "",
    actorScope: currentActorScope(),
    businessDay: dayOf(server.world.now()),
    taskContract: parseAiTaskContract(
      deskOf(server.world, holderOf(server.world, phoneSn)).contract,
    ),
    onTaskContract() {},
  });
  onTestFinished(() => view.dispose());
  await view.store.reload();
  const refresh = vi.fn(() => view.store.reload().then(() => true));
  return { server, view, store: view.store, refresh };
}

describe("the categories", () => {
  it.each([PHONES.first, PHONES.quenda])("on %s each count what they list", async (phoneSn) => {
    const { view, store, refresh } = await opened(phoneSn, (world) =>
      setTaskMode(world, phoneSn, "UNIFIED_V1"),
    );
    // Options are read once, before the first selection. Reversed, they end with `all`, so the
    // selection after the loop repeats the current category and must not refresh.
    for (const { key, count } of todayOptions(store).reverse()) {
      await view.selectCategory(key, refresh);
      expect([taskCategoryKey(store), store.total]).toEqual([key, count]);
    }
    refresh.mockClear();
    await view.selectCategory("all", refresh);
    expect(refresh).not.toHaveBeenCalled();
  });

  it("follow the provider and the contract", async () => {
    const { store } = await opened(PHONES.quenda, (world) => {
      setTaskMode(world, PHONES.quenda, "UNIFIED_V1");
      changeContract(world, PHONES.quenda, { unrepliedReminderEnabled: false });
    });
    expect(todayOptions(store).map(({ title }) => title)).toEqual(
      "全部 订货会邀约 清库存 邀约客户 拿货开单 履约跟进 新客激活 复购".split(" "),
    );
  });
});

it("the legacy list reloads at focus for another screen's change, not for its own", async () => {
  const { view, store, refresh } = await opened(PHONES.quenda);
  // The press stores the new stamp in `CommonStore` and in the view, so the focus below finds them
  // equal.
  await view.completeTask(store.dataSource[0] ?? {});
  expect(toast.current?.text).toBe("已标记完成");
  view.focus(refresh);
  expect(refresh).not.toHaveBeenCalled();

  // The clock stands still, so the added millisecond makes this stamp differ from the one the view
  // has remembered.
  CommonStore.setLastTaskUpdateTime(Date.now() + 1);
  view.focus(refresh);
  expect(refresh).toHaveBeenCalledOnce();
});

it("the legacy list, which nothing polls, reloads quietly after half a minute in another app", async () => {
  const { server, view, store, refresh } = await opened(PHONES.quenda);
  await view.completeTask(store.dataSource[0] ?? {});
  const loads = () => server.requests.filter(({ path }) => path === LIST).length;
  const before = loads();
  const blur = view.focus(refresh);
  onTestFinished(() => blur?.());
  // Each absence counts from its own departure: 29 seconds are too few, 31 are enough, and the 60
  // together yield just one load more than before.
  for (const seconds of [29, 31]) {
    workPhone.emit("appState", "background");
    vi.setSystemTime(Date.now() + seconds * 1000);
    workPhone.emit("appState", "active");
  }
  await vi.waitFor(() => expect(loads()).toBe(before + 1));
  expect(refresh).not.toHaveBeenCalled();
});

it("a second tap presses nothing on the card that has moved up", async () => {
  const { server, view, store } = await opened();
  const [task = {}] = store.dataSource;
  await view.completeTask(task);
  // Both presses below hit the next card at the same moment as the first, as the clock hasn't
  // moved; neither may reach the server.
  const next = store.dataSource.find((one) => view.canConfirmProgress(one)) ?? {};
  await Promise.all([view.completeTask(next), view.confirmProgress(next, "sales", "transfer")]);
  const writes = server.requests.filter(({ path }) => /\/(complete|confirm)$/.test(path));
  expect(writes.map(({ body }) => body)).toMatchObject([{ opportunityId: task.opportunityId }]);
});

it("in the legacy list, where a completed card stays, each press counts", async () => {
  const { server, view, store } = await opened(PHONES.quenda);
  const [one = {}, other = {}] = store.dataSource;
  await view.completeTask(one);
  await view.completeTask(other);
  const completed = server.requests.filter(({ path }) => path === COMPLETE);
  expect(completed.map(({ body }) => body)).toMatchObject([
    { aiTaskId: one.id },
    { aiTaskId: other.id },
  ]);
});

describe("the loading toast of a completion", () => {
  async function pressed() {
    const { server, view, store, refresh } = await opened();
    const blur = view.focus(refresh);
    // Held, the request has reached the server but gets no answer until `release`, which then
    // delivers a refusal. The loading toast can be examined in between.
    const slow = server.fault(COMPLETE, { hold: true, envelope: { code: -1, msg: "忙" } });
    const completion = view.completeTask(store.dataSource[0] ?? {});
    await vi.waitFor(() => expect(slow.hits).toBe(1));
    expect(toast.current?.kind).toBe("loading");
    return { server, view, blur, slow, completion };
  }

  it("closes when the focus is lost", async () => {
    const { blur } = await pressed();
    blur?.();
    expect(toast.current).toBeNull();
  });

  it("closes when the login changes, and the next employee sees no failure", async () => {
    const { server, view, slow, completion } = await pressed();
    // The order matters: the login changes and the view closes while the request is held, so the
    // refusal arrives under another employee's login.
    await startLocalApp(server, PHONES.seller);
    view.dispose();
    expect(toast.current).toBeNull();
    slow.release();
    await completion;
    expect(toast.current).toBeNull();
  });
});

describe("a progress confirmation", () => {
  async function pressed(cut: "before" | "after") {
    const { server, view, store } = await opened();
    const task = store.dataSource.find((one) => view.canConfirmProgress(one)) ?? {};
    const press = async (method: string) => {
      toast.show("");
      await view.confirmProgress(task, "sales", method);
      return toast.current?.text;
    };
    server.fault(CONFIRM, { cut });
    // Two presses at once with different methods: just one goes out, and by the cut its outcome is
    // unknown to the app.
    await Promise.all([press("transfer"), press("reorder")]);
    const sent = () => server.requests.filter(({ path }) => path === CONFIRM).length;
    expect(sent()).toBe(1);
    return { press, sent };
  }

  it("that never arrived has to be settled before any other", async () => {
    const { press, sent } = await pressed("before");
    // `transfer` is what was sent and left unsettled. Another method is refused without a request;
    // the same one goes out again, which makes two.
    expect(await press("reorder")).toBe("请先核实上一次操作");
    expect(await press("transfer")).toBeUndefined();
    expect(sent()).toBe(2);
  });

  it("whose answer was lost is found by the next press, and an outdated one is refused", async () => {
    const { press, sent } = await pressed("after");
    // The first press is found to have taken effect, so nothing is sent again. `task` still bears
    // the version read at the start, which is why the last press counts as outdated.
    expect(await press("reorder")).toBe("已核实上一次操作，请按最新待办继续处理");
    expect(sent()).toBe(1);
    expect(await press("reorder")).toBe("事项已更新，请核对后再操作");
  });
});

it("an equal contract doesn't replace the held one, and a late failure does nothing", async () => {
  const { server, store } = await opened();
  const given = store.options.taskContract;
  const watch = new ContractWatch(CommonStore.user?.sessionId ?? "", given);
  const refusal = { envelope: { code: 1, msg: "" } };

  server.fault(CONTEXT, refusal);
  watch.refresh();
  await vi.waitFor(() => expect(watch.hasFailed).toBe(true));

  const slow = server.fault(CONTEXT, { ...refusal, hold: true });
  watch.refresh();
  await vi.waitFor(() => expect(slow.hits).toBe(1));
  // The third request succeeds while the second is still held. When the second is refused at last,
  // its answer is out of date and must not set `hasFailed` again.
  watch.refresh();
  await vi.waitFor(() => expect(watch.hasFailed).toBe(false));
  slow.release();
  await store.reload();
  expect(watch.hasFailed).toBe(false);
  expect(watch.contract).toBe(given);
});
