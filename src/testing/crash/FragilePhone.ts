import { vi } from "vitest";
import {
  type Backend,
  type Incoming,
  type LoggedRequest,
  readRequest,
} from "../../../server/backend";
import { deviceOf, renewSession } from "../../../server/world/sessions";
import { connect } from "../localApp";
import type { Mishap, Wait } from "./mishaps";

export interface SentRequest extends LoggedRequest {
  /** Who was logged in when the request was sent. */
  staffId: number;
  /** All that the phone had stored by then, as one string. */
  stored: string;
}

/** What a dead app waits for never comes, so none of its code runs on, not even a `finally`. */
const never = () => new Promise<never>(() => {});

const NO_RECEIPT = '"NOT_FOUND"';

/** A phone whose storage survives app restarts, and on which anything awaited can go wrong. */
export class FragilePhone {
  readonly storage = new Map<string, string>();
  readonly sent: SentRequest[] = [];
  readonly employee: number;
  /** Counts the app's waits as they begin and end: while it rises, the app isn't idle yet. */
  activity = 0;
  loginChanges = 0;
  app = { dead: true };

  private offline = false;
  private slow: (() => void)[] = [];
  /** Delayed requests. Each waits for `until`: a missing receipt, or another call of its path. */
  private late: { request: Incoming; until: string }[] = [];
  private logIn = () => {};

  constructor(
    private readonly server: Backend,
    private readonly phoneSn: string,
    private readonly mishapAt: (wait: Wait, what: string) => Mishap | undefined,
  ) {
    this.employee = this.staffId;
  }

  /** Who is logged in. */
  get staffId(): number {
    return deviceOf(this.server.world, this.phoneSn).staffId;
  }

  /** Loads every module anew: no promise, state or timer of an earlier app reaches this one. */
  async startApp(): Promise<void> {
    const now = Date.now();
    vi.clearAllTimers();
    // Clearing the timers resets the clock to its start.
    vi.setSystemTime(now);
    vi.resetModules();
    this.slow = [];
    const app = { dead: false };
    this.app = app;
    const { deviceStorage } = await import("@/core/platform/storage");
    const { LOGIN_KEY } = await import("@/core/storage/appStorage");
    const stored = async <T>(wait: Wait, key: string, work: () => T) =>
      key === LOGIN_KEY ? work() : this.wait(app, wait, key, async () => work());
    deviceStorage.getItem = (key) => stored("read", key, () => this.storage.get(key) ?? null);
    deviceStorage.setItem = (key, text) =>
      stored("write", key, () => void this.storage.set(key, text));
    deviceStorage.removeItem = (key) => stored("write", key, () => void this.storage.delete(key));
    deviceStorage.getAllKeys = () => stored("read", "all keys", () => [...this.storage.keys()]);
    this.logIn = await connect(this.server, this.phoneSn, (request) => this.carry(app, request));
    this.logIn();
  }

  /** Logs somebody in, as the management app does. The same employee gets a new session. */
  changeLogin(staffId = this.staffId): void {
    deviceOf(this.server.world, this.phoneSn).staffId = staffId;
    renewSession(this.server.world, this.phoneSn);
    this.loginChanges += 1;
    this.logIn();
  }

  reconnect(): void {
    this.offline = false;
  }

  /** Takes what is slow now. The returned function lets it go on, and says if there was any. */
  takeSlow(): () => boolean {
    const slow = this.slow.splice(0);
    return () => slow.splice(0).map((release) => release()).length > 0;
  }

  get hasSlow(): boolean {
    return this.slow.length > 0;
  }

  async deliverLateRequests(until?: string): Promise<void> {
    const due = this.late.filter((one) => !until || one.until === until);
    this.late = this.late.filter((one) => !due.includes(one));
    for (const { request } of due) await this.server.answer(request);
  }

  private carry(app: { dead: boolean }, request: Incoming) {
    if (app.dead) return never();
    const logged = readRequest(request, Date.now());
    const stored = [...this.storage.values()].join("\n");
    const leave = () => this.sent.push({ ...logged, staffId, stored });
    const { staffId } = this;
    return this.wait(app, "request", logged.path, async (mishap) => {
      leave();
      if (mishap === "request arrives late" || mishap === "dies with the request on its way") {
        this.late.push({ request, until: NO_RECEIPT });
        this.offline = true;
      }
      if (mishap === "request meets its resend") {
        this.late.push({ request, until: logged.path });
        this.offline = true;
      }
      if (mishap === "request is lost") this.offline = true;
      if (this.offline) return undefined;
      await this.deliverLateRequests(logged.path);
      const reply = await this.server.answer(request);
      if (String(reply?.body).includes(NO_RECEIPT)) await this.deliverLateRequests(NO_RECEIPT);
      if (mishap === "answer is lost") this.offline = true;
      return mishap === "answer is lost" || mishap === "answer is lost once" ? undefined : reply;
    });
  }

  private async wait<T>(
    app: { dead: boolean },
    wait: Wait,
    what: string,
    work: (mishap?: Mishap) => Promise<T>,
  ): Promise<T> {
    if (app.dead) return never();
    this.activity += 1;
    const mishap = this.mishapAt(wait, what);
    if (mishap === "write fails") throw new Error("存储空间不足");
    const working = mishap === "dies before" ? never() : work(mishap);
    if (mishap?.startsWith("dies")) app.dead = true;
    const result = await working;
    if (mishap === "is slow") await new Promise<void>((release) => this.slow.push(release));
    if (app.dead) return never();
    if (mishap === "new session") this.changeLogin();
    if (mishap?.startsWith("another employee")) this.changeEmployee();
    if (mishap === "another employee and back") this.changeEmployee();
    this.activity += 1;
    return result;
  }

  private changeEmployee(): void {
    const colleague = this.server.world.devices.find(({ staffId }) => staffId !== this.employee);
    this.changeLogin(this.staffId === this.employee ? colleague?.staffId : this.employee);
  }
}
