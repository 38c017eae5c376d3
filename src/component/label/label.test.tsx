/*
 * Checks what labels show for phone numbers, amounts, dates and plain text, and what pressing a
 * phone number does. The table renders one label for each case and looks at its text and whether
 * it is a button. The press test runs inside `OverlayHost`, with a faked clock and set answers
 * from `workPhone`, whose recorded calls tell what reached the phone.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ComponentProps } from "react";
import { afterEach, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { workPhone } from "@/core/platform/workPhone.web";
import { CopyBtn } from "../button/CopyBtn";
import { OverlayHost } from "../overlay/OverlayHost";
import { Label } from "./Label";

// One test fakes the clock; the real one must be back before the next test.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const phone = { type: "phone", value: "12345678901" } as const;

it.each<[string, ComponentProps<typeof Label>, string, boolean?]>([
  ["eleven digits as a link", phone, "123 4567 8901", true],
  ["ten digits as they are", { ...phone, value: "1234567890" }, "1234567890"],
  ["a number with other characters as it is", { ...phone, value: "0571-8888888" }, "0571-8888888"],
  ["a number to read only", { ...phone, disablePhoneAction: true }, "123 4567 8901"],
  ["a secret number", { ...phone, secret: true }, "***"],
  ["a rounded amount", { type: "amount", value: "3.14159" }, "3.14"],
  ["an amount without decimals", { type: "amount", value: 12 }, "12"],
  ["no amount", { type: "amount", value: "" }, ""],
  ["a day", { type: "date", value: "2024-05-10 09:30:00" }, "24-05-10"],
  ["a time", { type: "dateTime", value: "2024-05-10 09:30:00" }, "24-05-10 09:30"],
  ["no day", { type: "date" }, ""],
  ["any other text", { value: "李敏女装", hightLightText: "女装" }, "李敏女装"],
])("shows %s", (_, props, text, isLink = false) => {
  const { container } = render(<Label {...props} />);
  expect(container.textContent).toBe(text);
  // Only a phone number that can be pressed has the button role, so cases without the fourth entry
  // expect no button.
  expect(screen.queryAllByRole("button")).toHaveLength(isLink ? 1 : 0);
});

/**
 * Needs the faked clock: moving it by 300 ms runs the timers that a press starts and lets its
 * promises settle. `hidden` also finds buttons outside the accessibility tree.
 */
const press = (name: string) =>
  act(async () => {
    fireEvent.click(screen.getByRole("button", { name, hidden: true }));
    await vi.advanceTimersByTimeAsync(300);
  });

it("copies a number with its spaces, and offers a call only if the phone can call", async () => {
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "Date", "requestAnimationFrame"] });
  render(
    <OverlayHost>
      <Label {...phone} />
    </OverlayHost>,
  );
  // The answer must be set before the press, because the label asks again each time the number is
  // pressed.
  workPhone.answer("System", "canOpenUrl", false);
  await press("123 4567 8901");
  expect(screen.queryByText("拨打")).toBeNull();
  await press("复制");
  expect(workPhone.calls.at(-1)).toMatchObject({ method: "setString", args: ["123 4567 8901"] });
  expect(toast.current?.text).toBe("复制成功");

  workPhone.answer("System", "canOpenUrl", true);
  await press("123 4567 8901");
  await press("拨打");
  // The label was given "12345678901", but the call gets the grouped number, as shown.
  expect(workPhone.calls.at(-1)).toMatchObject({ method: "openUrl", args: ["tel:123 4567 8901"] });
});

it("shows no copy button for a value of 0", () => {
  const { container } = render(<CopyBtn value={0} />);
  // React would draw a bare 0 as text, so a missing button alone wouldn't prove that nothing is
  // shown.
  expect(container.textContent).toBe("");
  expect(screen.queryByRole("button")).toBeNull();
});
