import { makeAutoObservable } from "mobx";

const SHOWN_MS = 2000;

type Kind = "text" | "success" | "loading";

/**
 * The one toast of the app; the kit draws it. A text stays its time and replaces a loading state
 * for good: `dismiss` ends a loading state, never a text.
 */
class Toast {
  current: { kind: Kind; text: string } | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    makeAutoObservable<this, "timer">(this, { timer: false }, { autoBind: true });
  }

  show(text: string, duration = SHOWN_MS): void {
    this.present("text", text, duration);
  }

  success(text: string, duration = SHOWN_MS): void {
    this.present("success", text, duration);
  }

  loading(text = "加载中..."): void {
    this.present("loading", text);
  }

  dismiss(): void {
    if (this.current?.kind === "loading") this.current = null;
  }

  private present(kind: Kind, text: string, duration?: number): void {
    clearTimeout(this.timer);
    this.current = { kind, text };
    if (duration !== undefined) this.timer = setTimeout(this.end, duration);
  }

  private end(): void {
    this.current = null;
  }
}

export const toast = new Toast();
