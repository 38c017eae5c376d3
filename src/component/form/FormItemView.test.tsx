/*
 * Renders single form rows and checks what they report and show. `Screen` feeds each answer back
 * into the row, as a real form would, while `answers` records it for the expectations. Tests drive
 * the row with `tap`, then `settle` to let panels open or close before the next step.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { useState } from "react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { navigationRef } from "@/core/navigation/NavigationService";
import { OverlayHost } from "../overlay/OverlayHost";
import { phoneText } from "./editors/TextEditor";
import { FormItemView } from "./FormItemView";
import { type FormItem, ListItemTypes } from "./types";

/**
 * Codes are positions, so the first option has code 0, a falsy value that must still count as a
 * choice.
 */
const few = (...names: string[]) => names.map((codeName, at) => ({ codeName, codeValue: at }));

/**
 * Shared by all tests and therefore emptied before each one.
 */
const answers: unknown[][] = [];

/** A screen with one row, which keeps what the row reports. */
function Screen({ item, valueId, value }: { item: FormItem; valueId?: unknown; value?: string }) {
  const [kept, setKept] = useState<{ valueId: unknown; value: unknown }>({ valueId, value });
  return (
    <>
      <FormItemView
        item={item}
        valueId={kept.valueId}
        value={kept.value as string}
        callBack={(...answer) => {
          answers.push(answer);
          setKept({ valueId: answer[1], value: answer[2] });
        }}
      />
      <OverlayHost />
    </>
  );
}

const row = (type: ListItemTypes, more: Partial<FormItem> = {}): FormItem => ({
  key: "row",
  title: "标题",
  type,
  ...more,
});
/**
 * The async `act` also lets promise callbacks and the updates they cause finish before the test
 * goes on.
 */
const tap = (text: string) => act(async () => void fireEvent.click(screen.getByText(text)));
const settle = () => act(() => vi.advanceTimersByTimeAsync(600));

beforeEach(() => {
  // Fixes today as 2025-03-08, which the date rows below depend on.
  vi.useFakeTimers({ now: new Date("2025-03-08T09:30") });
  answers.length = 0;
});
afterEach(() => {
  // Unmounts while the timers are still fake, so that components clear them with the same
  // functions that set them.
  cleanup();
  vi.useRealTimers();
});

describe("a form row", () => {
  it("is a plain input when it should open something but has no arrow", () => {
    render(<Screen item={row(ListItemTypes.listItemTypePush)} />);
    fireEvent.change(screen.getByPlaceholderText("请输入"), { target: { value: "张三" } });
    expect(answers).toEqual([["row", "张三", "张三"]]);
  });

  // A mobile number loses its separators and stray letters, but "0571 8888" keeps its space. The
  // last row needs its explicit limit of 12 to keep all twelve digits.
  it.each([
    ["138-0000-1111x", undefined, "13800001111"],
    ["138 0000 1111", undefined, "13800001111"],
    ["0571 8888", undefined, "0571 8888"],
    ["138000011112", 12, "138000011112"],
  ])("takes the phone number %j", (typed, maxLength, expected) => {
    expect(phoneText(typed, maxLength)).toBe(expected);
  });

  it("reports a full date but shows it short, and offers no day before today", async () => {
    render(<Screen item={row(ListItemTypes.listItemTypeDate)} value="2024-01-01" />);
    await tap("24-01-01");
    await settle();
    // The row's value lies in the past, so the panel starts from today instead: the 7th isn't
    // offered, and confirming without turning a wheel reports the 8th.
    expect(screen.queryByText("07日")).toBeNull();
    await tap("确定");
    await settle();
    expect(answers).toEqual([["row", "2025-03-08", "2025-03-08"]]);
    expect(screen.getByText("25-03-08")).toBeTruthy();
  });

  it("keeps the end of a time range when its start changes", async () => {
    const item = row(ListItemTypes.listItemTypeDateRange, { hasArrow: true });
    render(<Screen item={item} valueId={["09:00", "18:00"]} />);
    await tap("09:00");
    await settle();
    await tap("10时");
    await settle();
    await tap("确定");
    await settle();
    // Only the hour of the start was turned. The value stays a pair, and the text joins it with a
    // hyphen.
    expect(answers).toEqual([["row", ["10:00", "18:00"], "10:00-18:00"]]);
  });

  it("doesn't open over another row's panel that was opened while it loaded", async () => {
    // Does nothing until the row asks for its dictionary, which puts the promise's resolver here.
    let answer = (_: unknown[]) => {};
    const dictionary = () => new Promise((resolve) => (answer = resolve));
    const pop = { hasArrow: true, placeholder: "请选择来源", dictKey: "sources" };
    render(
      <>
        <FormItemView
          item={row(ListItemTypes.listItemTypePop, pop)}
          sources={{ dictionary } as never}
          callBack={() => {}}
        />
        <Screen item={row(ListItemTypes.listItemTypeDate)} />
      </>,
    );
    await tap("请选择来源");
    // Matches the whole text, so this taps the date row and not "请选择来源", whose dictionary is still
    // loading.
    await tap("请选择");
    await settle();
    await act(async () => answer(few("自然进店")));
    expect(screen.getByText("08日")).toBeTruthy();
    expect(screen.queryByText("自然进店")).toBeNull();
  });

  it("selects nothing for an empty value, and reports a tap", async () => {
    const item = row(ListItemTypes.listItemTypeRadio, { popData: few("否", "是") });
    // In a loose comparison "" equals 0, the code of "否", so that option would wrongly appear
    // chosen.
    render(<Screen item={item} valueId="" />);
    expect(screen.queryByRole("radio", { checked: true })).toBeNull();
    await tap("否");
    expect(answers).toEqual([["row", 0, "否"]]);
    expect(screen.getByRole("radio", { checked: true }).textContent).toBe("否");
  });

  it("reports the checked values in the order of the options", async () => {
    const popData = few("开单", "库存", "对账").map((option) => ({ ...option, isChecked: false }));
    render(<Screen item={row(ListItemTypes.listItemTypeMultiSelect, { popData })} />);
    await tap("对账");
    await tap("开单");
    await tap("对账");
    // "对账" has code 2 and "开单" code 0. The second answer is "0,2" although 2 was tapped first, and
    // the third tap removes 2 again.
    expect(answers.map(([, values]) => values)).toEqual(["2", "0,2", "0"]);
  });

  it("passes on only the first answer from a page, and goes back once", async () => {
    const dispatched: { type: string; payload?: { params?: object } }[] = [];
    navigationRef.current = {
      canGoBack: () => true,
      // Reports the search page as current only after the first dispatch, the one that opened it.
      // After the way back it is "Form" again.
      getCurrentRoute: () => ({ name: dispatched.length === 1 ? "SearchListView" : "Form" }),
      dispatch: (action: (typeof dispatched)[number]) => dispatched.push(action),
    } as never;
    render(<Screen item={row(ListItemTypes.listItemTypePush, { hasArrow: true })} />);
    await tap("请选择");
    const params = dispatched[0]?.payload?.params as {
      onPressOneItem(key: string, value: number, name: string): void;
    };
    act(() => {
      // Both answers arrive before the row can render again, as with a quick double tap.
      params.onPressOneItem("row", 7, "张三");
      params.onPressOneItem("row", 8, "李四");
    });
    // The reference is shared across the module, so it is cleared before the expectations, where a
    // failure would skip it.
    navigationRef.current = null;
    expect(answers).toEqual([["row", 7, "张三"]]);
    expect(dispatched.map(({ type }) => type)).toEqual(["NAVIGATE", "POP"]);
  });
});
