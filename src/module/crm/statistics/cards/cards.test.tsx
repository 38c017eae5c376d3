/*
 * Exercises the share and rate helpers, then the rendered chart panel, performance board and
 * counter card. The chart page is replaced by two buttons whose clicks mean its load and its end,
 * and the messages it would receive collect in one shared array. Server calls are held until a
 * test answers or refuses them, so the order of answers is part of what is tested. The date is set
 * to 15 May 2024 before each test, and the expected periods follow from it or from a later jump to
 * 1 June.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { Envelope } from "@/core/http/jxFetch";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ChartPageProps } from "@/core/platform/chartDocument";
import { heldCall } from "@/testing/heldCall";
import { legendEntries } from "../chart/ring";
import { BusinessStatCard } from "./BusinessStatCard";
import { asOpportunityOverview, rateText } from "./cardData";
import { PerformanceBoard } from "./PerformanceBoard";
import { RingChartPanel } from "./RingChartPanel";

/**
 * The `vi.mock` factory is moved above the module's own constants, so the array it refers to is
 * hoisted too. Nothing empties it between tests.
 */
const posted = vi.hoisted((): string[] => []);
vi.mock("@/core/platform/chartPage", () => ({
  ChartPage({ webRef, onload, onGone }: ChartPageProps) {
    // The handle is set during render, before effects run, so `useChartOption` finds it when a
    // load makes it post.
    Object.assign(webRef ?? {}, { current: { postMessage: (text: string) => posted.push(text) } });
    return (
      <>
        <input type="button" value="load" onClick={onload} />
        <input type="button" value="end" onClick={onGone} />
      </>
    );
  },
}));

// Without `useFakeTimers` this fixes only `Date`. Real timers go on, and `findByText` and
// `expect.poll` wait with them. Month 4 is May.
beforeEach(() => vi.setSystemTime(new Date(2024, 4, 15)));
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const classes = (...amounts: number[]) =>
  amounts.map((performance, n) => ({ performanceClassName: `类${n}`, performance }));

it("a loss has no share and takes none from the others", () => {
  const rates = (...amounts: number[]) =>
    legendEntries(classes(...amounts)).map(({ rate }) => rate);
  // The positive amounts add up to 40: 23 / 40 = 57.5% gives 58% and 17 / 40 = 42.5% gives 43%.
  // Each share is rounded by itself, so the sum may be 101%.
  expect(rates(23, 17, -5)).toEqual(["58%", "43%", "0%"]);
  // With no positive amount the total is 0, and the rate has to be 0% without a division by that
  // total.
  expect(rates(0, -1)).toEqual(["0%", "0%"]);
});

it("the ring gets its option at every load and change, and keeps its random colours", async () => {
  const panel = (performanceClassList: ReturnType<typeof classes>) => (
    <RingChartPanel data={{ performanceClassList }} onChangeDateTab={() => {}} />
  );
  // The palette has ten colours, so the last two classes get random ones. Equal messages below
  // then show that the panel kept its entries for the same list.
  const twelve = classes(...Array<number>(12).fill(1));
  const { rerender } = render(panel(twelve));
  fireEvent.click(await screen.findByText("load"));
  rerender(panel(twelve));
  fireEvent.click(screen.getByText("load"));
  rerender(panel(classes(5)));
  // The first load, the second load and the changed list send one message each. The rerender with
  // the same list sends none.
  expect(posted.map((text) => JSON.parse(text).series[0].data.length)).toEqual([12, 12, 1]);
  expect(posted[1]).toBe(posted[0]);

  // Android has ended the page's process.
  fireEvent.click(screen.getByText("end"));
  expect(screen.queryByText("load")).toBeNull();
  fireEvent.click(screen.getByText(/点击重新加载/));
  expect(screen.getByLabelText("图表加载中")).toBeTruthy();
  fireEvent.click(screen.getByText("load"));
  // The restarted page gets exactly one message, equal to the last one sent before the end.
  expect(posted.slice(3)).toEqual(posted.slice(2, 3));
});

it("writes a rate as a whole percentage, or as it came", () => {
  // In floating point 0.575 * 100 is 57.49999999999999, so multiplying and rounding alone would
  // give 57%.
  const rates = ["85.5%", 0.575, "0.856", 0, "/", "", undefined];
  expect(rates.map(rateText)).toEqual(["85.5%", "58%", "86%", "0%", "/", "/", "/"]);
});

