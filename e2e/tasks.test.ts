/*
 * Runs the employee's to-do list in a browser against a simulated server whose world the tests
 * change directly. A test shapes the task list and starts the app. It then acts through the page
 * or the simulated phone, and checks what the page shows and often the `effects` recorded on a
 * task. Those task objects belong to the running world, so changing one in place changes what the
 * server can answer next, and `taskChanged` marks such a change for the polls. Faults hold, refuse
 * or delay a path, which fixes the order of events that would otherwise race. Some scenarios are
 * repeated over task modes or over `VIEWS`.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { buyersOf } from "../server/world/contacts";
import { arrangeToday, changePlan } from "../server/world/plan";
import { PHONES } from "../server/world/sessions";
import {
  addTask,
  deskOf,
  giveRenkaProfile,
  holderOf,
  type NewTask,
  openTasks,
  removeAllTasks,
  removeTask,
  setTaskMode,
  type Task,
  taskChanged,
  withholdTasks,
} from "../server/world/tasks";
import { expect, test } from "./fixtures";
import { button, pressedOnce } from "./locators";
import { first } from "./samples";

const CONTEXT = "/api/workphone/tab/task/context";
const LIST = "/api/workphone/tab/task/list";
const VERSIONS = "/api/workphone/ai-task/snapshot/version";
const COMPLETE = "/api/workphone/ai-task/complete";

/** The app polls about every three seconds, and less often after failures. */
const POLL = { timeout: 20_000 };

/**
 * The anchors keep other test ids that start with "ai-task", such as the category options, out of
 * the count.
 */
const cards = (page: Page) => page.getByTestId(/^ai-task(-purchase-order)?-card$/);
const cardWith = (page: Page, hasText: string) => cards(page).filter({ hasText });
/**
 * Paths are compared whole, so a count for `COMPLETE` leaves out the requests to its "/receipt"
 * path.
 */
const calls = ({ requests }: WorkPhoneServer, ...paths: string[]) =>
  requests.filter(({ path }) => paths.includes(path)).length;
/**
 * Reads the world anew at each call, so a length taken before a completion differs from one taken
 * after it.
 */
const tasksOf = ({ world }: WorkPhoneServer) => openTasks(world, holderOf(world, PHONES.first));

/**
 * `more` is spread last and replaces whole properties. A `card` passed in it therefore drops
 * `taskReason` instead of merging with it, and a `staffId` in it gives the task to somebody else.
 */
function add({ world }: WorkPhoneServer, taskReason: string, more: Partial<NewTask> = {}) {
  const staffId = holderOf(world, PHONES.first);
  return addTask(world, { staffId, taskType: "repurchase", card: { taskReason }, ...more });
}

/** Replaces the sample day with "第1件事" at the top, and so on. */
function onlyTasks(server: WorkPhoneServer, count: number) {
  // The sample tasks go first, so that counts and positions in a test depend on its own tasks
  // alone.
  removeAllTasks(server.world, PHONES.first);
  // Tasks are added from the highest number down, because the latest one added stands at the top.
  // With a count of 3 the order of adding is 第3件事, 第2件事, 第1件事. Reversing the array then makes it
  // match the screen, so `tasks[n]` is the card numbered n + 1.
  return Array.from({ length: count }, (_, n) => add(server, `第${count - n}件事`)).reverse();
}

/**
 * Changes the serial number that the phone reports. Tests that start the app with it arrange the
 * world of `PHONES.quenda`, while `tasksOf` and the default of `add` still refer to
 * `PHONES.first`.
 */
const onQuendaPhone = {
  phone: (phone: Window["workPhone"]) => phone.answer("SNModule", "getSN", "WP2026A0007"),
};

/**
 * Scrolls with the wheel until the text is rendered and in view. Cards far from the viewport
 * aren't in the page, so a plain scroll to the element would have nothing to find. A negative step
 * searches upwards.
 */
