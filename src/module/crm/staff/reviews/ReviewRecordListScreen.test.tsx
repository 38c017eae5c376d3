/*
 * Guards the split of the list screen into small observers: opening the sheet and typing in it
 * must not draw a card again. The real screen runs on a mocked API, with a spy that counts the
 * calls of the card component.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import type { ReactNode } from "react";
import { expect, test, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { fetchReviewList } from "@/session/api/gateway";
import { ReviewCardItem } from "./cards";
import { ReviewRecordListScreen } from "./ReviewRecordListScreen";

vi.mock("@/session/api/gateway");
// With `spy` the real cards are still drawn, and their calls are recorded.
vi.mock("./cards", { spy: true });
// In this test nothing has a size, so the real list would render no rows.
vi.mock("@/component/list/RefreshListView", () => ({
  RefreshListView: (list: { data: { id: number }[]; renderItem(row: object): ReactNode }) =>
    list.data.map((item) => <div key={item.id}>{list.renderItem({ item })}</div>),
}));
vi.setConfig({ testTimeout: 30_000 });

test("opening the sheet and typing a comment re-renders no card", async () => {
  vi.mocked(fetchReviewList).mockResolvedValue({ code: 0, data: { rows: [{ id: 1 }], total: 1 } });
  const props = { route: { params: {} } } as ScreenProps<"ReviewRecordListScreen">;
  render(
    <>
      <ReviewRecordListScreen {...props} />
      <OverlayHost />
    </>,
  );
  const comment = await screen.findByText("评论", {}, { timeout: 10_000 });
  // Counted once the card is on screen, so the renders of the first load don't matter.
  const drawn = vi.mocked(ReviewCardItem).mock.calls.length;
  fireEvent.click(comment);
  fireEvent.change(await screen.findByPlaceholderText("请输入"), { target: { value: "写得好" } });
  // Shows that the three typed characters reached the sheet; otherwise the count below could hold
  // because nothing had happened.
  expect(screen.getByText("3/200")).toBeTruthy();
  expect(ReviewCardItem).toHaveBeenCalledTimes(drawn);
});
