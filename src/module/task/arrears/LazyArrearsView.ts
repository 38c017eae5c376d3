/*
 * Imports the arrears view's module only when it is needed.
 */
import { lazyScreen } from "@/component/lazyScreen";
import type { ArrearsStore } from "./ArrearsStore";

export const LazyArrearsView = lazyScreen<{ store: ArrearsStore }>(
  async () => (await import("./ArrearsView")).ArrearsView,
);
