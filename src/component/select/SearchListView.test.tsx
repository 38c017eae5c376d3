/*
 * Renders the whole picker with a source of its own and reads the text of the rows.
 */
import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { SearchListView } from "./SearchListView";
import { IFromType } from "./searchListSources";

it("shows a staff member's customer count only if it is known, and copes with an odd title", async () => {
  // The index serves as `crmId`, so the four rows differ although they share a name.
  const api = async () =>
    [7, 0, null, undefined].map((claimNum, crmId) => ({ name: "甲", crmId, claimNum }));
  const type = IFromType.publicDistributeStaff;
  // The cast lets an object through as the title, which the screen must survive.
  const item = { title: { text: "员工" } as never, fromType: type };
  render(
    <SearchListView
      navigation={{ goBack() {} }}
      route={{ params: { item, onPressOneItem() {} } }}
      sources={{ [type]: { api, valKey: "crmId", compareKey: "crmId" } }}
    />,
  );
  // The initials come with a library that is loaded first.
  await screen.findAllByText(/^甲/, {}, { timeout: 10_000 });
  const texts = screen.getAllByRole("button", { name: /^甲/ }).map((row) => row.textContent);
  // Zero is a known count and is shown.
  expect(texts).toEqual(["甲  (已分配7条)", "甲  (已分配0条)", "甲", "甲"]);
}, 30_000);
