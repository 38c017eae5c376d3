/*
 * Drives a `QueryVisit` and its store against the local server, with a fake clock and with faults
 * that hold, cut or refuse single endpoints. Each test gets a new world and a visit that is logged
 * in and focused. The tests then compare what the screen would show with the requests the server
 * received, since a question must neither be lost nor be sent twice.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { deviceStorage } from "@/core/platform/storage";
import { workPhone } from "@/core/platform/workPhone.web";
import { CommonStore } from "@/session/commonStore";
import { currentLogin } from "@/session/currentLogin";
import { connect } from "@/testing/localApp";
import { type Backend, createBackend } from "../../../server/backend";
import type { Fault } from "../../../server/faults";
import { type QueryDesk, queryDeskOf, saveReport } from "../../../server/world/query/desk";
import { deviceOf, PHONES, renewSession } from "../../../server/world/sessions";
import { createWorld } from "../../../server/world/world";
import type { Message } from "./Conversation";
import { QueryVisit } from "./QueryVisit";
import type { QuillonQueryStore } from "./QuillonQueryStore";

const PATH = "/api/workphone/quillon-query";
const UNSURE = "暂时无法核实，请稍后查询原请求";

let server: Backend;
let desk: QueryDesk;
let visit: QueryVisit;
let store: QuillonQueryStore;
let logIn: () => void;
let leave: () => void;

/**
 * Advances the fake clock, then gives promise chains ten turns of the real event loop to finish.
 * `rest()` without a number lets work settle while no time passes.
 */
async function rest(ms = 0) {
  await vi.advanceTimersByTimeAsync(ms);
  for (let turn = 0; turn < 10; turn += 1) await new Promise(setImmediate);
}

beforeEach(async () => {
  // `setImmediate` must stay real, or `rest` would never return.
  vi.useFakeTimers({ toFake: ["Date", "setTimeout", "clearTimeout"] });
  localStorage.clear();
  server = createBackend(createWorld(() => Date.now()));
  logIn = await connect(server, PHONES.first, server.answer);
  logIn();
  desk = queryDeskOf(server.world, deviceOf(server.world, PHONES.first).staffId);
  // Answers are ready at once, unless a test sets a longer time.
  desk.takes = 0;
  visit = new QueryVisit();
  store = visit.store;
  leave = visit.focus();
  await rest();
});