async function scrollTo(page: Page, text: string, step = 500): Promise<void> {
  // Wheel events go to whatever is under the pointer, so it has to be over the list first.
  await page.mouse.move(200, 500);
  await expect(async () => {
    const target = page.getByText(text, { exact: true }).first();
    // The short timeout lets an attempt fail quickly when the element is replaced while the list
    // moves. `toPass` then looks it up again.
    if (await target.count()) await target.scrollIntoViewIfNeeded({ timeout: 300 });
    else await page.mouse.wheel(0, step);
    // Fails while the target is still missing or outside the view, which is what makes the loop
    // take another step.
    await expect(target).toBeInViewport({ timeout: 200 });
  }).toPass({ intervals: [50] });
}

test("the employee works a purchase order: WeChat, a call, its message, and done", async ({
  page,
  phone,
  server,
}) => {
  // Picked before the app starts, and kept because the object still shows its effects after the
  // card has left the list.
  const order = first(tasksOf(server).filter((one) => one.taskType === "customer_purchase_order"));
  const friend = first(
    server.world.contacts.filter((one) => one.wxContactId === order.wxContactId),
  );
  await phone.startApp();
  await expect(button(page, `全部，${tasksOf(server).length}项`)).toBeVisible();
  await button(page, "筛选任务分类").click();
  await page.getByTestId("ai-task-category-option-purchaseOrder").click();
  // The choice must also bring the button of the chosen category into view, not merely select it.
  await expect(button(page, "拿货开单，3项")).toBeInViewport({ ratio: 0.9 });
  await expect(page.getByText(/^其中\d+条商品信息由图片识别/)).toBeVisible();

  const card = cardWith(page, friend.alias);
  await card.getByRole("button", { name: "打开微信联系客户" }).click();
  await card.getByRole("button", { name: "拨打客户电话" }).click();
  // Compares the whole list of opened addresses, so an extra or repeated call fails as well as a
  // wrong order.
  await expect
    .poll(async () => (await phone.calls("System", "openUrl")).map(({ args }) => args[0]))
    .toEqual(["weixin://", `tel:${friend.mobile}`]);

  await card.getByRole("button", { name: /^查看第2条拿货明细/ }).click();
  await expect(page.getByText("已定位到拿货原文 2")).toBeVisible();
  // The back event closes the chat again, otherwise the card's buttons below couldn't be reached.
  await phone.emit("hardwareBackPress");

  // Holding the answer keeps the button in its submitting state long enough for a second tap. That
  // tap is forced, because Playwright would otherwise wait for the button to become enabled.
  const slow = server.fault(COMPLETE, { hold: true });
  await card.getByRole("button", { name: "已开单" }).click();
  // A second tap neither sends again nor falls through to the card.
  await button(page, "提交中…").click({ force: true });
  slow.release();
  await expect(page.getByText(`${friend.alias}已开单`)).toBeVisible();
  await expect(card).toHaveCount(0);
  await expect(button(page, "拿货开单，2项")).toBeVisible();
  // A single entry shows that the second tap caused no further completion on the server.
  expect(order.effects).toEqual(["complete"]);
});

test("completion items are confirmed one by one, and the chat opens at their message", async ({
  page,
  phone,
  server,
}) => {
  const task = first(tasksOf(server).filter(({ subType }) => subType === "售后跟进"));
  // With the other tasks gone, the button lookups below, which aren't limited to a card, can't hit
  // another task.
  for (const other of tasksOf(server)) if (other !== task) removeTask(server.world, other);
  await phone.startApp();
  await button(page, "需补单").click();
  await page.getByTestId("completion-item-sales-0").click();
  await expect(page.getByText("已完成 · 了解销售情况")).toBeVisible();
  // Two entries, one for each confirmed item. Confirming items is recorded as progress, not as
  // "complete".
  expect(task.effects).toEqual(["progress", "progress"]);

  await button(page, "查看聊天原文").last().click();
  await expect(page.getByText("已定位到处理次品")).toBeVisible();
});

