/*
 * Takes one sheet through busy, open and closing by changing its props, with back presses and a
 * click between them.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { OverlayHost } from "./OverlayHost";
import { Sheet, type SheetProps } from "./Sheet";

it("refuses to close while it saves, and reports closing once", async () => {
  const onClose = vi.fn();
  const sheet = (props: Partial<SheetProps>) => (
    <OverlayHost>
      <Sheet title="回访记录" onClose={onClose} {...props} />
    </OverlayHost>
  );
  const back = () => act(async () => workPhone.emit("hardwareBackPress"));
  const view = render(sheet({ busy: true }));
  fireEvent.click(screen.getByRole("button", { name: "关闭回访记录" }));
  await back();
  expect(onClose).not.toHaveBeenCalled();

  // The first press reaches `onClose`. Then `visible` turns false, and the sheet's own guard drops
  // whatever the end of the exit reports, so the count stays at one.
  view.rerender(sheet({}));
  await back();
  view.rerender(sheet({ visible: false }));
  await waitFor(() => expect(screen.queryByRole("dialog")).toBeNull());
  expect(onClose).toHaveBeenCalledOnce();
});
