/*
 * Runs the legacy store against a simulated server whose list changes between requests;
 * `losesNoRow` drives loading, scrolling and completing through the callbacks returned here.
 */
import { it, vi } from "vitest";
import { getAiTaskList } from "@/session/api/bff/tasks";
import { losesNoRow } from "@/testing/changingList";
import { TaskListStore } from "./TaskListStore";

vi.mock("@/session/api/bff/tasks");

it("a legacy list, in which completed tasks stay on show, loses no task", () =>
  losesNoRow((server) => {
    vi.mocked(getAiTaskList).mockImplementation(async (query) => {
      const { ids, total } = server.page((query as { pageIndex: number }).pageIndex);
      return { code: 0, data: { list: ids.map((id) => ({ id })), total } };
    });
    const store = new TaskListStore({ mode: "LEGACY_QNDA" });
    return {
      load: () => store.reload(),
      reload: () => store.reload(),
      scroll: () => store.loadMore(),
      shown: () => store.dataSource.map(({ id }) => id),
      hasEnded: () => store.isNoMoreData,
      // "unclosed" is the store's initial track, so the completion also ticks the loaded row and
      // lowers the total.
      remove: (id) => store.markLegacyCompleted({ id }, "unclosed"),
    };
  }));