// Both modes must behave alike towards the employee, so the same two scenarios run in each.
for (const mode of ["GOVERNED_MVR", "UNIFIED_V1"] as const) {
  test(`${mode}: tasks that the server adds or removes change the list without a pull`, async ({
    page,
    phone,
    server,
  }) => {
    // Set before the app starts, so that its first load already uses this mode.
    setTaskMode(server.world, PHONES.first, mode);
    // The first of the returned tasks is 第1件事, the top card, whose absence is checked at the end.
    const gone = first(onlyTasks(server, 8));
    await phone.startApp();
    await expect(page.getByText("第1件事")).toBeVisible();
    add(server, "新来的事");
    await expect(page.getByText("新来的事")).toBeInViewport(POLL);
    // The fault isn't lasting, so the app meets a refused list request around the removal and has
    // to recover without the employee's help.
    server.fault(LIST, { envelope: { code: -1, msg: "忙" } });
    removeTask(server.world, gone);
    // Eight tasks plus the new one minus the removed one make eight again. The number alone would
    // also fit the start, so the two checks after it tell which tasks are left.
    await expect(button(page, "全部，8项")).toBeVisible(POLL);
    await expect(page.getByText("第2件事")).toBeVisible();
    await expect(page.getByText("第1件事")).toHaveCount(0);
  });

  test(`${mode}: a completion whose answer never came is settled after a restart`, async ({
    page,
    phone,
    server,
  }) => {
    setTaskMode(server.world, PHONES.first, mode);
    const task = first(onlyTasks(server, 1));
    await phone.startApp();
    // The hold is never released: the server carries out the completion, but the page gets no
    // answer to it.
    server.fault(COMPLETE, { hold: true });
    await button(page, "标记完成").click();
    // The reload must wait until the server has recorded the completion, or it could abort the
    // request before it arrives.
    await expect.poll(() => task.effects).toEqual(["complete"]);
    await page.reload();
    await expect(page.getByRole("heading", { name: "今天已完成 1 项任务" })).toBeVisible();
    // After the restart the app asks once for the receipt instead of completing again, which the
    // unchanged effects confirm.
    await expect.poll(() => calls(server, `${COMPLETE}/receipt`)).toBe(1);
    expect(task.effects).toEqual(["complete"]);
  });
}

test("a task that changed just before the press is refreshed, and can then be completed", async ({
  page,
  phone,
  server,
}) => {
  const task = first(onlyTasks(server, 1));
  await phone.startApp();
  await expect(page.getByText("第1件事")).toBeVisible();
  // Holding the version poll keeps the app from learning of the change before the press. The hold
  // is lasting, so a later poll can't give it away either.
  const unaware = server.fault(VERSIONS, { hold: true, lasting: true });
  // The change may only happen once a poll is caught, otherwise an earlier answer could already
  // contain it.
  await expect.poll(() => unaware.hits, POLL).toBe(1);
  taskChanged(server.world, task);
  // This press is made with the outdated version. It refreshes the task instead of completing it,
  // so a second press is needed and the effects end with one completion.
  await button(page, "标记完成").click();
  await expect(page.getByText("任务版本已更新", { exact: true })).toBeVisible();
  await button(page, "标记完成").click();
  await expect(page.getByText("已标记完成")).toBeVisible();
  expect(task.effects).toEqual(["complete"]);
});

/**
 * Each entry pairs a name for the test title with a function that switches the world to that view.
 * The function has to run before the app starts; for today's tasks there is nothing to switch.
 */
const VIEWS: [string, (server: WorkPhoneServer) => unknown][] = [
  ["today's tasks", () => undefined],
  ["unified tasks", ({ world }) => setTaskMode(world, PHONES.first, "UNIFIED_V1")],
  ["the plan", ({ world }) => changePlan(world, PHONES.first, { defaultView: "NEW" })],
];
for (const [view, choose] of VIEWS) {
  test(`a double tap in ${view} completes only one customer's task`, async ({
    page,
    phone,
    server,
  }) => {
    const now = server.world.now();
    const tasks = onlyTasks(server, 4);
    // Done for every view, so that one setup also fills the plan.
    for (const task of tasks) arrangeToday(server.world, task);
    choose(server);
    const tapAt = async (ms: number) => {
      // A fixed time stops the page's `Date` while its timers go on. The app therefore sees
      // exactly 0, 250 and 1000 ms between taps, however slow the test machine is.
      await page.clock.setFixedTime(now + ms);
      await button(page, "标记完成").first().click();
    };
    await page.clock.setFixedTime(now);
    await phone.startApp();
    await expect(page.getByText("第1件事")).toBeVisible();
    // The next customer's button moves under the finger.
    const pressed = pressedOnce(button(page, "标记完成").first(), "第1件事", false);
    await tapAt(0);
    expect(await pressed).toBeUndefined();
    // A quarter of a second after the first tap the button belongs to the next customer, and the
    // tap must be ignored. Three buttons remain of four, not two.
    await tapAt(250);
    await expect(button(page, "标记完成")).toHaveCount(3);
    // One second after the first tap the press counts as intended and completes 第2件事, hence the
    // effect counts 1, 1, 0, 0.
    await tapAt(1000);
    await expect(page.getByText("第2件事")).toHaveCount(0);
    expect(tasks.map(({ effects }) => effects.length)).toEqual([1, 1, 0, 0]);
  });
}

