/*
 * Drives VisitSheetStore without a UI against a local app that startLocalApp starts for each test.
 * Sheets opened within one test share the server, the stored drafts and journals, and one set of
 * opener mocks, so a second sheet stands for a reopened or parallel form. Faults cut a request
 * before or after it arrives, or hold it, and the tests then check how a later press or sheet
 * finds out what became of it. Results are read from the server's records and task effects, from
 * the raw storage and from the calls to the opener.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { contactTimestamp } from "@/core/date/businessDay";
import { deviceStorage } from "@/core/platform/storage";
import { trackResult } from "@/core/usage/usageTracker";
import { currentLogin } from "@/session/currentLogin";
import { startLocalApp } from "@/testing/localApp";
import { addPurchase } from "@/testing/purchase";
import { DAY } from "../../../../../server/businessTime";
import { removeTask } from "../../../../../server/world/tasks";
import { stagesOf } from "../../../../../server/world/visitCards";
import { changeStage } from "../../../../../server/world/visits";
import { PLAN_SERVICE } from "../../plan/protocol/planApi";
import { requirementKey } from "../../visitModel/activityDraft";
import { ProblemFollowupStore } from "../history/ProblemFollowupStore";
import { VisitHistoryStore } from "../history/VisitHistoryStore";
import { VisitSheetStore } from "./VisitSheetStore";
import { refsOf, type VisitForm } from "./visitForm";

vi.mock("@/core/usage/taskLoadReceipts");
// Vitest hoists this above the imports, so the stores already load the mocked tracker. The fixed
// "operation" is the value that the completion test expects back in trackResult.
vi.mock("@/core/usage/usageTracker", () => ({
  trackUse() {},
  trackResultUse: () => "operation",
  trackResult: vi.fn(),
}));

// Drafts and journals would otherwise leak into the next test. Restoring undoes spies such as the
// one on deviceStorage, while clearing empties the call list of trackResult, which the whole
// module shares.
beforeEach(() => {
  localStorage.clear();
  vi.restoreAllMocks();
  vi.clearAllMocks();
});

/**
 * Reads the storage directly rather than through a sheet, because opening a sheet can itself take
 * over or drop a draft. Gives the content of each stored draft.
 */
const drafts = () =>
  Array.from({ length: localStorage.length }, (_, n) => localStorage.key(n) ?? "")
    .filter((key) => key.startsWith("purchase-activity-draft:v2:"))
    .map((key) => JSON.parse(localStorage.getItem(key) ?? "").draft.content);

/**
 * Builds one customer with a purchase task, and the helpers that work on it. Calling it twice in a
 * test would start a second server.
 */
async function visitDesk() {
  const server = await startLocalApp();
  const purchase = addPurchase(server);
  const { card, task } = purchase;
  const opener = { onSaved: vi.fn(), onClose: vi.fn(), onTaskChanged: vi.fn() };
  // Each call makes a new sheet for the purchase's card. Fields in `form` override the card's, so
  // CUSTOMER_LEVEL takes its stages and customer away.
  async function open(form: Partial<VisitForm> = {}) {
    const sheet = new VisitSheetStore({ ...card, ...form }, opener);
    await sheet.open();
    return sheet;
  }
  // Leaves the sheet open and unsaved, with a result chosen and the text filled in.
  async function write(content: string, form?: Partial<VisitForm>) {
    const sheet = await open(form);
    sheet.chooseResult("COMMUNICATED");
    sheet.update({ content });
    return sheet;
  }
  const fault = (path: string, how: Parameters<typeof server.fault>[1]) =>
    server.fault(`${PLAN_SERVICE}/${path}`, how);
  // Changes each stage on the server after a sheet has read it, so that a save based on the
  // earlier reading is refused.
  const outdate = () => {
    for (const stage of stagesOf(task)) changeStage(server.world, task, stage);
  };
  const [first = "", second = ""] = refsOf(card.nodes);
  return { ...purchase, server, opener, open, write, fault, outdate, first, second };
}

