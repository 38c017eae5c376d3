import type { Envelope } from "./call";

/** What goes wrong with a call. Without `lasting`, only the next call is affected. */
export interface Fault {
  /** Affects every call until the handle's `end()`. */
  lasting?: boolean;
  /** The answer is made at once and sent this many milliseconds later. */
  delay?: number;
  /** The answer is made at once and sent when the handle's `release()` is called. */
  hold?: boolean;
  /** Answers with this HTTP status instead of running the handler. */
  status?: number;
  /** Answers with this body instead of running the handler. */
  envelope?: Envelope | Record<string, unknown>;
  /** Closes the connection without an answer: "before" or "after" the call took effect. */
  cut?: "before" | "after";
  /** For a stream: this many pieces are sent before `delay`, `hold` or `cut: "after"` strikes. */
  afterPieces?: number;
}

export interface FaultHandle {
  /** How many calls the fault has affected. */
  readonly hits: number;
  /** Sends the held answers, and holds no more from now on. */
  release(): void;
  /** Later calls are answered normally again. */
  end(): void;
}

export interface ActiveFault extends Fault {
  released: Promise<void>;
}

/** The faults that wait for their calls, oldest first. */
export class Faults {
  private readonly waiting: { path: string; fault: ActiveFault; hit(): void }[] = [];
  private readonly gates = new Set<() => void>();

  add(path: string, fault: Fault): FaultHandle {
    let open = () => {};
    const released = fault.hold
      ? new Promise<void>((resolve) => {
          open = resolve;
        })
      : Promise.resolve();
    this.gates.add(open);
    let hits = 0;
    const entry = {
      path,
      fault: { ...fault, released },
      hit: () => {
        hits += 1;
      },
    };
    this.waiting.push(entry);
    return {
      get hits() {
        return hits;
      },
      release: open,
      end: () => this.remove(entry),
    };
  }

  take(path: string): ActiveFault | undefined {
    const entry = this.waiting.find((one) => one.path === path);
    if (!entry) return undefined;
    entry.hit();
    if (!entry.fault.lasting) this.remove(entry);
    return entry.fault;
  }

  /** Releases every held answer, so that the server can close. */
  releaseAll(): void {
    for (const open of this.gates) open();
  }

  private remove(entry: (typeof this.waiting)[number]): void {
    const index = this.waiting.indexOf(entry);
    if (index >= 0) this.waiting.splice(index, 1);
  }
}