test("a touch never lands on a task that has just arrived, but at once on a chosen category's", async ({
  page,
  phone,
  server,
}) => {
  onlyTasks(server, 2);
  await phone.startApp();
  await expect(page.getByText("第1件事")).toBeVisible();
  // A locator is resolved again at each use, so this is whichever button is first at that moment,
  // not the one of 第1件事.
  const done = button(page, "标记完成").first();
  const pressed = pressedOnce(done, "新来的事", true);
  // Its type keeps the new task out of 复购经营, which therefore still counts two tasks below and
  // doesn't contain the new card.
  add(server, "新来的事", { taskType: "activation" });
  expect(await pressed).toBeUndefined();

  // Waits until the cards accept touches again, so that the second part doesn't measure the pause
  // caused by the arrival.
  await expect(done).toHaveCSS("pointer-events", "auto");
  const chosen = pressedOnce(done, "新来的事", false);
  await button(page, "复购经营，2项").click();
  // A list that the employee has just chosen reacts at once: the press reaches a button, where
  // after the arrival it reached none.
  expect(await chosen).toBe("标记完成");
});

test("nothing is polled in the background, offline or on another tab", async ({
  page,
  phone,
  server,
  context,
}) => {
  // The phone's clock runs minutes ahead here, which must not take it into another day.
  const morning = Date.parse("2026-03-05T10:00:00+08:00");
  // Server and page start from the same fixed morning, so the time skipped below stays within one
  // day for both.
  server.world.now = () => morning;
  onlyTasks(server, 1);
  await page.clock.install({ time: morning });
  let asked = 0;
  // Counted in the browser rather than at the server, because a request attempted offline never
  // reaches the server but must be noticed too.
  page.on("request", (request) => {
    if ([CONTEXT, VERSIONS, LIST].some((path) => request.url().includes(path))) asked += 1;
  });
  await phone.startApp();
  await expect(page.getByText("第1件事")).toBeVisible();

  // Each entry holds the text of a task that arrives meanwhile, the way to leave, and the way to
  // return.
  const absences: [string, () => Promise<unknown>, () => Promise<unknown>][] = [
    ["在后台时来的事", phone.leave, phone.comeBack],
    ["断网时来的事", () => context.setOffline(true), () => context.setOffline(false)],
    ["看数据时来的事", () => button(page, "数据").click(), () => button(page, "待办").click()],
  ];
  for (const [reason, leave, comeBack] of absences) {
    await leave();
    // Gives requests that were already due a moment to go out before the count is taken.
    await page.clock.runFor(1000);
    const before = asked;
    add(server, reason);
    await page.clock.runFor(10_000);
    // `runFor` fires the timers as often as they fall due, while `fastForward` jumps ahead and
    // fires due timers at most once. Together they cover steady polling and a long absence.
    await page.clock.fastForward(120_000);
    expect(asked, reason).toBe(before);
    await comeBack();
    // The task that came during the absence must turn up after the return, so polling has really
    // started again.
    await expect(page.getByText(reason)).toBeVisible(POLL);
  }
});

