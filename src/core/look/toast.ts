import { makeAutoObservable } from "mobx";
import { logShown } from "../log/failure";
import { clamp } from "../numbers/clamp";

type Kind = "text" | "success" | "loading";

/**
 * The one toast of the app; the kit draws it. A text stays for its full time, whatever loads begin
 * or end meanwhile: `dismiss` ends a loading state, never a text. A text replaces a loading state
 * for good, so a caller that shows a failure needn't dismiss. Durations are in seconds.
 */
export class Toast {
  current: { kind: Kind; text: string } | null = null;
  /** A load that began while a text was being read; it shows when the text has had its time. */
  private waiting: string | null = null;
  /** The loads that keep the loading state up. */
  private readonly holders = new Set<object>();
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable<this, "timer" | "waiting" | "holders">(
      this,
      { timer: false, waiting: false, holders: false },
      { autoBind: true },
    );
  }

  show(text: string, seconds = readingTime(text)): void {
    this.present("text", text, seconds);
  }

  success(text: string, seconds = readingTime(text)): void {
    this.present("success", text, seconds);
  }

  loading(text = "加载中..."): void {
    if (this.current && this.current.kind !== "loading") this.waiting = text;
    else this.current = { kind: "loading", text };
  }

  /**
   * Shows the loading state until the returned function is called. With several loads at a time, it
   * stays until the last of them has ended.
   */
  hold(text?: string): () => void {
    const holder = {};
    this.holders.add(holder);
    this.loading(text);
    return () => {
      if (this.holders.delete(holder) && this.holders.size === 0) this.dismiss();
    };
  }

  dismiss(): void {
    this.holders.clear();
    this.waiting = null;
    if (this.current?.kind === "loading") this.current = null;
  }

  private present(kind: Kind, text: string, seconds: number): void {
    clearTimeout(this.timer);
    this.holders.clear();
    this.waiting = null;
    this.current = text ? { kind, text } : null;
    if (!text) return;
    logShown(text);
    this.timer = setTimeout(this.end, seconds * 1000);
  }

  private end(): void {
    this.current = this.waiting === null ? null : { kind: "loading", text: this.waiting };
    this.waiting = null;
  }
}

/** Two seconds for a short text, up to five for a long one. */
const readingTime = (text: string): number => clamp(text.length / 8, 2, 5);

export const toast = new Toast();
