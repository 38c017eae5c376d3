export interface SentinelView {
  /** The section's "load more" row. */
  sentinelVisible: boolean;
  /** The row that stands in its place while the section loads. */
  loadingVisible: boolean;
}

type State =
  | { is: "armed" }
  /** Armed again once the sentinel has been seen and has left the view. */
  | { is: "closed"; isSeen: boolean }
  | { is: "requesting"; sawLoading: boolean; hasLeft: boolean; sawSentinel: boolean };

/**
 * Allows one automatic next page for each appearance of a section's "load more" row, so that
 * somebody who wants to scroll past a long section isn't held up by page after page.
 */
export class GroupSentinelArmGate {
  private state: State = { is: "armed" };

  /** True: ask for the next page now. */
  onViewability({ sentinelVisible, loadingVisible }: SentinelView): boolean {
    const { state } = this;
    if (state.is === "requesting") {
      if (sentinelVisible) state.sawSentinel = true;
      else if (loadingVisible) state.sawLoading = true;
      else if (state.sawLoading) state.hasLeft = true;
    } else if (sentinelVisible) {
      this.state = { is: "closed", isSeen: true };
    } else if (state.is === "closed" && state.isSeen && !loadingVisible) {
      this.reset();
    }
    return state.is === "armed" && sentinelVisible;
  }

  beginRequest(): void {
    this.state = { is: "requesting", sawLoading: false, hasLeft: false, sawSentinel: false };
  }

  endRequest({ hasMore }: { hasMore: boolean }): void {
    const during = hasMore && this.state.is === "requesting" ? this.state : undefined;
    if (during?.hasLeft) this.reset();
    else this.state = { is: "closed", isSeen: during?.sawSentinel === true };
  }

  reset(): void {
    this.state = { is: "armed" };
  }
}
