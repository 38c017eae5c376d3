import { runInAction } from "mobx";
import type { ListBaseStore } from "@/core/list/ListBaseStore";
import type { Id } from "@/core/reading/answer";

/** Opens the player of one row's recording and closes any other. */
export function openOnlyPlayer<Row extends { id: Id; showPlay?: boolean }>(
  list: ListBaseStore<Row>,
  id: Id,
): void {
  runInAction(() => {
    for (const row of list.dataSource) {
      const showPlay = String(row.id) === String(id);
      if (showPlay !== Boolean(row.showPlay)) list.replaceOne({ ...row, showPlay });
    }
  });
}