test("of 2,000 tasks few are in the page, and only what changed re-renders", async ({
  page,
  phone,
  server,
}) => {
  onlyTasks(server, 2000);
  // React reports every render to its developer tools.
  await page.addInitScript(() => {
    // Runs in the page before its own scripts. It can't use variables of the test, so the results
    // are left on `window` for `takeDrawn`.
    const drawn = { commits: 0, cards: [] as string[] };
    // React creates a new props object when an element is rendered again and keeps the old one
    // when it is skipped. A props object not seen before therefore means a fresh render.
    const seen = new WeakSet<object>();
    interface Fiber {
      child: Fiber | null;
      sibling: Fiber | null;
      stateNode: unknown;
      memoizedProps: object | null;
    }
    // Follows siblings in the loop and children by recursion, so the call depth grows with the
    // depth of the tree and not with the number of cards.
    const look = (fiber: Fiber | null) => {
      for (let one = fiber; one; one = one.sibling) {
        const { stateNode: element, memoizedProps: props } = one;
        const isCard = element instanceof HTMLElement && element.dataset.testid === "ai-task-card";
        // The search ends at a card, since its own element is enough to tell whether the card was
        // rendered.
        if (!isCard) look(one.child);
        else if (props && !seen.has(props)) {
          seen.add(props);
          drawn.cards.push(element.textContent ?? "");
        }
      }
    };
    // React looks for this global when it loads, so it must exist by then. `inject` returns an id
    // for the renderer, and `onCommitFiberRoot` is called after each commit.
    const hook = {
      supportsFiber: true,
      inject: () => 1,
      onCommitFiberRoot(_: number, root: { current: Fiber }) {
        drawn.commits += 1;
        look(root.current);
      },
    };
    Object.assign(window, { __REACT_DEVTOOLS_GLOBAL_HOOK__: hook, drawn });
  });
  const takeDrawn = () =>
    page.evaluate(() => {
      const { drawn } = window as unknown as { drawn: { commits: number; cards: string[] } };
      // Takes the texts out of the shared array and then resets the counter, so each check sees
      // only what was drawn since the previous one.
      const taken = { commits: drawn.commits, cards: drawn.cards.splice(0) };
      drawn.commits = 0;
      return taken;
    });
  // Waits for one more version request to reach the server. It counts requests, not answers, so
  // the effect of that poll may still be on its way.
  const nextPoll = async () => {
    const polls = calls(server, VERSIONS);
    await expect.poll(() => calls(server, VERSIONS), POLL).toBeGreaterThan(polls);
  };

  // Triples the test's timeout, as several polls have to pass.
  test.slow();
  await phone.startApp();
  await expect(page.getByText("第1件事")).toBeVisible();
  await nextPoll();
  await nextPoll();
  // Shows that the hook does record cards. Without this, the empty result expected next could
  // simply come from a hook that React never called.
  expect((await takeDrawn()).cards).not.toEqual([]);
  await nextPoll();
  // A poll that brings nothing new must not lead to a single commit, even one without cards.
  expect(await takeDrawn()).toEqual({ commits: 0, cards: [] });

  add(server, "新来的事", { taskType: "activation" });
  await expect(page.getByText("新来的事")).toBeVisible(POLL);
  // The text of the one drawn card is its reason followed by its button. The cards pushed down by
  // it aren't rendered again.
  expect((await takeDrawn()).cards).toEqual(["新来的事标记完成"]);

  const slow = server.fault(COMPLETE, { hold: true });
  const second = cardWith(page, "第2件事").getByRole("button");
  // The arrival has just blocked touches for a moment, and a press during that time would be lost.
  await expect(second).toHaveCSS("pointer-events", "auto");
  await second.click();
  await expect(button(page, "提交中…")).toBeVisible();
  expect((await takeDrawn()).cards).toEqual(["第2件事提交中…"]);
  slow.release();
  // 2000 tasks plus the new one minus the completed one.
  await expect(button(page, "全部，2000项")).toBeVisible();

  await scrollTo(page, "第90件事", 900);
  // Even after scrolling past ninety cards, those left behind have been taken out of the page.
  expect(await cards(page).count()).toBeLessThan(30);
});