/**
 * Asks for a follow-up along with the visit. The sheet must still be editable, since both calls
 * are ignored otherwise.
 */
function arrange(sheet: VisitSheetStore) {
  sheet.update({ followupEnabled: true, problem: "少了两件" });
  sheet.updateFollowup({ waitingType: "WAIT_WAREHOUSE", nextDate: "2099-01-01" });
}

/** As the history opens it: without stages, and without knowing the customer. */
const CUSTOMER_LEVEL = { nodes: [], customerId: undefined };

describe("drafts", () => {
  it("stores no untouched form", async () => {
    const { open, write, fault } = await visitDesk();
    // Opening and closing alone must leave nothing behind, for the completion form as well as the
    // plain one.
    await (await open({ quickCompletion: true })).close();
    await (await open()).close();
    expect(drafts()).toEqual([]);

    await (await write("写了一半")).close();
    // No journal entry has this key, so the sheet can't tell what became of the operation.
    const pendingOperation = {
      idempotencyKey: "settled elsewhere",
    } as VisitForm["pendingOperation"];
    const locked = await open({ pendingOperation });
    expect(locked.message).toBe("该待确认操作已变化，请关闭并刷新记录");
    // Closing stores the draft in this phase too. The half-written text from before must survive
    // that, though this sheet never showed it.
    await locked.close();
    // The same holds when the stages can't be read: the sheet that failed to open must not
    // overwrite the draft with its empty values.
    fault("activity/context", { envelope: { code: -1, msg: "服务繁忙" } });
    await (await open()).close();
    expect((await open()).draft.values.content).toBe("写了一半");
  });

  // A draft whose contact was today comes back silently. One day later the time and the stages may
  // no longer fit, so the employee is asked to check them.
  it.each([
    [0, ""],
    [1, "已恢复之前未保存的内容，请核对联系时间和回访阶段"],
  ])("of a contact %i days ago opens with the message %j", async (daysAgo, message) => {
    const { open, write } = await visitDesk();
    const sheet = await write("写了一半");
    sheet.update({ contactTime: contactTimestamp(Date.now() - daysAgo * DAY) });
    await sheet.close();
    expect((await open()).message).toBe(message);
  });

  it("neither sends nor closes a form whose draft can't be stored", async () => {
    const { write, opener, records } = await visitDesk();
    const store = deviceStorage.setItem;
    // Fails only for keys that contain "draft". Everything else still goes through the real
    // function kept in `store`, so the journals work.
    const full = vi.spyOn(deviceStorage, "setItem").mockImplementation(async (key, text) => {
      if (key.includes("draft")) throw new Error("存储空间不足");
      return store(key, text);
    });
    const sheet = await write("写了一半");
    // The draft is stored before the visit is sent, so the failure stops the save with nothing on
    // the server.
    await sheet.save();
    expect(sheet.message).toBe("存储空间不足");
    expect(records()).toEqual([]);
    await sheet.close();
    expect(sheet.message).toBe("草稿暂未保存，请稍后重试关闭，输入内容仍保留");
    expect(opener.onClose).not.toHaveBeenCalled();
    // With storage working again, the same sheet can be closed, and the text it kept in memory is
    // stored.
    full.mockRestore();
    await sheet.close();
    expect(drafts()).toEqual(["写了一半"]);
  });

  // Cut "after", the server already has the visit and only the reply is lost. Cut "before", it
  // never arrived and the other form's query has to send it. Both must end with one record.
  it.each(["after", "before"] as const)(
    "drops the draft of a visit that another form settles, and only that one (cut %s)",
    async (cut) => {
      const { open, write, fault, records } = await visitDesk();
      // A form without a stage keeps its draft under another key than the card's form, so this
      // draft and the next one exist side by side.
      await (await write("另一次回访", CUSTOMER_LEVEL)).close();
      const sheet = await write("电话聊过了");
      fault("activity/save", { cut });
      await sheet.save();
      await sheet.close();

      const other = await open(CUSTOMER_LEVEL);
      // This sheet belongs to the customer's other form, yet it settles the save that the card's
      // form left open.
      await other.query();
      await other.close();
      expect(records()).toHaveLength(1);
      expect(drafts()).toEqual(["另一次回访"]);
    },
  );

  it("drops the draft of a saved visit whose stage the server no longer lists", async () => {
    const { server, task, open, write, fault } = await visitDesk();
    // The card still names the stage, but the server no longer lists it, so the draft can't be
    // matched through the server's stages.
    removeTask(server.world, task);
    const sheet = await write("电话聊过了");
    fault("activity/save", { cut: "after" });
    await sheet.save();
    await sheet.close();
    // The first reopening learns that the visit was saved and drops the draft. The second one
    // shows that nothing is left to restore.
    await (await open()).close();
    expect((await open()).draft.values.content).toBe("");
  });
});

