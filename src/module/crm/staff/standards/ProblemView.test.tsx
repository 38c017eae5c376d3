/*
 * Renders the whole problem view on a mocked gateway and follows it from loading to the links that
 * lead away. The mocked answers encode the query in names and counts, so a text on the screen
 * shows which panel and bucket it came from.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { expect, test, vi } from "vitest";
import { NavigationService } from "@/core/navigation/NavigationService";
import * as gateway from "@/session/api/gateway";
import { ProblemView } from "./ProblemView";

vi.mock("@/session/api/gateway");
// The list library doesn't load in this test, and a panel's table doesn't need it.
vi.mock("@shopify/flash-list", () => ({}));
vi.setConfig({ testTimeout: 30_000 });

/**
 * Two waits of up to ten seconds each fit into the thirty that the test may take.
 */
const PATIENT = { timeout: 10_000 };

test("each panel shows five of its bucket, and leads to the full list on that bucket", async () => {
  const navigate = vi.spyOn(NavigationService, "navigate");
  vi.mocked(gateway.fetchUnReacunReachStathStat).mockImplementation(async (query) => {
    const { standardType } = query as { standardType: number };
    return { code: 0, data: { oneDayNum: 7, twoDayNum: standardType } } as never;
  });
  vi.mocked(gateway.simpleUnReachStaffList).mockImplementation(async (query) => {
    const { standardType, dayType } = query as { standardType: number; dayType: number };
    // The name joins type, bucket and row: 员工110 is type 1, bucket 1, row 0. Seven rows are given
    // so that the cut to five shows.
    const rows = Array.from({ length: 7 }, (_, n) => ({
      staffId: n,
      staffName: `员工${standardType}${dayType}${n}`,
      potentialNum: 40 + n,
      isNewStaff: n === 0,
    }));
    return { code: 0, data: { rows } } as never;
  });
  render(<ProblemView />);

  expect(await screen.findAllByText(/^员工11/, {}, PATIENT)).toHaveLength(5);
  expect(screen.getAllByText("新")).toHaveLength(2);
  expect(screen.getAllByText("3天以上 (0)")).toHaveLength(2);
  fireEvent.click(screen.getByText("员工110"));
  fireEvent.click(screen.getByText("41"));
  // Only the click on 41, the count of member 1, navigates; the one on the name leads nowhere.
  expect(navigate.mock.calls).toMatchObject([
    ["BusinessListScreen", { filterData: { followUserId: 1, flag: null } }],
  ]);

  fireEvent.click(screen.getByText("2天 (2)"));
  await screen.findByText("员工220", {}, PATIENT);
  // The first panel keeps its bucket when the second changes.
  expect(screen.getByText("员工110")).toBeTruthy();
  for (const link of screen.getAllByText("查看更多")) fireEvent.click(link);
  expect(navigate.mock.calls.slice(1)).toEqual([
    ["ProblemTableScreen", { standardType: 1, dayType: 1 }],
    ["ProblemTableScreen", { standardType: 2, dayType: 2 }],
  ]);
});
