/*
 * Drives a `QueryVisit` against a simulated phone and server while the harness injects mishaps.
 * The steps press buttons and count the presses; `finish` lets the visit settle; `check` then
 * compares three accounts of the same requests: what the phone sent, what the server's desk holds
 * and what the cards show. The fixed runs press the same button twice, the random ones mix all
 * steps.
 */
import { describe, expect, it } from "vitest";
import {
  type Feature,
  pass,
  type Run,
  type Step,
  withEveryMishap,
  withRandomHistories,
} from "@/testing/crash/harness";
import { queryDeskOf } from "../../../server/world/query/desk";
import type { QueryVisit } from "./QueryVisit";

interface View {
  visit: QueryVisit;
  leave?: () => void;
}

/** How often the employee has pressed. */
type Notes = { presses: number };

/**
 * The second parameter lets `check` look at the desk of `phone.employee`, while the steps use that
 * of `phone.staffId`.
 */
const deskOf = ({ server, phone }: Run<Notes>, staffId = phone.staffId) =>
  queryDeskOf(server.world, staffId);
const reportRef = (run: Run<Notes>) => deskOf(run).reports[0]?.resourceRef ?? "";

/**
 * The press is counted before anything is sent, so a run that breaks off in `send` can't show more
 * sends than presses. The text is the same at each press, which makes the second one a repetition.
 */
const ask: Step<View, Notes> = ({ visit }, { notes, phone }) => {
  notes.presses += 1;
  visit.setQuestion(`${phone.staffId} 的问题`);
  return visit.send();
};
const update: Step<View, Notes> = ({ visit }, run) => {
  run.notes.presses += 1;
  return visit.store.command("report.query", reportRef(run));
};
const exportPdf: Step<View, Notes> = ({ visit }, run) => {
  run.notes.presses += 1;
  return visit.store.command("report.export", reportRef(run), "pdf");
};
const check: Step<View, Notes> = ({ visit: { store } }) =>
  Promise.all(store.messages.map(store.check));
const comeBack: Step<View, Notes> = ({ visit }) => visit.activate();

const query: Feature<View, Notes> = {
  prepare: () => ({ presses: 0 }),
  // Only the type is imported at the top; the code itself is loaded when the visit opens.
  async open() {
    const { QueryVisit } = await import("./QueryVisit");
    return { visit: new QueryVisit() };
  },
  focus(view) {
    view.leave = view.visit.focus();
  },
  close: (view) => view.leave?.(),

  // Activates the visit once more after a pause, so that the check sees the state after a return
  // and not one in the middle of a request.
  async finish({ visit }) {
    await pass(5000)();
    await visit.activate();
  },

  check({ visit: { store } }, run) {
    const { phone, notes } = run;
    const sends = phone.sent.filter(({ path }) => /\/(ask|operation)$/.test(path));
    const idOf = ({ body }: { body: unknown }) => (body as { requestId: string }).requestId;
    // A set drops duplicates, so it is smaller than the list as soon as one id was sent twice.
    expect(new Set(sends.map(idOf)).size, "each id is sent once").toBe(sends.length);
    expect(sends.length, "nothing is sent unasked").toBeLessThanOrEqual(notes.presses);
    for (const send of sends) expect(send.stored, "recorded before it left").toContain(idOf(send));

    const { requests, reports } = deskOf(run, phone.employee);
    const shown = new Map(store.messages.map(({ key, result }) => [key, result.state]));
    const fates = new Map([...requests].map(([id, { outcome }]) => [id, outcome?.state]));
    // Works in both directions: a request without a card fails, and so does a card without a
    // request.
    expect(shown, "the cards say what became of each request").toEqual(fates);
    // A request sent under another staff id must not appear among this employee's cards.
    for (const send of sends) expect(shown.has(idOf(send))).toBe(send.staffId === phone.employee);

    const updates = store.messages.filter(
      ({ operation, result }) => operation === "report.query" && result.state === "succeeded",
    );
    // The desk's report starts with one version and each successful update adds one, so two
    // updates make three. A lost or doubled effect changes the count.
    expect(reports[0]?.versions).toHaveLength(1 + updates.length);
  },
};

/** A request that is repeated before its outcome is known still has one effect. */
const withOneEffect: Feature<View, Notes> = {
  ...query,
  // Both presses ask for the same thing, so two successes would mean that it was done twice.
  check(view, run) {
    query.check(view, run);
    const done = view.visit.store.messages.filter(({ result }) => result.state === "succeeded");
    expect(done.length).toBeLessThanOrEqual(1);
  },
};

// In milliseconds: ten minutes for each test, as one test covers many runs.
describe("the data query", { timeout: 600_000 }, () => {
  it.each([
    ["a question", ask],
    ["an update", update],
    ["an export", exportPdf],
  ])("sends %s at most once and shows its fate, whatever goes wrong", (_, press) =>
    withEveryMishap(withOneEffect, [press, press]),
  );

  it("sends each request at most once and shows its fate in random histories", () =>
    withRandomHistories(query, { ask, update, exportPdf, check, comeBack, wait: pass(2000) }));
});
