/*
 * Renders the record cell and the comment sheet inside OverlayHost and checks the text, links and
 * buttons that a user would find there. The cell tests share one record and a set of handlers that
 * do nothing, and add props where these change the outcome. FlashList is replaced before anything
 * renders, so the sheet's rows exist in the DOM.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { AllCommentsModal } from "./AllCommentsModal";
import { FollowRecordCell } from "./FollowRecordCell";

// Nothing has a size here: the real list would render no rows. React Native's has the same props.
vi.mock("@/component/list/FlashList", async () => ({
  FlashList: (await import("react-native")).FlatList,
}));

/**
 * The empty staffName is what turns the follower into "-" in the first test.
 */
const data = { id: 1, name: "新店", followDate: "2026-03-05 09:30:00", staffName: "" };
const handlers = { onPlayAudioClick() {}, onPictureClick() {}, onExpand() {} };

test("a record without content shows only its head, without a link", () => {
  render(<FollowRecordCell data={data} {...handlers} />, { wrapper: OverlayHost });
  expect(screen.getByTestId("follow-record").textContent).toBe(
    "新店09:30\u00a0\u00a0\u00a0 跟进人：-",
  );
  expect(screen.queryByRole("link")).toBeNull();
});

test("an inspection's head shows the date, and is a link if the detail can be opened", () => {
  // Two props differ from the test above: the handler makes the head a link, and the origin puts
  // the date before the time.
  const onDetailClick = vi.fn();
  const more = { onDetailClick, from: "ShopInspectionListScreen" } as const;
  render(<FollowRecordCell data={data} {...handlers} {...more} />, { wrapper: OverlayHost });
  fireEvent.click(screen.getByRole("link", { name: /26-03-05 09:30/ }));
  expect(onDetailClick).toHaveBeenCalledWith(data);
});

test("the sheet of comments lists them and asks to be closed", async () => {
  const onClose = vi.fn();
  const comments = [
    { staffName: "沈国栋", content: "再约一次", createdDate: "2020-03-05 09:30:00" },
  ];
  render(<AllCommentsModal visible title="全部评论(1)" comments={comments} onClose={onClose} />, {
    wrapper: OverlayHost,
  });
  // findByText waits for its text and throws if it doesn't come, so the loop needs no expect.
  for (const text of ["沈国栋", "再约一次", "20-03-05 09:30"]) await screen.findByText(text);
  fireEvent.click(screen.getByRole("button", { name: "关闭" }));
  expect(onClose).toHaveBeenCalled();
});
