import fc from "fast-check";
import { vi } from "vitest";
import { type Backend, createBackend } from "../../../server/backend";
import { PHONES } from "../../../server/world/sessions";
import { createWorld } from "../../../server/world/world";
import { FragilePhone } from "./FragilePhone";
import { ALL_MISHAPS, canHappen, type Mishap, type Wait } from "./mishaps";

/** One phone's history, through all restarts of its app. */
export interface Run<Notes = undefined> {
  server: Backend;
  /** Its `storage`, what it `sent`, who is logged in (`staffId`) and whose run it is (`employee`). */
  phone: FragilePhone;
  /** What `prepare` returned. Survives restarts, so it can record what the employee was shown. */
  notes: Notes;
}

/**
 * Something that the employee or the server does. It has to cope with any state, even a restarted
 * app or another login, and may press only what the screen offers. A rejection counts as a failure
 * that the employee sees, unless it is a script error or a failed assertion.
 */
export type Step<View, Notes = undefined> = (view: View, run: Run<Notes>) => unknown;

/**
 * A feature whose writes must happen exactly once, as the harness drives it: real stores and
 * journals, no screens, the local server's own handlers.
 *
 * Each start of the app loads all modules anew, so `open` gets the app's code by `await import(…)`.
 * What the test file imports at its top (types, the server) isn't part of the app.
 */
export interface Feature<View, Notes = undefined> {
  phoneSn?: string;
  /** Sets up a new world. */
  prepare(server: Backend): Notes;
  /** Makes the stores, at each app start and after each change of the login. Awaits no request. */
  open(run: Run<Notes>): Promise<View>;
  /** What the screen does when it gains focus: loading, recovery. Follows every `open`. */
  focus: Step<View, Notes>;
  /** What the screen does when it closes. */
  close?(view: View): void;
  /** Nothing fails any more: the first employee finishes the work with what the screen offers. */
  finish: Step<View, Notes>;
  /** The assertions: never two effects, never a dead end. */
  check(view: View, run: Run<Notes>): void | Promise<void>;
}

/** Runs the steps once, then again for each mishap at each point where they wait. */
export async function withEveryMishap<View, Notes>(
  feature: Feature<View, Notes>,
  steps: Step<View, Notes>[],
  mishaps: readonly Mishap[] = ALL_MISHAPS,
): Promise<void> {
  const waits = await live(feature, steps, new Map());
  if (!waits.includes("write") || !waits.includes("request")) {
    throw new Error("These steps store nothing or send nothing");
  }
  for (const [index, wait] of waits.entries()) {
    for (const mishap of mishaps.filter((one) => canHappen(one, wait))) {
      await live(feature, steps, new Map([[index, mishap]]));
    }
  }
}

/** Runs random sequences of the steps with random mishaps, the same ones each time. */
export async function withRandomHistories<View, Notes>(
  feature: Feature<View, Notes>,
  steps: Record<string, Step<View, Notes>>,
  { runs = 40, seed = 1 } = {},
): Promise<void> {
  const names = fc.array(fc.constantFrom(...Object.keys(steps)), { minLength: 2, maxLength: 10 });
  const mishap = fc.tuple(fc.integer({ min: 0, max: 60 }), fc.constantFrom(...ALL_MISHAPS));
  const histories = fc.asyncProperty(names, fc.array(mishap, { maxLength: 8 }), (chosen, bad) =>
    live(
      feature,
      chosen.flatMap((name) => steps[name] ?? []),
      new Map(bad),
    ).then(() => {}),
  );
  await fc.assert(histories, { numRuns: runs, seed, includeErrorInReport: true });
}

/** A step that advances the clock and runs the app's timers. */
export const pass = (ms: number) => () => vi.advanceTimersByTimeAsync(ms);

/** The time between two presses. The harness adds it before each step. */
export const moment = () => void vi.setSystemTime(Date.now() + 1000);

/** A step that moves the clocks to the next day, as on a phone that slept through the night. */
export const nextDay = () => void vi.setSystemTime(Date.now() + 24 * 3600_000);

const MORNING = Date.parse("2026-03-05T10:00:00+08:00");

/** Timers that a step may wait for before it counts as stuck. */
const PATIENCE = 200;

