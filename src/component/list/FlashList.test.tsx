/*
 * Checks that the list places its rows by their measured heights and survives a size report for a
 * row that has been removed. Sizes and the `ResizeObserver` are replaced, so the test decides what
 * is measured and when it is reported.
 */
import { act, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { Text } from "../Text";
import { FlashList } from "./FlashList";

it("makes room for a row that grows, and ignores the late size of a row that has gone", () => {
  vi.useFakeTimers();
  vi.spyOn(HTMLElement.prototype, "clientWidth", "get").mockReturnValue(400);
  const height = vi.spyOn(HTMLElement.prototype, "clientHeight", "get").mockReturnValue(100);
  const sized = new Set<Element>();
  let reportSizes = () => {};
  // Keeps the observed elements in `sized` and reports on them only when `reportSizes` is called.
  vi.stubGlobal(
    "ResizeObserver",
    class {
      constructor(report: (entries: object[]) => void) {
        reportSizes = () => report([...sized].map((target) => ({ target })));
      }
      observe = (node: Element) => sized.add(node);
      unobserve = (node: Element) => sized.delete(node);
    },
  );
  const list = (names: string[]) => (
    <FlashList
      data={names}
      keyExtractor={(name) => name}
      renderItem={({ item }) => <Text>{item}</Text>}
    />
  );
  const { rerender } = render(list(["阿珍", "阿芳"]));
  const topOfSecond = () => screen.getByText("阿芳").parentElement?.style.top;
  expect(topOfSecond()).toBe("100px");
  // Changing the height alone moves nothing: the list learns of it through the report, and the
  // timers then let it lay out again.
  height.mockReturnValue(150);
  reportSizes();
  act(() => vi.runAllTimers());
  expect(topOfSecond()).toBe("150px");

  // A search moves the second row up while its size is still being reported.
  reportSizes();
  // The list shrinks before the timers run, so the report still pending includes a row at index 1,
  // which no longer exists.
  rerender(list(["阿芳"]));
  act(() => vi.runAllTimers());
  expect(topOfSecond()).toBe("0px");
});
