import { makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { bindForegroundPolling } from "@/core/async/polling";
import { isSameJson } from "@/core/reading/json";
import { getAiTaskContext } from "@/session/api/bff/tasks";
import type { AiTaskContract } from "@/session/api/taskContract";
import { AiTaskSnapshotPoller } from "./AiTaskSnapshotPoller";

/** Keeps the task contract of one login and day current. */
export class ContractWatch {
  /** The last answer failed: what the contract says can't be trusted until the next good one. */
  hasFailed = false;

  private readonly loads = new LatestLoads();
  private readonly poller = new AiTaskSnapshotPoller(() => this.fetch());

  constructor(
    private readonly sessionId: string,
    /** The given contract is used until the server has answered. */
    public contract: AiTaskContract | undefined,
  ) {
    makeObservable(this, { hasFailed: observable, contract: observableRef });
  }

  /** Polls while the app is in the foreground and online, until the returned function is called. */
  follow = (): (() => void) => bindForegroundPolling(this.poller, () => this.loads.dispose());

  /** Asks at once; a failure shows in `hasFailed`. */
  refresh = (): void => void this.fetch().catch(() => {});

  private async fetch(): Promise<void> {
    const load = this.loads.begin();
    try {
      const { data } = await getAiTaskContext(this.sessionId);
      if (load.late) return;
      runInAction(() => {
        // An equal contract isn't a change, and mustn't re-render anything.
        if (!isSameJson(data, this.contract)) this.contract = data;
        this.hasFailed = false;
      });
    } catch (failure) {
      runInAction(() => {
        if (!load.late) this.hasFailed = true;
      });
      throw failure;
    }
  }
}