for (const [view, choose] of VIEWS) {
  test(`the card that is being read in ${view} stays in its place while others come and go`, async ({
    page,
    phone,
    server,
  }) => {
    const tasks = onlyTasks(server, 71);
    for (const task of tasks) arrangeToday(server.world, task);
    choose(server);
    await phone.startApp();
    await scrollTo(page, "第45件事", 900);
    const read = page.getByText("第45件事", { exact: true });
    // The full box is kept, so a shift of the card or a change of its size shows up in the
    // comparisons below.
    const place = await read.boundingBox();

    // Index 45 is 第46件事, the card right below the one being read. Its text can change in view
    // without being the card that is measured.
    const changed = tasks[45] as Task;
    const newTask = () =>
      arrangeToday(server.world, add(server, "新来的事", { taskType: "activation" }));
    // Also so many that no rendered card is left, with as many rows as before.
    for (const [change, mark] of [
      [() => removeTask(server.world, first(tasks)), "少了一件"],
      [() => Array.from({ length: 8 }, newTask), "多了八件"],
    ] as const) {
      change();
      // The new text on the neighbour is a signal: once it is visible, the changed list has been
      // applied and the position can be measured.
      changed.card.taskReason = mark;
      taskChanged(server.world, changed);
      await phone.leave();
      await phone.comeBack();
      await expect(page.getByText(mark)).toBeVisible(POLL);
      expect(await read.boundingBox()).toEqual(place);
    }

    // Another category begins at its top, even with the card in view on its first page.
    await scrollTo(page, "第12件事", -900);
    // Delays the answer for the new category, so the list has to start at its top although the
    // content comes later.
    server.fault(LIST, { delay: 60 });
    await button(page, /^复购经营，/).click();
    // 第1件事 was removed above, so 第2件事 is the first repurchase task left.
    await expect(page.getByText("第2件事")).toBeInViewport();
    arrangeToday(server.world, add(server, "最新的事"));
    await phone.leave();
    await phone.comeBack();
    // At the top the rule is reversed: a new card must show itself there instead of being kept out
    // of view above the held position.
    await expect(page.getByText("最新的事")).toBeInViewport(POLL);
  });
}

for (const [view, choose] of VIEWS) {
  test(`the next card in ${view} stays in its place when the one at the edge leaves or moves`, async ({
    page,
    phone,
    server,
  }) => {
    const tasks = onlyTasks(server, 30);
    for (const task of tasks) arrangeToday(server.world, task);
    choose(server);
    const card = (reason: string) => page.getByText(reason, { exact: true });
    // Rounded to whole pixels, so that fractions from scrolling don't fail the comparisons.
    const placeOf = async (reason: string) =>
      Math.round((await card(reason).boundingBox())?.y ?? Number.NaN);
    /** Scrolls until little more than the card's button is left below the edge. */
    const cutOff = async (reason: string) => {
      await scrollTo(page, reason, 300);
      await expect(async () => {
        // Waits until nothing moves any more.
        await card(reason).scrollIntoViewIfNeeded();
        // Brings the text to 100 pixels from the top of the viewport. At 340 the wheel moves by
        // 240 and the attempt fails on purpose; the next one measures 0 and passes.
        const away = (await placeOf(reason)) - 100;
        if (away !== 0) await page.mouse.wheel(0, away);
        expect(away).toBe(0);
      }).toPass({ intervals: [200] });
    };
    const complete = async (reason: string) => {
      // On the ancestor axis, [1] is the nearest match, so this is the smallest element that holds
      // both the reason and a completion button: the card itself.
      const whole = card(reason).locator("xpath=ancestor::*[.//*[.='标记完成']][1]");
      // Just after another card has left, a press is ignored.
      await expect(async () => {
        // If an earlier attempt has already removed the card, only the check is repeated, without
        // another press.
        if (await card(reason).count()) await button(whole, "标记完成").click({ timeout: 500 });
        await expect(card(reason)).toHaveCount(0, { timeout: 1000 });
      }).toPass();
    };

    await phone.startApp();
    await expect(card("第1件事")).toBeVisible();
    // Measured before scrolling: this is where the first card stands when the list is at its
    // start.
    const top = await placeOf("第1件事");
    await cutOff("第1件事");
    let place = await placeOf("第2件事");
    await complete("第1件事");
    // The second card becomes the first, and the list can't begin lower than `top`. If it stood at
    // 260 with `top` at 210 it has to move up to 210; if it stood at 150 it stays there.
    await expect.poll(() => placeOf("第2件事")).toBe(Math.min(place, top));

    await cutOff("第8件事");
    place = await placeOf("第9件事");
    // A card arriving above at about the same time must not shift the place either. The total is
    // 30 − 1 + 1 − 1 = 29.
    arrangeToday(server.world, add(server, "新来的事", { taskType: "activation" }));
    await complete("第8件事");
    await expect(button(page, "全部，29项")).toBeVisible();
    expect(await placeOf("第9件事")).toBe(place);

    // The server moves the card at the edge by one place, then far down.
    const order = deskOf(server.world, holderOf(server.world, PHONES.first)).tasks;
    // Indexes 9 and 11 are 第10件事 and 第12件事. Moving the first by one place passes 第11件事 but not the
    // card being measured.
    const [moving, next] = [tasks[9] as Task, tasks[11] as Task];
    for (const [places, mark] of [
      [1, "晚一点"],
      [15, "晚得多"],
    ] as const) {
      await cutOff("第10件事");
      // Read from the object because its text changes in each round: 第12件事 in the first, 晚一点 in
      // the second.
      place = await placeOf(String(next.card.taskReason));
      const from = order.indexOf(moving);
      // The inner `splice` runs first and takes the card out, so the insertion index refers to the
      // shortened list. In A, B, C with `from` 0 and one place, B, C is left and A goes in at 1,
      // giving B, A, C.
      order.splice(from + places, 0, ...order.splice(from, 1));
      next.card.taskReason = mark;
      taskChanged(server.world, next);
      await phone.leave();
      await phone.comeBack();
      await expect(card(mark)).toBeVisible(POLL);
      expect(await placeOf(mark)).toBe(place);
    }
  });
}

