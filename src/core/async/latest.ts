import { toast } from "../look/toast";
import { loginCount } from "../storage/login";

export interface Load {
  /** A newer load began, the owner has gone, or somebody else has logged in: drop the answer. */
  readonly late: boolean;
  /** Shows the loading toast until the request has ended, a newer load begins or the owner goes. */
  underToast<T>(request: Promise<T>, text?: string): Promise<T>;
}

/**
 * The newest answer wins. Each kind of data that a store or screen loads has one of these:
 *
 *     const load = this.loads.begin();
 *     const answer = await fetchPage(1);
 *     if (load.late) return;
 */
export class LatestLoads {
  private newest = 0;
  private readonly toasts = new Set<() => void>();

  /** Makes every earlier load late. */
  begin(): Load {
    this.dispose();
    return this.join();
  }

  /** Begins a load that becomes late with the newest one, such as a load of the next page. */
  join(): Load {
    const own = this.newest;
    const login = loginCount();
    const isLate = () => own !== this.newest || login !== loginCount();
    return {
      get late() {
        return isLate();
      },
      underToast: (request, text) => (isLate() ? request : this.underToast(request, text)),
    };
  }

  /** Makes every running load late. Owners call it when they close. */
  dispose(): void {
    this.newest += 1;
    for (const endToast of this.toasts) endToast();
  }

  private underToast<T>(request: Promise<T>, text?: string): Promise<T> {
    const endToast = toast.hold(text);
    this.toasts.add(endToast);
    return request.finally(() => {
      this.toasts.delete(endToast);
      endToast();
    });
  }
}
