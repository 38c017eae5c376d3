import { observable, runInAction } from "mobx";
import { afterFrame } from "@/core/async/afterFrame";

const PAUSE_MS = 400;

/**
 * The rows of a list have just moved by themselves, and a touch may still be meant for the row that
 * stood there before. So for a moment a touch only scrolls.
 */
class MovePause {
  private readonly state = observable.box(false);
  private stopWaiting = () => {};

  get isOn(): boolean {
    return this.state.get();
  }

  /** For a layout effect: the pause is on before the rows show in their new places. */
  begin(): void {
    const tell = (isOn: boolean) => runInAction(() => this.state.set(isOn));
    tell(true);
    this.stopWaiting();
    this.stopWaiting = afterFrame(() => {
      const timer = setTimeout(tell, PAUSE_MS, false);
      return () => clearTimeout(timer);
    });
  }
}

/** One for the whole app: the lists of two views can stand in the same place. */
export const movePause = new MovePause();
