/*
 * Checks what a message card still shows when both the Markdown parser and the chart geometry
 * throw. The answer has to appear as raw text, the report as a notice, and the button that opens
 * the report must survive.
 */
import { act, render, screen } from "@testing-library/react";
import MarkdownIt from "markdown-it";
import { afterEach, expect, it, vi } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import { queryDeskOf } from "../../../../server/world/query/desk";
import { deviceOf, PHONES } from "../../../../server/world/sessions";
import { QueryVisit } from "../QueryVisit";
import { chartGeometry } from "../report/chartGeometry";
import { INVALID_REPORT } from "../report/reportModel";
import { Messages } from "./Messages";

// `spy: true` keeps the real function until the test replaces it.
vi.mock("../report/chartGeometry", { spy: true });

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it("shows unparsable Markdown as it came, and a notice for an unrenderable report", async () => {
  const { world } = await startLocalApp();
  // The answer has to be complete when `ask` resolves, so the desk takes no time.
  queryDeskOf(world, deviceOf(world, PHONES.first).staffId).takes = 0;
  const { store, activate } = new QueryVisit();
  await activate();
  vi.spyOn(console, "error").mockImplementation(() => {});
  const fail = () => {
    throw new RangeError("too deep");
  };
  vi.spyOn(MarkdownIt.prototype, "parse").mockImplementation(fail);
  vi.mocked(chartGeometry).mockImplementation(fail);

  vi.useFakeTimers({ toFake: ["setTimeout"] });
  render(<Messages store={store} />);
  await act(() => store.ask("查询近半年销售趋势"));
  screen.getByText("以下是**近半年销售趋势**。");
  screen.getByText(INVALID_REPORT);
  screen.getByRole("button", { name: "查看报告" });
  // The caught error is thrown again from a timer. With `setTimeout` faked it surfaces here
  // instead of as an uncaught error.
  expect(() => vi.runAllTimers()).toThrow("too deep");
});