function heldServer() {
  const { requests, call, answer, fail } = heldCall<object, Envelope>();
  return {
    asked: requests,
    needs: { ofHome: call, ofStaff: call },
    // `overtakes` is how many older waiting requests this answer jumps ahead of; 0 answers the
    // oldest. `act` applies the state changes before the test goes on.
    answer: (overtakes: number, data: object) => act(() => answer({ code: 0, data }, overtakes)),
    refuse: () => act(fail),
  };
}

it("the home board keeps its period on a reload, and its figures if the reload fails", async () => {
  const { asked, needs, answer, refuse } = heldServer();
  const { rerender } = render(<PerformanceBoard needs={needs} />);
  fireEvent.click(screen.getByText("今日"));
  const amounts = { monthTarget: 50, proPerf: 30, payPerf: 20, competePerf: 10 };
  const rates = {
    proPerfCompleteRate: 0.6,
    payPerfCompleteRate: 0.4,
    competePerfCompleteRate: 0.2,
  };
  await answer(1, { ...amounts, ...rates });
  // The month's answer comes after today's is already shown, so its 900 must not replace the 30.
  await answer(0, { proPerf: 900 });
  rerender(<PerformanceBoard needs={needs} refreshing />);
  await refuse();
  expect(asked.map((fields) => Object.values(fields).join(" "))).toEqual([
    "2024-05-01 2024-05-31",
    "2024-05-15 2024-05-15",
    "2024-05-15 2024-05-15",
  ]);
  const lines = () => screen.getAllByRole("listitem").map(({ textContent }) => textContent);
  expect(lines()).toEqual(["发生60%30", "回款40%20", "竞赛20%10"]);
  expect(toast.current?.text).toBe("网络异常");
  // Today's figures must not stand under another period when its request fails, so the lines go
  // blank. The month's target of 50 is valid for both periods and stays.
  fireEvent.click(screen.getByText("本月"));
  await refuse();
  expect(lines()).toEqual(["发生/—", "回款/—", "竞赛/—"]);
  expect(screen.getByText("本月目标").parentElement?.textContent).toBe("本月目标50");
});

it("a refusal with a positive code is reported, not taken for an empty board", async () => {
  const refused = async () => ({ code: 7, msg: "无权查看" }) as Envelope;
  render(<PerformanceBoard needs={{ ofHome: refused, ofStaff: refused }} />);
  await expect.poll(() => toast.current?.text).toBe("无权查看");
});

it("neither another person's figures stay nor last month's", async () => {
  const { asked, needs, answer, refuse } = heldServer();
  const { rerender } = render(<PerformanceBoard needs={needs} mode="personal" staffId={1} />);
  await answer(0, { staffName: "林晓", enterDate: "2023-04-10" });
  expect(screen.getByText("入职时间：23-04-10")).toBeTruthy();
  rerender(<PerformanceBoard needs={needs} mode="personal" staffId="2" />);
  // Checked before the second answer arrives: the first person's name has to go as soon as the id
  // changes.
  expect([asked[1], screen.queryByText("林晓")]).toEqual([{ staffId: "2" }, null]);
  await answer(0, { monthTarget: 73_500 });
  // The month changes between the answer and the failed reload, so keeping the old target would
  // show May's figure in June.
  vi.setSystemTime(new Date(2024, 5, 1));
  rerender(<PerformanceBoard needs={needs} mode="personal" staffId="2" refreshing />);
  await refuse();
  expect(screen.queryByText("73500")).toBeNull();
});

it("the counters outlast a reload, and open this month's opportunities", () => {
  const navigate = vi.spyOn(NavigationService, "navigate");
  // The null entry must be dropped, and the state without a count appears as 0 on its button.
  const states = [{ stateId: 4, stateName: "已报价" }, null];
  const overview = asOpportunityOverview({ states, noContactNum: 2 });
  const { rerender } = render(<BusinessStatCard data={overview} />);
  rerender(<BusinessStatCard data={{}} />);
  // The card was rendered in May, so the June range expected below shows that the dates are worked
  // out at the press.
  vi.setSystemTime(new Date(2024, 5, 1));
  for (const name of ["0 已报价", "2 未建联"])
    fireEvent.click(screen.getByRole("button", { name }));
  const opened = (filter: object) => [
    "BusinessListScreen",
    {
      tabState: "",
      orderByItem: {
        key: "3",
        title: "按上次跟进升序",
        orderBy: "last_follow_date",
        orderByDesc: false,
      },
      filterData: { createdDateBegin: "2024-06-01", createdDateEnd: "2024-06-30", ...filter },
    },
  ];
  expect(navigate.mock.calls).toEqual([
    opened({ customerStateId: 4 }),
    opened({ staffContactFlag: 0 }),
  ]);
});