test("a poll changes the last task where it stands, and a pulled list loads the rest again", async ({
  page,
  phone,
  server,
}) => {
  onlyTasks(server, 44);
  await phone.startApp();
  // The end text appears once the last page is loaded, so the last card is then known to the app.
  await scrollTo(page, "已加载全部数据", 1500);
  await expect(page.getByText("第44件事")).toBeVisible();

  const last = first(tasksOf(server).slice(-1));
  last.card.taskReason = "改过的事";
  taskChanged(server.world, last);
  // The card must change in view without further scrolling, which shows that the poll didn't throw
  // the list back to its first page.
  await expect(page.getByText("改过的事")).toBeInViewport(POLL);
  await expect(page.getByText("第44件事")).toHaveCount(0);

  // Goes back to the top, where the list can be pulled down.
  await page.mouse.wheel(0, -30_000);
  await expect(page.getByText("第1件事")).toBeInViewport();
  await phone.pullDown();
  await scrollTo(page, "改过的事", 1500);
  // After the pull the later pages must be loadable again up to the end, not just the first one.
  await scrollTo(page, "已加载全部数据");
});

test("an empty or broken list explains itself, and a malformed card still shows", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const broken = first(onlyTasks(server, 2));
  // The given card replaces the default one, so the empty reason is dropped. Its fields have types
  // that a card wouldn't normally have: an object, an array and a number in place of text.
  add(server, "", { card: { nickname: {}, taskReason: "怪卡片", bizData: [1], tagText: 5 } });
  withholdTasks(world, PHONES.first, "BINDING_REFRESH");
  const refused = server.fault(CONTEXT, { envelope: { code: -1, msg: "忙" }, lasting: true });
  await phone.startApp();
  await expect(page.getByText("任务状态暂不可用，点击重试")).toBeVisible();
  // From here the context is answered again, and the next poll replaces the failure with the
  // reason for the withheld tasks, without a tap on retry.
  refused.end();
  await expect(page.getByText("绑定关系更新中")).toBeVisible(POLL);

  withholdTasks(world, PHONES.first, undefined);
  await phone.pullDown();
  // The exact text shows that the malformed fields are left out, while the reason and the button
  // remain.
  await expect(cardWith(page, "怪卡片")).toHaveText("怪卡片标记完成");

  // The change isn't announced through `taskChanged`; the pull fetches the list anyway.
  broken.card.category = "UNKNOWN";
  await phone.pullDown();
  await expect(page.getByText("任务生成遇到问题")).toBeVisible();
  // One card of an unknown category replaces the whole list by the error, although the other two
  // could be shown.
  await expect(cards(page)).toHaveCount(0);
});

