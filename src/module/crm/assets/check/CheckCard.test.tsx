/*
 * Guards the speed of long cards: typing in one account must not draw the other 49 again, which is
 * measured by counting the renders of a mocked field.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { EAccountType } from "../enums";
import { CheckCard } from "./CheckCard";
import { CheckForm } from "./CheckForm";

/** Rendered once by each account. */
const ScreenshotField = vi.hoisted(() => vi.fn(() => null));
// Mocks are moved above the imports, so the function they return has to be hoisted as well.
vi.mock("../fields/ScreenshotField", () => ({ ScreenshotField }));

it("re-renders only one of 50 accounts for a typed letter", () => {
  const form = new CheckForm({ checkStatus: 0 });
  for (let n = 0; n < 50; n += 1) form.store.addItem(EAccountType.ACCOUNT_SOURCE);
  render(<CheckCard form={form} kind={EAccountType.ACCOUNT_SOURCE} />);
  ScreenshotField.mockClear();

  // The calls of the first render have just been cleared, so what is counted below comes from this
  // change alone.
  const input = screen.getAllByLabelText("粉丝数")[7] as HTMLElement;
  fireEvent.change(input, { target: { value: "1" } });
  expect(form.store.accountSource[7]?.friendsNum).toBe("1");
  expect(ScreenshotField).toHaveBeenCalledTimes(1);
});