describe("a refusal", () => {
  // At once, the refusal comes back as the reply to the save. At the next opening the reply was
  // lost, and a new sheet has to learn of the refusal from the journal.
  it.each(["at once", "at the next opening"])(
    "keeps every tick when the sheet learns of it %s",
    async (when) => {
      const { open, write, fault, outdate, records, first, second } = await visitDesk();
      let sheet = await write("都聊到了");
      sheet.selectNode(second);
      sheet.update({ covered: [requirementKey(second, "ask-1")] });
      outdate();
      if (when !== "at once") fault("activity/save", { cut: "after" });
      await sheet.save();
      if (when !== "at once") sheet = await open();
      expect(sheet.message).toContain("节点或记录已变化，记录未保存，输入内容保留");
      expect(sheet.draft.values).toMatchObject({
        involved: [first, second],
        reached: [first, second],
      });

      await sheet.save();
      // Two stages and one covered request make three links. The follow-up test below ticks two
      // stages and no request, and gets two.
      expect(records()[0]?.links).toHaveLength(3);
    },
  );

  it("of another form's save brings the visit here, adds the card's own stage, and leaves no draft in either", async () => {
    const { open, write, fault, outdate, records, first, second } = await visitDesk();
    const elsewhere = await write("电话聊过了", CUSTOMER_LEVEL);
    // The sheet starts with the first stage picked. Adding the second and then toggling the first
    // off leaves only the second, so the first can come into the next sheet only from its card.
    elsewhere.selectNode(second);
    elsewhere.selectNode(first);
    outdate();
    fault("activity/save", { cut: "after" });
    await elsewhere.save();

    const sheet = await open();
    // Taken before the save, while the draft still shows what the form was opened with.
    const { involved } = sheet.draft.values;
    fault("activity/save", { cut: "after" });
    await sheet.save();
    await (await open()).close();
    expect(records()).toHaveLength(1);
    expect(drafts()).toEqual([]);
    expect(involved).toEqual([first, second]);
  });

  it("of a correction doesn't offer its text as a new visit", async () => {
    const { server, card, open, write, fault } = await visitDesk();
    await (await write("第一次")).save();
    const history = new VisitHistoryStore({ wxContactId: card.wxContactId }, { onClose() {} });
    await history.filter({ dateFrom: undefined, dateTo: undefined });
    const [correction] = history.records;
    // Both sheets open on the same record before either one saves. The quicker correction changes
    // it, so the other is refused.
    const [mine, quicker] = [
      await write("我的更正", { correction }),
      await write("别人的", { correction }),
    ];
    await quicker.save();
    fault("activity/correct", { cut: "after" });
    await mine.save();
    // Proves that the refused correction did reach the server and that only its reply was lost.
    expect(server.requests.at(-1)?.path).toContain("activity/correct");

    // The form for a new visit reports the refusal and can be used, but the correction's text
    // stays out of it.
    const next = await open(CUSTOMER_LEVEL);
    expect(next.message).toContain("记录未保存");
    expect(next.editable).toBe(true);
    expect(next.draft.values.content).toBe("");
  });
});

