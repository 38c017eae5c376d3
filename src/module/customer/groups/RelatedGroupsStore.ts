import { RefreshState } from "@/core/list/refreshState";
import type { Id } from "@/core/reading/answer";
import { getRelatedGroups, type RelatedGroup } from "@/session/api/bff/friends";
import { PagedRows, type RowsPage } from "../list/PagedRows";

/** The group chats that one friend shares with the employee. */
export class RelatedGroupsStore extends PagedRows<RelatedGroup> {
  constructor(
    readonly wxContactId: Id,
    private readonly request = getRelatedGroups,
  ) {
    super();
  }

  /** What the list shows. */
  get refreshState(): RefreshState {
    if (this.refreshing) return RefreshState.HeaderRefreshing;
    if (this.loading) return RefreshState.FooterRefreshing;
    if (this.rows.length === 0) return RefreshState.Idle;
    if (this.errorPhase === "loadMore") return RefreshState.Failure;
    return this.hasMore ? RefreshState.Idle : RefreshState.NoMoreData;
  }

  protected async fetchPage(pageIndex: number): Promise<RowsPage<RelatedGroup>> {
    const { wxContactId, pageSize } = this;
    const { data } = await this.request({ wxContactId, pageIndex, pageSize });
    const isLast = !data.hasMore || data.list.length === 0;
    return { rows: data.list, total: data.total ?? 0, isLast };
  }

  protected keyOf(group: RelatedGroup): string {
    return group.wxUserId;
  }
}
