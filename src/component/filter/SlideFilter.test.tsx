/*
 * Runs the filter panel inside a small screen that feeds confirmed choices back to it, and checks
 * what is shown and reported. The dictionary promise stays pending until a test calls
 * `giveCities`, so each test decides when the cities arrive. Timers are faked, and `settle` moves
 * them on after each step so that delays and animations can finish. Module variables link the
 * tests to the screen: `reported` collects the confirmed values, and the two switches change its
 * props from outside.
 */
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { createRef, useState } from "react";
import { afterEach, beforeAll, beforeEach, expect, it, vi } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { OverlayHost } from "../overlay/OverlayHost";
import type { FilterOption } from "../select/option";
import type { FilterSources } from "./filterSources";
import { SlideFilter } from "./SlideFilterComponent";
import type { SlideFilterHandle } from "./SlideFilterViewComponent";
import { DataFilterType, type SlideFilterItem } from "./types";

/**
 * The values are 1, 2 and 3 in this order. Typing "州" matches the first two names and leaves out
 * "北京".
 */
const CITIES = ["杭州", "湖州", "北京"].map((codeName, at) => ({ codeName, codeValue: at + 1 }));

/**
 * Replaced at each dictionary call, so it answers the latest request only.
 */
let giveCities: (cities: FilterOption[]) => void = () => {};
const sources = {
  dictionary: () =>
    new Promise<FilterOption[]>((resolve) => {
      giveCities = resolve;
    }),
} as unknown as FilterSources;

const reported: unknown[] = [];
const panel = createRef<SlideFilterHandle>();
/**
 * `Screen` assigns both switches when it renders, so they work only after `render`.
 */
let switchItems = () => {};
let switchTab = (_tab: string) => {};

/** Offers its items as the list screens do: with the choices that were confirmed last. */
function Screen() {
  const [remembered, remember] = useState<Record<string, unknown>>({});
  const [title, setTitle] = useState("城市");
  const [tabState, setTabState] = useState("");
  switchItems = () => setTitle("所在城市");
  switchTab = setTabState;
  const item = {
    key: "cityId",
    title,
    filterType: DataFilterType.DictTypeSingle,
    showGrid: true,
    showSearch: true,
  };
  return (
    <>
      <SlideFilter
        ref={panel}
        sources={sources}
        tabState={tabState}
        dataSource={[{ ...item, cacheResult: remembered.cityId } as SlideFilterItem]}
        onValueChanged={(values, raw) => {
          reported.push(values);
          remember(raw);
        }}
      />
      <OverlayHost />
    </>
  );
}

/**
 * The default of 600 ms is longer than the 300 ms search delay, so a typed text has taken effect
 * afterwards.
 */
const settle = (ms = 600) => act(() => vi.advanceTimersByTimeAsync(ms));
const open = async () => {
  act(() => panel.current?.show());
  await settle();
};
const tap = async (text: string) => {
  fireEvent.click(screen.getByText(text));
  await settle();
};

// Loaded beforehand: otherwise the first use of initials would wait for their table.
beforeAll(() => import("@/core/text/letters"));
// The timers are faked before rendering, so that timers started while mounting are under the
// test's control too.
beforeEach(() => {
  vi.useFakeTimers();
  reported.length = 0;
  render(<Screen />);
});
// Unmounts while the timers are still faked, so cleanup functions clear the same kind of timer
// that was set.
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it("shows cities that load while the page is open, filtered by what was typed", async () => {
  await open();
  await tap("城市");
  fireEvent.change(screen.getByPlaceholderText("请输入城市搜索"), { target: { value: "州" } });
  await settle();
  // The cities arrive only after the text was typed, so the filter has to apply to options that
  // weren't there yet.
  await act(async () => giveCities(CITIES));
  await settle();
  expect(screen.queryByText("杭州")).not.toBeNull();
  expect(screen.queryByText("北京")).toBeNull();
  await tap("杭州");
  await tap("确定");
  expect(reported).toEqual([{ cityId: 1 }]);
});

it("starts afresh with other items, but never while the panel is open", async () => {
  await act(async () => giveCities(CITIES));
  await open();
  act(() => switchItems());
  // The panel is still open, so the old title must stay. Confirming closes it, and only then may
  // the new items take over.
  expect(screen.queryByText("城市")).not.toBeNull();
  await tap("确定");
  await open();
  expect(screen.queryByText("所在城市")).not.toBeNull();
});

it("a change of tab drops unconfirmed choices, and reloads the options only if the panel was opened", async () => {
  // The spy is set after the first render, so the initial load isn't counted.
  const ask = vi.spyOn(sources, "dictionary");
  act(() => switchTab("1"));
  expect(ask).not.toHaveBeenCalled();
  await act(async () => giveCities(CITIES));
  await open();
  await tap("城市");
  await tap("杭州");
  // The back key closes the panel without "确定", so "杭州" stays unconfirmed.
  act(() => workPhone.emit("hardwareBackPress"));
  await settle();
  // The panel was last opened in tab "1", so going back to "" starts it afresh. That is the single
  // load expected below, and the empty record shows that "杭州" was dropped.
  act(() => switchTab(""));
  await open();
  await tap("确定");
  expect(reported).toEqual([{}]);
  expect(ask).toHaveBeenCalledOnce();
});
