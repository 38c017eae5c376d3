/*
 * Checks how a page title is split for sharing, with the slogan as the fallback description, and
 * that address and title survive the trip through the link's query.
 */
import { expect, it } from "vitest";
import { settings } from "@/core/settings/settings";
import { sharedLink } from "./knowledgeBase";

const PAGE = "https://docs.example/a/b";

it.each([
  ["销售手册 · Tarvo信息｜ 常用做法 · Tarvo信息", "销售手册", "常用做法"],
  ["销售手册 · Tarvo信息", "销售手册", settings.companySlogan],
  [undefined, "", settings.companySlogan],
  [
    "Q&A #1&docUrl=https://evil.example",
    "Q&A #1&docUrl=https://evil.example",
    settings.companySlogan,
  ],
])("shares the page titled %j as %j", (pageTitle, shareTitle, shareDesc) => {
  const link = sharedLink(PAGE, pageTitle);
  expect(link).toMatchObject({ type: 1, shareTitle, shareDesc });
  const query = link.shareUrlLink.split("#/doc?")[1];
  // Comparing the whole list of pairs proves that "&docUrl=" inside the last title stays text and
  // adds no second docUrl.
  expect([...new URL(`https://host/?${query}`).searchParams]).toEqual([
    ["docUrl", `${PAGE}?view=doc_embed`],
    ["title", shareTitle],
  ]);
});
