/*
 * Counts how often message cards render while the user types and while a request is checked. It
 * sets up an answered question and an unfinished report update, then expects only the second card
 * to render again, and the draft to survive.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { startLocalApp } from "@/testing/localApp";
import { queryDeskOf } from "../../../../server/world/query/desk";
import { deviceOf, PHONES } from "../../../../server/world/sessions";
import { QueryVisit } from "../QueryVisit";
import { queryStateLabel } from "../texts";
import { Composer } from "./Composer";
import { Messages } from "./Messages";

// A card calls `queryStateLabel` once per render.
vi.mock("../texts", { spy: true });

it("typing doesn't re-render the cards, and a check re-renders only its own card", async () => {
  const { world } = await startLocalApp();
  const desk = queryDeskOf(world, deviceOf(world, PHONES.first).staffId);
  const visit = new QueryVisit();
  const { store } = visit;
  await visit.activate();
  desk.takes = 0;
  await store.ask("你好");
  // Long enough that the command stays unfinished and its card offers the check button. Setting it
  // to 0 later lets the check find the report done.
  desk.takes = 600_000;
  await store.command("report.query", desk.reports[0]?.resourceRef ?? "");
  render(
    <>
      <Messages store={store} />
      <Composer visit={visit} />
    </>,
  );
  // Forgets the calls of the first render.
  vi.mocked(queryStateLabel).mockClear();

  fireEvent.change(screen.getByLabelText("查数问题"), { target: { value: "再问" } });
  desk.takes = 0;
  await act(async () => fireEvent.click(screen.getByRole("button", { name: "核实原请求" })));
  await screen.findByText("报告已更新");
  expect(visit.question).toBe("再问");
  // One call in all: a render caused by typing, by the other card or by the disabled check button
  // would add another.
  expect(vi.mocked(queryStateLabel).mock.calls).toEqual([["report.query", "succeeded"]]);
  visit.dispose();
}, 30_000);