test("the legacy list tells a failure from a day without work, and ticks what is done", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  removeAllTasks(world, PHONES.quenda);
  const staffId = holderOf(world, PHONES.quenda);
  const { wxContactId } = first(buyersOf(world, staffId));
  // The staff member must be given here, because `add` would otherwise give the task to the holder
  // of the first phone.
  const task = add(server, "该补货了", { staffId, wxContactId });
  await phone.startApp(onQuendaPhone);
  await expect(page.getByText("暂无任务")).toBeVisible();

  // Refuses one list request, so the reload further down succeeds without ending the fault.
  server.fault(LIST, { envelope: { code: -1, msg: "服务器忙" } });
  await page.getByRole("tab", { name: "成交经营" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "确定" }).click();
  await expect(page.getByText("页面出错了！")).toBeVisible();
  // A failed load must not look like a day without work.
  await expect(page.getByText("暂无任务")).toHaveCount(0);

  await button(page, "点击重新加载").click();
  await button(page, "标记完成").click();
  // This list keeps a completed task as a disabled button, unlike the newer lists, where the card
  // leaves.
  await expect(button(page, "已完成")).toBeDisabled();
  expect(task.effects).toEqual(["complete"]);
});

test("a new contract brings its own categories: the boss's names, then Renka's", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp(onQuendaPhone);
  await expect(page.getByRole("tab", { name: "未成交跟进" })).toBeVisible();

  // The contract changes while the app is running. The long timeout of the next click gives the
  // app time to notice it.
  setTaskMode(server.world, PHONES.quenda, "UNIFIED_V1");
  await button(page, "清库存，1项").click(POLL);
  await expect(cards(page)).toHaveCount(1);
  await button(page, "复制微信昵称并搜索").click();
  await expect(page.getByText("微信昵称已复制")).toBeVisible();

  giveRenkaProfile(server.world, PHONES.quenda);
  await button(page, /^客户回访，/).click(POLL);
  await button(page, "C 类拿货后回访").click();
  // An array checks the number of cards as well as their texts, so here exactly one card may be
  // left.
  await expect(cards(page)).toHaveText([/第 3 天 · 询问是否收到货/]);
  await button(page, /^沉睡激活，/).click();
  await expect(cards(page)).toHaveText([/拿了 \d+ 件，金额 ¥[\d,]+/, /合计 [\d,]+ 件，共 ¥[\d,]+/]);
  await button(page, "查看原文不可用，查看原因").click();
  await expect(page.getByText("尚未添加客户微信")).toBeVisible();
});

test("the demo hides what was completed, although its server forgets it", async ({
  page,
  phone,
  server,
}) => {
  const open = tasksOf(server).length;
  await phone.startApp({ settings: { PRODUCT_ENVIRONMENT: "demo" } });
  const card = cardWith(page, "还没有回复").first();
  // Several cards can share the same reason, so the customer's name is needed to recognise the
  // completed one later.
  const name = await card.getByRole("button", { name: /的好友资料$/ }).textContent();
  await expect(button(page, /^全部/)).toHaveText(`全部${open}`);
  await card.getByRole("button", { name: "标记完成" }).click();
  await expect(page.getByText("已标记完成")).toBeVisible();
  const completed = cardWith(page, "还没有回复").filter({ hasText: name ?? "" });
  await expect(completed).toHaveCount(0);
  // The server still counts the task as open, so the smaller number on the page comes from the app
  // alone.
  expect(tasksOf(server)).toHaveLength(open);
  await expect(button(page, /^全部/)).toHaveText(`全部${open - 1}`);
  // The plan isn't offered: it doesn't know which tasks the demo has completed.
  await expect(cards(page).first()).toBeVisible();
  // An absence check passes at once on a page that is still loading, so it comes after a card is
  // visible.
  await expect(button(page, "体验新版待办")).toHaveCount(0);
});

test("the older to-do list shows its counters, and its cards lead nowhere", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await expect(cards(page).first()).toBeVisible();
  await phone.openRoute("TodoListScreen");
  // The pattern requires a counter above zero.
  await button(page, /^今日联系未建档 [1-9]/).click();
  await expect(button(page, "微信被删好友 0")).toBeVisible();
  const offers = { 推荐客户新款: "activation", 推荐客户补货: "repurchase" };
  for (const [title, type] of Object.entries(offers)) {
    // The expected totals are taken from the world, so they follow the sample day if it changes.
    const { length } = tasksOf(server).filter(({ taskType }) => taskType === type);
    await expect(button(page, `${title} 0/${length}`)).toBeVisible();
  }
});
