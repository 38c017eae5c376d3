import { lazyScreen } from "@/component/lazyScreen";
import type { ArrearsStore } from "./ArrearsStore";

/** Only the badge comes with the task tab. */
export const LazyArrearsView = lazyScreen<{ store: ArrearsStore }>(
  async () => (await import("./ArrearsView")).ArrearsView,
);