describe("a follow-up after its visit", () => {
  it("can be given up when the receipt names another task", async () => {
    const { server, write, records, opener } = await visitDesk();
    const sheet = await write("货收到了");
    arrange(sheet);
    const send = fetch;
    vi.stubGlobal("fetch", async (url: string, init: RequestInit) => {
      const text = await (await send(url, init)).text();
      // "$&" puts the matched text back in, so a reference x arrives as other-x. The visit itself
      // is saved, but its receipt points to another task.
      return new Response(text.replace('"followupSubjectRef":"', "$&other-"));
    });
    await sheet.save();
    expect(sheet.message).toBe("回访已保存，后续安排待重试。后续任务关联待核实，请刷新重试");
    await sheet.keepActivityOnly();
    expect(opener.onSaved).toHaveBeenCalledOnce();
    // Giving up must not send the follow-up after all.
    expect(server.requests.filter(({ path }) => path.endsWith("followup/save"))).toEqual([]);

    // An abandoned flow no longer counts as open, so the customer's next visit goes through.
    await (await write("第二次")).save();
    expect(records()).toHaveLength(2);
  });

  it("isn't given up over a lost connection, and two sheets finish it in one run", async () => {
    const { server, open, write, fault, task } = await visitDesk();
    const sheet = await write("货收到了");
    arrange(sheet);
    // The visit is saved first. The later request for the task's detail is lost, which says
    // nothing about whether the follow-up would be accepted.
    fault("detail", { cut: "before" });
    await sheet.save();
    expect(sheet.message).toContain("回访已保存，后续安排待重试。");
    expect(sheet.hasRefusedFollowup).toBe(false);

    const other = await open(CUSTOMER_LEVEL);
    expect(other.draft.values).toMatchObject({ problem: "少了两件", nextDate: "2099-01-01" });
    // Both sheets wait for the same flow and query it at the same moment, yet the follow-up may be
    // sent only once.
    await Promise.all([sheet.query(), other.query()]);
    expect(server.requests.filter(({ path }) => path.endsWith("followup/save"))).toHaveLength(1);
    expect(task.effects).toContain("followup");
  });

  it("is sent again under the new business day", async () => {
    const { server, write, task } = await visitDesk();
    const sheet = await write("货收到了");
    arrange(sheet);
    // The server's day moves on after the sheet was filled in, so the visit is saved but its
    // follow-up is refused.
    server.world.now = () => Date.now() + DAY;
    await sheet.save();
    expect(sheet.message).toBe("回访已保存，后续安排未保存；请核对状态和日期后重试");
    // The chosen date is far ahead and stays as it was, so the query sends the same arrangement
    // again.
    await sheet.query();
    expect(task.effects.filter((one) => one === "followup")).toHaveLength(1);
  });
});

// Cut before, the follow-up must be sent again; cut after, it only has to be recognised. Either
// button must settle it without sending the visit.
it.each([
  ["before", "retryOpenAction", "上次操作已核实成功；本次填写内容尚未保存，请重新确认"],
  ["after", "save", "此前操作已核实，本次回访尚未保存，请重新确认"],
] as const)(
  "a visit sheet settles its stage's open follow-up (cut %s it arrived) by %s, and keeps its text",
  async (cut, press, verdict) => {
    const { write, fault, outdate, records, task, opener, first, second } = await visitDesk();
    const plan = new ProblemFollowupStore(first);
    await plan.open();
    fault("followup/save", { cut });
    await plan.save({ waitingType: "APPOINTMENT", nextCheckAt: "2099-01-01T00:00:00.000+08:00" });

    const sheet = await write("货收到了");
    sheet.selectNode(second);
    expect(sheet.openAction?.action).toBe("followup/save");
    // The stages the sheet has read are now out of date. Unless it reads them again after settling
    // the action, the second save would be refused.
    outdate();
    await sheet[press]();
    expect(sheet).toMatchObject({ openAction: undefined, message: verdict });
    expect(opener.onTaskChanged).toHaveBeenCalledOnce();
    await sheet.save();
    expect(records().map(({ links }) => links.length)).toEqual([2]);
    // The follow-up shows up once and ahead of the visit, whichever way its request was cut.
    expect(task.effects).toEqual(["followup", "visit", "complete"]);
  },
);

