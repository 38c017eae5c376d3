/*
 * Follows the insets from the phone through `InsetsProvider` to the borders of a `ScreenFrame`, as
 * the bar moves and the keyboard opens.
 */
import { act, render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { InsetsProvider } from "./insets";
import { ScreenFrame } from "./ScreenFrame";
import { Text } from "./Text";

it("keeps a screen clear of the navigation bar on any side, except under the keyboard", () => {
  const bars = { top: 24, right: 0, bottom: 0, left: 0 };
  const tell = (event: string, payload: unknown) => act(() => workPhone.emit(event, payload));
  // Reads the bottom and left borders of the text's parent element, where the frame leaves its
  // room.
  const room = () => {
    const { borderBottomWidth, borderLeftWidth } = getComputedStyle(
      screen.getByText("页面").parentElement as HTMLElement,
    );
    return [borderBottomWidth, borderLeftWidth];
  };

  // At the start the phone may not know its insets yet.
  workPhone.answer("Device", "screenInsets", { ...bars, top: 0 });
  render(
    <InsetsProvider>
      <ScreenFrame>
        <Text>页面</Text>
      </ScreenFrame>
    </InsetsProvider>,
  );
  expect(room()).toEqual(["0px", "0px"]);
  workPhone.answer("Device", "screenInsets", { ...bars, bottom: 48 });
  // The new answer is set before this event, so that insets read in response already have the 48.
  tell("namedOrientationDidChange", { isLandscape: false });
  expect(room()).toEqual(["48px", "0px"]);
  // The phone's answer still says 48 here; `InsetsProvider` itself sets the bottom to 0 during
  // typing.
  tell("keyboard", 300);
  expect(room()).toEqual(["0px", "0px"]);
  tell("keyboard", 0);
  workPhone.answer("Device", "screenInsets", { ...bars, left: 48 });
  tell("namedOrientationDidChange", { isLandscape: true });
  expect(room()).toEqual(["0px", "48px"]);
});
