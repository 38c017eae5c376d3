import { loginCount } from "./login";

export interface Load {
  /** A newer load began, the owner has gone, or somebody else has logged in: drop the answer. */
  readonly late: boolean;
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

  /** Makes every earlier load late. */
  begin(): Load {
    this.newest += 1;
    return this.join();
  }

  /** A load that goes with the newest one, such as its next page, and is late with it. */
  join(): Load {
    const own = this.newest;
    const login = loginCount();
    const isLate = () => own !== this.newest || login !== loginCount();
    return {
      get late() {
        return isLate();
      },
    };
  }

  /** Makes every running load late; for an owner that goes. */
  dispose(): void {
    this.newest += 1;
  }
}