afterEach(() => {
  leave();
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const fault = (endpoint: string, what: Fault) => server.fault(`${PATH}/${endpoint}`, what);
const refuse = (errorCode: string) => ({ envelope: { code: -1, data: { errorCode } } });
/**
 * The bodies of the requests to one endpoint, in the order in which the server lists them.
 */
const sent = (endpoint: string) =>
  server.requests.filter(({ path }) => path === `${PATH}/${endpoint}`).map(({ body }) => body);
const cards = () => store.messages.map(({ question, result }) => `${question} ${result.state}`);
const firstCard = () => store.messages[0] as Message;
const reportRef = (index: number) => desk.reports[index]?.resourceRef ?? "";

async function ask(question: string) {
  visit.setQuestion(question);
  visit.send();
  await rest();
}

/** To another app and back; the session check that follows logs in again. */
async function lookIntoWeChat() {
  workPhone.emit("appState", "background");
  workPhone.emit("appState", "active");
  logIn();
  await rest();
}

describe("a question", () => {
  it("is checked every two seconds until it is answered, and blocks the next", async () => {
    // Asked at 0 ms, the question is accepted; the check at 2000 finds it running and the one at
    // 4000 finds it answered. The ten seconds after that bring no third check.
    desk.takes = 3000;
    await ask(" 一 ");
    await ask("二");
    expect([cards(), visit.question]).toEqual([["一 accepted"], "二"]);
    await rest(1999);
    expect(sent("status")).toEqual([]);
    await rest(1);
    expect(cards()).toEqual(["一 running"]);
    await rest(2000);
    await rest(10_000);
    expect([cards(), sent("status").length, store.askBusy]).toEqual([["一 succeeded"], 2, false]);
  });

  it("blocks no other after an hour without an answer", async () => {
    desk.takes = Number.POSITIVE_INFINITY;
    await ask("一");
    // Moves the date without firing the re-check, which comes with the next two seconds. The
    // request is then too old to count as awaited, so the same text makes a second card.
    vi.setSystemTime(Date.now() + 3_600_000);
    await rest(2000);
    await ask("一");
    expect(cards()).toEqual(["一 accepted", "一 accepted"]);
  });

  it("keeps its card if its send and check fail; asked again, it is only checked", async () => {
    // The server gets the question but its answer is lost, and the check that follows fails as
    // well. The client can't tell whether the question arrived.
    fault("ask", { cut: "after" });
    fault("status", { cut: "before" });
    await ask("一");
    expect([cards(), store.feedback]).toEqual([["一 unknown"], UNSURE]);
    // The journal still has this question open and returns its record as not fresh, so `submit`
    // checks it and sends nothing.
    await ask("一");
    expect([cards(), store.feedback, sent("ask").length]).toEqual([["一 succeeded"], "", 1]);
    // Compared as text, so the order of the keys counts as well as their values.
    expect(JSON.stringify(sent("status")[0])).toMatch(
      /^{"contextRef":"[^"]+","operation":"ask","text":"一","conversationRef":"default","requestId"/,
    );
  });

  it("isn't checked while it is being sent", async () => {
    const held = fault("ask", { hold: true });
    await ask("一");
    // Returns without a request, because the card's key is still `keyOnItsWay`.
    await store.check(firstCard());
    expect([store.keyOnItsWay, sent("status")]).toEqual([firstCard().key, []]);
    held.release();
    await rest();
    expect([cards(), store.keyOnItsWay]).toEqual([["一 succeeded"], undefined]);
  });

  it("that the server has forgotten shows as unknown, and can be asked again", async () => {
    await ask("一");
    // The server loses the request while the phone's journal keeps it. The check on return
    // therefore yields `unknown`, and asking again makes a new request.
    desk.requests.clear();
    await lookIntoWeChat();
    await ask("一");
    expect(cards()).toEqual(["一 unknown", "一 succeeded"]);
  });

  // The first text is one character over the limit, the second ends in half a surrogate pair. Both
  // are refused before anything is recorded or sent.
  it.each([
    ["字".repeat(4001), "请输入四千字以内的问题"],
    ["半个\ud83d", "问题中有无法识别的文字，请检查后发送"],
  ])("that is refused stays in the input: %#", async (question, feedback) => {
    await ask(question);
    expect([visit.question, store.feedback, sent("ask")]).toEqual([question, feedback, []]);
  });

  it("is measured in code points", async () => {
    // Each emoji takes two UTF-16 units, so `length` is 8000, while the 4000 code points just fit.
    await ask("😀".repeat(4000));
    expect([visit.question, sent("ask").length]).toEqual(["", 1]);
  });

  it("that couldn't be recorded isn't sent and comes back into the input", async () => {
    // The journal's write fails, so `ask` returns false and the visit still has to keep the text.
    vi.spyOn(deviceStorage, "setItem").mockRejectedValueOnce(new Error("full"));
    await ask("一");
    expect([visit.question, sent("ask")]).toEqual(["一", []]);
    expect(store.feedback).toBe("查询处理记录未保存，未发送请求，请稍后再试");
  });
});

describe("an activation", () => {
  it("shows the conversation in its order, whichever answer comes first", async () => {
    for (const question of ["一", "二", "三"]) await ask(question);
    // A status answer is held back until after the fourth question, so the cards are filled out of
    // order and `show` has to sort them.
    const slow = fault("status", { hold: true });
    await lookIntoWeChat();
    await ask("四");
    slow.release();
    await rest();
    expect(store.messages.map(({ question }) => question)).toEqual(["一", "二", "三", "四"]);
  });

  it("keeps what is typed for its owner, and shows a colleague nothing", async () => {
    await ask("一");
    visit.setQuestion("还没写完");
    await lookIntoWeChat();
    expect([visit.question, cards()]).toEqual(["还没写完", ["一 succeeded"]]);
    // The same phone now belongs to another employee, so neither the draft nor the cards may
    // appear.
    renewSession(server.world, PHONES.first, server.world.staff[1]);
    await lookIntoWeChat();
    expect([visit.question, cards(), store.context?.scope.staffName]).toEqual(["", [], "陈志强"]);
  });

  it("leaves no timer, error or late answer behind", async () => {
    desk.takes = 60_000;
    await ask("一");
    const late = fault("operation", { hold: true });
    store.listReports();
    await rest();
    const timers = vi.getTimerCount();
    workPhone.emit("appState", "background");
    await rest();
    expect(vi.getTimerCount(), "less the re-check and the list's deadline").toBe(timers - 2);
    // The list's answer arrives after the activation has ended and must change nothing. Ten
    // seconds would be enough for five re-checks, had their timer survived.
    late.release();
    await rest(10_000);
    expect([cards(), store.reports, store.error, store.feedback]).toEqual([[], [], "", ""]);
    expect(sent("status")).toEqual([]);
    // `workPhone` is shared by the tests, so it goes back to the foreground for the next one.
    workPhone.emit("appState", "active");
  });

  it("begins when the serial number has been read", async () => {
    // A login without a serial number isn't enough to start an activation; reading the number
    // later must start it without another login.
    currentLogin.phoneSn = undefined;
    logIn();
    await rest();
    expect(store.context).toBeUndefined();
    await CommonStore.getSerialNumber();
    await rest();
    expect(store.context).toBeDefined();
  });

  it("reports a damaged journal", async () => {
    // Not valid JSON, so the journal can't be read. The context still loads, which is why asking
    // remains possible.
    vi.spyOn(deviceStorage, "getItem").mockResolvedValue("{");
    await visit.activate();
    expect([store.error, store.loading, store.can("ask")]).toEqual([UNSURE, false, true]);
  });

  it("ends when a file is out of scope, and the next activation opens files again", async () => {
    await ask("哪些客户买得最多");
    const [file] = firstCard().result.resources;
    if (!file) throw new Error("The answer has no file");
    fault("resource", refuse("NO_PERMISSION"));
    await store.openFile(file);
    expect([store.error, store.context, cards()]).toEqual([
      "当前账号暂不能查询此范围",
      undefined,
      [],
    ]);
    await visit.activate();
    // One of the two requests is the refused one from before; the two simultaneous presses add
    // only one more.
    await Promise.all([store.openFile(file), store.openFile(file)]);
    expect([store.fileStatus, sent("resource").length]).toEqual(["已打开文件", 2]);
  });
});

describe("saved reports and albums", () => {
  it("load page by page, and a failed first page empties the list", async () => {
    const empty = () => ({ bundle: {}, rows: [] });
    while (desk.reports.length < 25) saveReport(server.world, desk, "旧报告", empty);
    await store.listReports();
    // Moves the last report to the front between the two pages, where neither page shows it. So 24
    // of the 25 are listed, and none twice.
    desk.reports.unshift(...desk.reports.splice(-1));
    await store.listReports(true);
    expect([store.reports.length, store.reportCursor]).toEqual([24, undefined]);
    fault("operation", refuse("CAPABILITY_UNAVAILABLE"));
    await store.listReports();
    expect([store.reports, store.directoryLoaded]).toEqual([[], false]);
    expect(store.feedback).toBe("当前暂不支持这项查询");
  });

  it("show what was opened last", async () => {
    desk.albums.push({ resourceRef: "empty", title: "空相册", resources: [] });
    // Holds the answers to the first three reads. After `end`, the newer reads are answered at
    // once, and `release` then lets the old answers arrive late.
    const slow = fault("operation", { hold: true, lasting: true });
    store.showReport(reportRef(0));
    store.listHistory(reportRef(0));
    store.showAlbum(desk.albums[0]?.resourceRef ?? "");
    await rest();
    slow.end();
    await Promise.all([store.showReport(reportRef(1)), store.showAlbum("empty")]);
    slow.release();
    await rest();
    expect([store.selectedReport?.ref, store.history]).toEqual([reportRef(1), []]);
    expect(store.selectedAlbum?.data.title).toBe("空相册");
  });

  it("show their new figures in place after an update, also of an old version", async () => {
    const versions = desk.reports[0]?.versions ?? [];
    // Once by the report's own reference and once by that of its first version; both must end up
    // with the newest version's figures.
    for (const opened of [reportRef(0), versions[0]?.resourceRef ?? ""]) {
      await store.showReport(opened);
      await rest(60_000);
      await store.command("report.query", opened);
      expect(store.selectedReport, "the old figures stay until then").toBeDefined();
      await rest();
      expect(store.selectedReport?.data.bundle).toEqual(versions.at(-1)?.bundle);
    }
  });

  it("are exported once for two quick presses, and only in a format on offer", async () => {
    // Takes the last format off the offer, so the export as `pdf` is dropped without a request.
    store.context?.exportFormats.pop();
    await store.command("report.export", reportRef(0), "pdf");
    // The first call sets `sending` before it waits for anything, so the second finds it set and
    // returns.
    await Promise.all([1, 2].map(() => store.command("report.export", reportRef(0))));
    expect(sent("operation")).toMatchObject([{ parameters: { format: "xlsx" } }]);
  });
});