/**
 * One run with its checks. A planned mishap strikes at its wait, or at the next one where it can
 * happen. Returns all waits.
 */
async function live<View, Notes>(
  feature: Feature<View, Notes>,
  steps: Step<View, Notes>[],
  planned: Map<number, Mishap>,
): Promise<Wait[]> {
  vi.useFakeTimers({
    now: MORNING,
    toFake: ["Date", "setTimeout", "clearTimeout", "setInterval", "clearInterval"],
  });
  const waits: Wait[] = [];
  const story: string[] = [];
  let troubled = true;
  function mishapAt(wait: Wait, what: string) {
    if (!troubled) return undefined;
    const due = [...planned].find(([at, one]) => at <= waits.length && canHappen(one, wait));
    waits.push(wait);
    if (due) planned.delete(due[0]);
    if (due || wait !== "read") story.push(`  ${wait} ${what}${due ? `  ← ${due[1]}` : ""}`);
    return due?.[1];
  }

  const server = createBackend(createWorld(() => Date.now()));
  const notes = feature.prepare(server);
  const phone = new FragilePhone(server, feature.phoneSn ?? PHONES.first, mishapAt);
  const employee = new Employee(feature, { server, phone, notes }, story);
  try {
    for (const step of steps) await employee.take(step);
    troubled = false;
    await employee.finish();
    return waits;
  } catch (cause) {
    const message = cause instanceof Error ? cause.message : String(cause);
    throw new Error(`${message}\nafter:\n${story.join("\n")}`, { cause });
  } finally {
    phone.app.dead = true;
    vi.useRealTimers();
    vi.unstubAllGlobals();
  }
}

/** Takes the steps, and reopens the app or the view whenever it is gone. */
class Employee<View, Notes> {
  private opened?: { view: View; loginChanges: number };
  private defect?: unknown;

  constructor(
    private readonly feature: Feature<View, Notes>,
    private readonly run: Run<Notes>,
    private readonly story: string[],
  ) {}

  async take(step: Step<View, Notes>): Promise<void> {
    await this.perform(step, await this.view());
  }

  async finish(): Promise<void> {
    const { phone } = this.run;
    await this.perform(function calm() {}, await this.view());
    if (phone.staffId !== phone.employee) phone.changeLogin(phone.employee);
    await this.take(this.feature.finish);
    await phone.deliverLateRequests();
    await this.feature.check(await this.view(), this.run);
  }

  private async view(): Promise<View> {
    const { feature, run, story } = this;
    const { phone } = run;
    while (phone.app.dead || this.opened?.loginChanges !== phone.loginChanges) {
      if (phone.app.dead) {
        story.push("the app starts");
        await phone.startApp();
      } else if (this.opened) feature.close?.(this.opened.view);
      const { loginChanges } = phone;
      this.opened = { view: await feature.open(run), loginChanges };
      await this.perform(feature.focus, this.opened.view);
    }
    return this.opened.view;
  }

  /** Returns when the step has ended, the app is dead, or the step waits for something slow. */
  private async perform(step: Step<View, Notes>, view: View): Promise<void> {
    const { phone } = this.run;
    this.story.push(step.name || "step");
    moment();
    const releaseEarlier = phone.takeSlow();
    let ended = false;
    (async () => step(view, this.run))()
      .catch((error) => {
        if (isDefect(error)) this.defect ??= error;
      })
      .then(() => {
        ended = true;
      });
    for (let timers = 0; ; timers += 1) {
      await this.rest();
      if (releaseEarlier()) await this.rest();
      if (this.defect) throw this.defect;
      if (ended || phone.app.dead || phone.hasSlow) break;
      if (timers === PATIENCE) throw new Error("The step never ends");
      vi.advanceTimersToNextTimer();
    }
    phone.reconnect();
  }

  private async rest(): Promise<void> {
    const { phone } = this.run;
    for (let seen = -1; seen !== phone.activity; ) {
      seen = phone.activity;
      await vi.dynamicImportSettled();
      await new Promise(setImmediate);
    }
  }
}

const isDefect = (error: unknown) =>
  error instanceof Error && /^(Type|Reference|Range|Assertion)Error$/.test(error.name);
