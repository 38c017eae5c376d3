/*
 * Runs the whole sharing of a statement against a local server and a simulated phone. Each test
 * starts a share, often with a fault or a held answer, and then compares what was handed to the
 * share sheet, what was copied, which texts were shown and which files remain. The login, toast,
 * clipboard record and folder are shared by the tests, so the setup before each one resets them.
 */
import { autorun } from "mobx";
import { beforeEach, expect, test, vi } from "vitest";
import { LatestLoads } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { files } from "@/core/platform/files";
import { workPhone } from "@/core/platform/workPhone.web";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../../server/backend";
import type { Fault } from "../../../../../server/faults";
import { boundContact } from "../../../../../server/world/bindings";
import { ArrearsStore } from "../ArrearsStore";
import { adaptArrearsRow } from "../adapters";
import { PDF } from "./billDownload";
import { getArrearsBillDirectory, removeArrearsBillFileSilently } from "./billFiles";
import { shareArrearsBill } from "./shareArrearsBill";

const BILL = "/api/workphone/arrears/bill-pdf";
const ACCOUNT = "/api/workphone/customer-wx/resolve-wxaccount";
const GENERAL = "账单生成失败，请稍后重试";

let server: Backend;
let store: ArrearsStore;
let said: string[] = [];
// Notes each text toast in turn, since a later one replaces `toast.current`. Loading toasts aren't
// counted.
autorun(() => toast.current?.kind === "text" && said.push(toast.current.text));

const kept = () => files.list(getArrearsBillDirectory());
/**
 * One entry per call, each a list of arguments, hence the double brackets in the expectations.
 */
const argsOf = (method: string) =>
  workPhone.calls.filter((call) => call.method === method).map(({ args }) => args);
const changeUser = (change: object) => CommonStore.setUser({ ...CommonStore.user, ...change });

beforeEach(async () => {
  server = await startLocalApp();
  // On 20 May 2024 the store's period is the month before, 2024-04-01 to 2024-04-30.
  store = new ArrearsStore(new Date(2024, 4, 20));
  store.setShop({ id: "5001", name: "" });
  workPhone.calls.length = 0;
  toast.show("");
  // Emptied after the toast is reset, so that the reset itself can't count as something said.
  said = [];
  // Deleting through the module also cancels the timers of earlier files.
  await Promise.all((await kept()).map(removeArrearsBillFileSilently));
});

/** A customer's row in the arrears list, and their WeChat account. */
function debtor(n = 0) {
  const customer = server.world.customers[n];
  const row = adaptArrearsRow({ dwid: customer?.customerId, name: customer?.name });
  return { row, wxAccount: customer && boundContact(server.world, customer)?.wxAccount };
}

/**
 * Each share gets a view of its own by default, so what ends an older share is the newer share and
 * not its view.
 */
const share = (n = 0, view = new LatestLoads()) =>
  shareArrearsBill(debtor(n).row, store, view.begin());

// Without capabilities the older route is taken, which wants the customer as a number and other
// field names.
test.each([
  ["present", {}, { customerIdText: "40001", shopIdText: "5001" }],
  ["older", { capabilities: [] }, { dwid: 40_001, shopId: "5001" }],
])("the %s route gives a PDF, from the server of the login", async (_name, user, fields) => {
  changeUser(user);
  const fetching = vi.spyOn(globalThis, "fetch");
  await share();

  const path = `${getArrearsBillDirectory()}/对账单-${debtor().row.name}-20240401至20240430.pdf`;
  expect(argsOf("shareFile")).toEqual([[path, PDF, "分享对账单"]]);
  expect([await kept(), (await files.readText(path)).slice(0, 5)]).toEqual([[path], "%PDF-"]);
  // The spy sees other requests too, so the statement's is picked out by its path.
  const [url, sent] = fetching.mock.calls.find(([one]) => String(one).includes(BILL)) ?? [];
  expect(url).toBe(`http://server.test/workphone${BILL}?sessionId=${CommonStore.user?.sessionId}`);
  const days = { prodate1: "2024-04-01", prodate2: "2024-04-30" };
  expect(JSON.parse(String(sent?.body))).toEqual({ ...fields, ...days });
  expect(argsOf("setString")).toEqual([[debtor().wxAccount]]);
  expect(said).toEqual(["已复制客户微信号"]);
});