it("picks the stage of a customer's record by its time until the employee chooses", async () => {
  const { open, first, second } = await visitDesk();
  const sheet = await open(CUSTOMER_LEVEL);
  const involvedAt = (daysAgo: number) => {
    sheet.update({ contactTime: contactTimestamp(Date.now() - daysAgo * DAY) });
    return sheet.draft.values.involved;
  };
  // The array is evaluated from left to right, so the first entry is the state before any change
  // of time. Three days back no stage fits, and two days back the first one does again.
  expect([sheet.draft.values.involved, involvedAt(3), involvedAt(2)]).toEqual([
    [first],
    [],
    [first],
  ]);
  sheet.selectNode(second);
  // After a manual choice the same three days no longer take a stage away.
  expect(involvedAt(3)).toEqual([first, second]);
  // The form has no card stage, so the first involved one is the main stage, and [first, second]
  // shrinks to [first].
  sheet.chooseResult("NOT_REACHED");
  expect(sheet.draft.values).toMatchObject({ involved: [first], waitingType: "APPOINTMENT" });
});

it("completes a stage that was gone until the contact time was put right", async () => {
  const { write, task } = await visitDesk();
  const sheet = await write("货收到了", CUSTOMER_LEVEL);
  // Three days back drops the stage, and today brings it back.
  for (const daysAgo of [3, 0]) {
    sheet.update({ contactTime: contactTimestamp(Date.now() - daysAgo * DAY) });
  }
  await sheet.save();
  expect(task.effects).toEqual(["visit", "complete"]);
});

// Dated two days back, the record is saved but the stage isn't completed. The sheet then stays
// open to show that, and closes only on request.
it.each([
  [0, true],
  [2, false],
])("counts a completion dated %i days back as a success: %s", async (daysAgo, isComplete) => {
  const { open, opener } = await visitDesk();
  const sheet = await open({ quickCompletion: true });
  sheet.update({ contactTime: contactTimestamp(Date.now() - daysAgo * DAY) });
  await sheet.save();
  expect(trackResult).toHaveBeenCalledWith("employee.task_plan_complete", "operation", isComplete);
  expect(opener.onClose).toHaveBeenCalledTimes(Number(isComplete));
  // Does nothing in the first case, where the sheet has already left. In the second it reports the
  // saved record, so both end with one onSaved.
  await sheet.close();
  expect(opener.onSaved).toHaveBeenCalledOnce();
});

it("changes nothing after another login, and can still be closed", async () => {
  const { write, fault, opener } = await visitDesk();
  const sheet = await write("电话聊过了");
  const held = fault("activity/save", { hold: true });
  const saving = sheet.save();
  // The login may change only once the save is really under way.
  await vi.waitFor(() => expect(held.hits).toBe(1));
  await sheet.close();
  expect(opener.onClose).not.toHaveBeenCalled();

  // The sheet keeps the identity it was created with, so it now belongs to a past login.
  currentLogin.phoneSn = "another phone";
  held.release();
  await saving;
  // The reply is ignored, but the step still ends. Otherwise `busy` would stay true and the sheet
  // could never be closed.
  expect(sheet).toMatchObject({ busy: false, editable: false, message: "" });
  await sheet.close();
  expect(opener.onClose).toHaveBeenCalledOnce();
  expect(opener.onSaved).not.toHaveBeenCalled();
});
