/*
 * Gives `PagedRows` what is particular to shared groups: how a page is requested, and the key by
 * which a repeated group is recognised.
 */
import { PagedRows, type RowsPage } from "@/core/list/PagedRows";
import type { Id } from "@/core/reading/answer";
import { getRelatedGroups, type RelatedGroup } from "@/session/api/bff/friends";

/** The group chats that one friend shares with the employee. */
export class RelatedGroupsStore extends PagedRows<RelatedGroup> {
  constructor(
    readonly wxContactId: Id,
    private readonly request = getRelatedGroups,
  ) {
    super();
  }

  protected async fetchPage(pageIndex: number): Promise<RowsPage<RelatedGroup>> {
    const { wxContactId, pageSize } = this;
    const { data } = await this.request({ wxContactId, pageIndex, pageSize });
    // An answer without `hasMore` counts as the last page, and one without a total as 0.
    return { rows: data.list, total: data.total ?? 0, isLast: !data.hasMore };
  }

  protected keyOf(group: RelatedGroup): string {
    return group.wxUserId;
  }
}