const refusal = (msg: string, errorCode?: string) => ({ envelope: { code: -1, msg, errorCode } });

// The server's own words are shown if there are any. An invalid session replaces them, and a
// broken transfer gives the general text.
test.each<[Fault, string]>([
  [refusal(" 本期没有往来 "), "本期没有往来"],
  [refusal(" "), "对账单导出失败，请稍后重试"],
  [refusal("过期", "BUSINESS_SESSION_INVALID"), "登录已失效，请重新登录后重试"],
  [refusal("暂不支持", "BUSINESS_CAPABILITY_UNSUPPORTED"), "暂不支持"],
  [{ status: 502 }, GENERAL],
  [{ cut: "after" }, GENERAL],
])("%j says %s and leaves no file", async (fault, words) => {
  server.fault(BILL, fault);
  await share();
  expect([said, argsOf("shareFile"), await kept()]).toEqual([[words], [], []]);
});

test.each([
  ["text/html", 0],
  ["APPLICATION/PDF; version=1.7", 1],
])("an answer of the type %s is shared %i times", async (type, times) => {
  // The body is no PDF at all: the type alone decides.
  vi.stubGlobal("fetch", async () => new Response("…", { headers: { "Content-Type": type } }));
  await share();
  expect([argsOf("shareFile").length, (await kept()).length]).toEqual([times, times]);
});

test.each([
  ["another login", {}, () => changeUser({ sessionId: "another" })],
  ["another login and a refusal", refusal("不行"), () => changeUser({ sessionId: "another" })],
  ["a logout", {}, () => CommonStore.exit()],
])("after %s nothing is shared or said", async (_name, answer, change) => {
  // The answer is held back so that the login changes while the download is under way.
  const fault = server.fault(BILL, { ...answer, hold: true });
  const sharing = share();
  // Without this wait the login could change before the request was sent.
  await vi.waitFor(() => expect(fault.hits).toBe(1));
  change();
  fault.release();
  await sharing;
  expect([said, argsOf("shareFile"), await kept()]).toEqual([[], [], []]);
  // The loading toast must be gone as well.
  expect(toast.current).toBeNull();
});

// For the same customer both statements have the same readable name, so the older share must not
// delete or replace the newer one's file.
test.each([
  ["another customer's", 1],
  ["the same customer's", 0],
])("a share that %s overtakes hands nothing over", async (_name, next) => {
  const slow = server.fault(BILL, { hold: true });
  const earlier = share(0);
  await vi.waitFor(() => expect(slow.hits).toBe(1));
  await share(next);
  // Released only after the newer share has finished, to give the older one its chance to
  // interfere.
  slow.release();
  await earlier;
  const shared = argsOf("shareFile");
  expect(shared).toEqual([[expect.stringContaining(debtor(next).row.name), PDF, "分享对账单"]]);
  expect([await kept(), said]).toEqual([[shared[0]?.[0]], ["已复制客户微信号"]]);
});

test("an earlier share's slow account lookup leaves the clipboard to the newer one", async () => {
  const slow = server.fault(ACCOUNT, { hold: true });
  await share(0);
  // The share waits 600 ms at most for the account, so it ends without the message while the
  // lookup is still held.
  expect(said).toEqual([]);
  await share(1);
  slow.release();
  // By the end of this call the released answer has arrived.
  await store.loadFilterCandidates();
  // The first account arrives after the second share began, and must not be copied over the newer
  // one.
  expect(argsOf("setString")).toEqual([[debtor(1).wxAccount]]);
});

// A folder that can't be made counts as a failed download, so the general text appears.
test("the folder is made first: without it the phone writes no file", async () => {
  vi.spyOn(files, "makeFolder").mockRejectedValueOnce(new Error("no room"));
  await share();
  expect([said, await kept()]).toEqual([[GENERAL], []]);
});

// This fails after the download, in opening the share sheet. The finished file must be deleted,
// and the words are those for sharing, not for the statement.
test("a phone that can't share says so and keeps no file", async () => {
  const modules = vi.spyOn(workPhone, "module").mockReturnValue(undefined);
  await share();
  modules.mockRestore();
  expect([said, await kept()]).toEqual([["分享失败，请稍后重试"], []]);
});
