/*
 * Renders the picker with fake timers and checks what the user sees and what `onConfirm` receives.
 * `open` returns a list that fills as the picker answers, so a test can tap first and compare
 * afterwards.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { DictDataSelectView } from "./DictDataSelectView";

beforeEach(() => vi.useFakeTimers());
// Unmounts while the fake timers are still in place, so that a pending search is cleared on the
// clock that started it.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const values = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ codeValue: at + 1, codeName: `来源${at + 1}` }));

/**
 * `params` is spread last, so a test can replace even `onConfirm`.
 */
async function open(params: object) {
  const answers: unknown[][] = [];
  const onConfirm = (...answer: unknown[]) => answers.push(answer);
  const navigation = { goBack() {} };
  render(
    <DictDataSelectView navigation={navigation} route={{ params: { onConfirm, ...params } }} />,
  );
  // Lets promises settle, since grouped sections arrive asynchronously; 50 ms is well below the
  // search delay of 500.
  await act(() => vi.advanceTimersByTimeAsync(50));
  return answers;
}

const type = (text: string) =>
  fireEvent.change(screen.getByPlaceholderText("输入内容搜索"), { target: { value: text } });
const tap = (text: string) => fireEvent.click(screen.getByText(text));

describe("the dictionary picker", () => {
  it("can be searched from 16 values on, and keeps choices across searches", async () => {
    const answers = await open({ dataSource: values(16), itemKey: "sourceId", isMulti: true });
    tap("来源3");
    type("来源1");
    act(() => vi.advanceTimersByTime(400));
    // Restarts the wait. At 800 ms a search for "来源1" would already have hidden "来源2"; it goes
    // only at 900, 500 after this input.
    type("来源16");
    act(() => vi.advanceTimersByTime(400));
    expect(screen.queryByText("来源2")).not.toBeNull();
    act(() => vi.advanceTimersByTime(100));
    expect(screen.queryByText("来源2")).toBeNull();
    tap("来源16");
    tap("确定");
    // Several values arrive as joined text, including 3, which the search had hidden; a single
    // choice keeps its number.
    expect(answers).toEqual([["sourceId", "3,16", "来源3,来源16"]]);
  });

  it("shows no search box for 15 values and reports a single choice at once", async () => {
    const dataSource = values(15);
    const answers = await open({ dataSource, itemKey: "sourceId" });
    expect(screen.queryByPlaceholderText("输入内容搜索")).toBeNull();
    tap("来源2");
    expect(answers).toEqual([["sourceId", 2, "来源2"]]);
    // The mark is on the caller's own record, not on a copy.
    expect(dataSource[1]).toMatchObject({ selected: true });
  });

  it("puts industries together by group, in the order in which the groups appear", async () => {
    const dataSource = ["B", "A", "B"].map((bizCode, at) => ({
      codeValue: at,
      codeName: `行业${at}`,
      bizCode,
    }));
    await open({ dataSource, itemKey: "industryId", isMulti: true });
    const text = document.body.textContent ?? "";
    // Group B comes first because it appears first, and its values 0 and 2 move together.
    expect(text).toContain("B行业0行业2A行业1");
    expect(screen.getAllByRole("checkbox")).toHaveLength(3);
  });

  it("shows an error when it was opened without values", async () => {
    // Neither value is usable: a string isn't an array, and "y" can't be called.
    await open({ dataSource: "x", onConfirm: "y" });
    expect(screen.queryByText("页面出错了！")).not.toBeNull();
  });

  it("ignores a title that isn't a string", async () => {
    await open({ dataSource: values(2), title: { text: "来源" } });
    expect(screen.queryByText("来源2")).not.toBeNull();
  });
});
