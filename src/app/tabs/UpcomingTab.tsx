import { EmptyView } from "@/component/list/EmptyView";

/** Stands in a tab until its feature is there. */
export function UpcomingTab() {
  return <EmptyView desc="暂无内容" />;
}
