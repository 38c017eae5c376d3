import { type Answers, goodPhone } from "./goodPhone.web";

export interface NativeCall {
  module: string;
  method: string;
  args: unknown[];
}

type Listener = (payload: unknown) => void;
type OpenRoute = (route: string, params?: object) => void;

/**
 * The simulated work phone of the browser form. People and tests reach it as `window.workPhone`;
 * the platform files ask it for everything that only a phone can do.
 */
export class SimulatedPhone {
  /** Every native call so far, in order. */
  readonly calls: NativeCall[] = [];

  private readonly modules: Answers = goodPhone((event, payload) => this.emit(event, payload));
  private readonly listeners = new Map<string, Set<Listener>>();
  private openRoute: OpenRoute | undefined;

  /** Sets a method's result: a value, or a function of its arguments. An Error is thrown. */
  answer(module: string, method: string, value: unknown): void {
    const methods = this.modules[module] ?? {};
    this.modules[module] = methods;
    methods[method] = { ...methods[method], value };
  }

  /** Takes a module off the phone, as on an older work phone. */
  remove(module: string): void {
    delete this.modules[module];
  }

  /** Raises a native event, such as "appState" with "background" or "active". */
  emit(event: string, payload?: unknown): void {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(payload);
  }

  /** Opens any registered route, as a link or a company page does on the phone. */
  open(route: string, params?: object): void {
    this.openRoute?.(route, params);
  }

  /** The app says how its routes are opened. */
  onOpen(open: OpenRoute): void {
    this.openRoute = open;
  }

  on(event: string, listener: Listener): () => void {
    const listeners = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, listeners.add(listener));
    return () => listeners.delete(listener);
  }

  /** Calls a method as the app would: the call is recorded, then answered. */
  call(module: string, method: string, args: unknown[]): unknown {
    this.calls.push({ module, method, args });
    const answer = this.modules[module]?.[method];
    if (answer?.notice) showNotice(answer.notice(...args));
    const give = () => {
      const value = typeof answer?.value === "function" ? answer.value(...args) : answer?.value;
      if (value instanceof Error) throw value;
      return value;
    };
    return answer?.blocking ? give() : new Promise((resolve) => resolve(give()));
  }

  module(name: string): Record<string, (...args: unknown[]) => unknown> | undefined {
    const methods = this.modules[name];
    if (!methods) return undefined;
    return Object.fromEntries(
      Object.keys(methods).map((method) => [
        method,
        (...args: unknown[]) => this.call(name, method, args),
      ]),
    );
  }
}

/** Shows briefly what the phone would have done. */
function showNotice(text: string): void {
  if (typeof document === "undefined") return;
  const notice = document.createElement("div");
  notice.textContent = `工作机：${text}`;
  notice.setAttribute("data-testid", "work-phone-notice");
  notice.style.cssText =
    "position:fixed;top:12px;left:50%;transform:translateX(-50%);z-index:9999;padding:8px 14px;" +
    "border-radius:16px;background:rgba(20,24,30,.86);color:#fff;font:13px sans-serif;" +
    "pointer-events:none;max-width:80%;overflow:hidden;text-overflow:ellipsis;white-space:nowrap";
  document.body.append(notice);
  setTimeout(() => notice.remove(), 1600);
}

interface Page {
  workPhone?: SimulatedPhone;
  /** Prepares the phone, if the page has set it before the app loads. */
  workPhoneSetup?: ((phone: SimulatedPhone) => void) | undefined;
}

export const workPhone = new SimulatedPhone();
const page = globalThis as typeof globalThis & Page;
page.workPhone = workPhone;
page.workPhoneSetup?.(workPhone);
