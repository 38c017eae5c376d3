import { existsSync } from "node:fs";
import { resolve } from "node:path";
import { test as base, expect, type Locator, type Page } from "@playwright/test";
import { startServer, type WorkPhoneServer } from "../server/server";
import type { NativeCall, SimulatedPhone } from "../src/core/platform/workPhone.web";

/** The browser build under test; WEB_BUILD names another one. */
const web = resolve(process.env.WEB_BUILD ?? "dist/web");

declare global {
  interface Window {
    workPhone: SimulatedPhone;
  }
}

interface Preparation {
  /** Settings of the build, as `window.buildSettings`. */
  settings?: Record<string, unknown>;
  /** Prepares the simulated phone. Runs in the page, so it can't use the test's variables. */
  phone?: (phone: SimulatedPhone) => void;
}

/** What a person does with the phone itself. */
export class Phone {
  constructor(
    private readonly page: Page,
    private readonly server: WorkPhoneServer,
  ) {}

  async startApp({ settings, phone }: Preparation = {}): Promise<void> {
    const lines = [
      `window.buildSettings = ${JSON.stringify(settings ?? {})};`,
      phone ? `window.workPhoneSetup = ${phone};` : "",
    ];
    await this.page.addInitScript(lines.join("\n"));
    await this.page.goto(this.server.url);
  }

  /** Goes to another app; `comeBack` returns to this one. */
  leave = () => this.emit("appState", "background");
  comeBack = () => this.emit("appState", "active");

  /** Is in another app for this long. The page's clock stands still afterwards. */
  async beAway(minutes: number): Promise<void> {
    await this.leave();
    await this.letPass(minutes);
    await this.comeBack();
  }

  async letPass(minutes: number): Promise<void> {
    const now = await this.page.evaluate(() => Date.now());
    await this.page.clock.setFixedTime(now + minutes * 60_000);
  }

  emit(event: string, payload?: unknown): Promise<void> {
    const raise = ([name, value]: [string, unknown]) => window.workPhone.emit(name, value);
    return this.page.evaluate(raise, [event, payload] as [string, unknown]);
  }

  /** Opens a route as a link or a company page does. */
  openRoute(route: string, params?: object): Promise<void> {
    const open = ([name, value]: [string, object?]) => window.workPhone.open(name, value);
    return this.page.evaluate(open, [route, params] as [string, object?]);
  }

  /** Pulls the list in the middle of the screen down to refresh it. */
  async pullDown(): Promise<void> {
    const { mouse } = this.page;
    await mouse.move(200, 300);
    await mouse.down();
    await mouse.move(200, 520, { steps: 10 });
    await mouse.up();
  }

  /** Scrolls a list down, page after page, until the row is in view and at rest. */
  async scrollDownTo(row: Locator): Promise<void> {
    await this.page.mouse.move(200, 500);
    await expect(async () => {
      await this.page.mouse.wheel(0, 300);
      await expect(row).toBeInViewport({ timeout: 100 });
    }).toPass({ intervals: [100] });
    await row.scrollIntoViewIfNeeded();
  }

  /** The native calls of one method so far. */
  calls(module: string, method: string): Promise<NativeCall[]> {
    return this.page.evaluate(
      ([wantedModule, wantedMethod]) =>
        window.workPhone.calls.filter(
          (call) => call.module === wantedModule && call.method === wantedMethod,
        ),
      [module, method],
    );
  }
}

/**
 * Each test has a work-phone server of its own, in the same process: its world is changed by plain
 * function calls. A test fails when the page throws an error that nobody caught.
 */
export const test = base.extend<{ server: WorkPhoneServer; phone: Phone }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads what a fixture needs from here
  server: async ({}, use) => {
    if (!existsSync(web)) throw new Error(`No browser build in ${web}: npm test makes one`);
    const server = await startServer({ web });
    await use(server);
    await server.close();
  },
  page: async ({ page }, use) => {
    const errors: Error[] = [];
    page.on("pageerror", (error) => errors.push(error));
    await use(page);
    expect(errors, "errors in the page").toEqual([]);
  },
  phone: async ({ page, server }, use) => use(new Phone(page, server)),
});

export { expect };
