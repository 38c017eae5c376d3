import type { Page, Request } from "@playwright/test";
import { readRequest } from "../../server/backend";
import type { WorkPhoneServer } from "../../server/server";
import { expect } from "../fixtures";

/** Background calls, whatever screen is open. Those for arrears are for the badge. */
const BACKGROUND =
  /validateSession|usage|reminder|task-load|load-receipt|push|version|upgrade|arrears/i;

/** After this long without a request, the screen has settled. */
const QUIET_MS = 200;
const PATIENCE_MS = 10_000;

/** Where the app waits between two openings: this tab requests nothing on a return. */
const PARKING = "TabData";

/** Opens one route again and again, and reports what the page then shows and has requested. */
export class Opener {
  /** The good answers to the calls of an opening, by path; filled by `learn`. */
  readonly answers = new Map<string, Record<string, unknown>>();
  /** What went to the phone's log and to crash reports, in all starts of the app. */
  private logged = "";
  private readonly running = new Set<Request>();
  private lastActivity = 0;

  constructor(
    private readonly page: Page,
    private readonly server: WorkPhoneServer,
    private readonly route: string,
  ) {
    const note = (change: "add" | "delete") => (request: Request) => {
      this.running[change](request);
      this.lastActivity = Date.now();
    };
    page.on("request", note("add"));
    page.on("requestfinished", note("delete"));
    page.on("requestfailed", note("delete"));
  }

  private get isTab(): boolean {
    return this.route.startsWith("Tab");
  }

  /** Opens the route without any faults, and keeps the answers that it got. */
  async learn(params: object | undefined, shows: string): Promise<void> {
    const keep = async (request: Request) => {
      const bytes = request.postDataBuffer() ?? Buffer.alloc(0);
      const sent = { method: request.method(), url: request.url(), headers: request.headers() };
      const { path } = readRequest({ ...sent, bytes }, 0);
      const answer = await (await request.response())?.json().catch(() => undefined);
      if (answer?.code === 0 && !BACKGROUND.test(path) && !this.answers.has(path)) {
        this.answers.set(path, answer);
      }
    };
    await this.open(params, { restart: true, before: () => this.page.on("requestfinished", keep) });
    await expect(this.page.getByText(shows).filter({ visible: true }).first()).toBeAttached();
    await this.rest();
    this.page.off("requestfinished", keep);
  }

  /** `before` runs right before the opening's own requests. A tab is opened after a restart. */
  async open(params: object | undefined, { restart = false, before = (): unknown => 0 } = {}) {
    if (this.route === "TabTask") {
      await this.restart(before);
      return;
    }
    if (restart || this.isTab || !(await this.park())) {
      await this.restart();
      if (!this.isTab) await this.park();
    }
    before();
    await (this.isTab ? this.go("MainTabs", { screen: this.route }) : this.go(this.route, params));
  }

  /** Waits until the requests have ended, or until `isEnough`. False if that took too long. */
  async rest(isEnough = () => false): Promise<boolean> {
    const end = Date.now() + PATIENCE_MS;
    this.lastActivity = Date.now();
    while (this.running.size > 0 || Date.now() - this.lastActivity < QUIET_MS) {
      if (isEnough()) break;
      if (Date.now() > end) return false;
      await this.page.evaluate(() => new Promise((idle) => requestIdleCallback(idle)));
      await this.page.waitForTimeout(QUIET_MS / 4);
    }
    return true;
  }

  /** The texts on the screen, one to a line, without the `aria-hidden` tabs under it. */
  text(): Promise<string> {
    return this.page.evaluate(() => {
      const lines = (node: Node): string[] => {
        if (!(node instanceof Element)) return node instanceof Text ? [node.data] : [];
        const isCovered = node.ariaHidden === "true" && node.clientHeight > innerHeight / 2;
        if (isCovered || getComputedStyle(node).display === "none") return [];
        return node instanceof HTMLInputElement
          ? [node.value]
          : [...node.childNodes].flatMap(lines);
      };
      return lines(document.body).join("\n");
    });
  }

  /** The screen's calls that contain dates, leaving out the server's first `past` calls. */
  namedDays(past = 0): { path: string; days: string }[] {
    return this.server.requests.slice(past).flatMap(({ path, query, body }) => {
      const days = JSON.stringify([query, body]).match(/\d{4}-\d\d-\d\d/g);
      return days && !BACKGROUND.test(path) ? [{ path, days: days.join() }] : [];
    });
  }

  async log(): Promise<string> {
    this.logged += await this.page.evaluate(() => {
      const calls = window.workPhone?.calls.splice(0) ?? [];
      const logs = calls.filter(({ module }) => /^(LogRecorder|CrashReporter)$/.test(module));
      return JSON.stringify(logs, (_, value) => (value instanceof Error ? String(value) : value));
    });
    return this.logged;
  }

  private async restart(before = (): unknown => 0): Promise<void> {
    await this.log();
    await this.page.evaluate(() => localStorage.clear());
    await this.page.goto("about:blank");
    this.running.clear();
    before();
    await this.page.goto(this.server.url);
    await expect(this.page.getByRole("tablist").last()).toBeVisible({ timeout: PATIENCE_MS });
    if (this.route !== "TabTask") await this.rest();
  }

  /** Leaves the route. False if that isn't possible, as with a filled-in form. */
  private async park(): Promise<boolean> {
    await this.go("MainTabs", { screen: PARKING });
    await this.rest();
    const hasDialog = (await this.page.locator("[role$=dialog]:visible").count()) > 0;
    return !hasDialog && this.page.getByTestId(`tab-${PARKING}`).isVisible();
  }

  /** Functions can't be sent to the page, so empty ones with their names are made there. */
  private go(route: string, params: object | undefined): Promise<void> {
    const entries = Object.entries(params ?? {});
    const isCallback = ([, value]: [string, unknown]) => typeof value === "function";
    const values = params && Object.fromEntries(entries.filter((entry) => !isCallback(entry)));
    const callbacks = entries.filter(isCallback).map(([name]) => name);
    return this.page.evaluate(
      ({ route, values, callbacks }) => {
        for (const name of callbacks) Object.assign(values ?? {}, { [name]: () => {} });
        window.workPhone.open(route, values);
      },
      { route, values, callbacks },
    );
  }
}
