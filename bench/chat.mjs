/*
 * Measures the CPU time that a chat takes to scroll and to add a page of older messages, first
 * when short and then when long. The simulated world gets the messages before the browser starts.
 * The short chat is reopened for each timing, and the last one stays open and grows into the long
 * chat.
 */
import { chromium } from "@playwright/test";
import { tsImport } from "tsx/esm/api";
import { launchOptions } from "../scripts/chromium.cjs";
import { median } from "./measure.mjs";
import { scrollerOf, scrolling, workMeter } from "./work.mjs";

const RUNS = 5;
const PAGE = 30;
const LONG = 5000;

/** Runs in the page: scrolls to the top, and waits until older messages push the view down. */
async function addOlderPage(view) {
  // Right after loading messages the list ignores scrolls for a moment.
  for (let turn = 0; turn === 0 || view.scrollTop < 500; turn += 1) {
    // Alternating between 0 and 1 makes each turn a real change of position, so a scroll event
    // follows even if the list ignored the one before.
    view.scrollTop = turn % 2;
    await new Promise((resolve) => setTimeout(resolve, 30));
  }
}

/** A chat while it holds one page of messages, and while it holds 5,000. */
export async function longChat({ url, world }) {
  const { addLongChat } = await tsImport("../server/world/sampleChat.ts", import.meta.url);
  // That is 5,000 + 7 × 30 = 5,210 messages, so older pages are still left when the long chat is
  // timed.
  const { contact } = addLongChat(world, world.devices[0].staffId, LONG + (RUNS + 2) * PAGE);
  const browser = await chromium.launch(launchOptions());
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const work = await workMeter(page);
  await page.goto(url);
  await page.getByText("待办", { exact: true }).first().waitFor();

  const messages = page.locator("[role=article]");
  let view;
  const open = async () => {
    await page.evaluate((params) => window.workPhone.open("ChatRecordModal", params), contact);
    view = await scrollerOf(messages.first());
  };
  const timePage = async () => {
    await page.waitForTimeout(500);
    return work(() => view.evaluate(addOlderPage));
  };
  const measured = async (pages) => {
    await page.waitForTimeout(500);
    return { ...(await scrolling(work, messages)), page: median(pages) };
  };

  const pages = { short: [], long: [] };
  for (let n = 0; n < RUNS; n += 1) {
    // Closing comes before each reopening and not after the last timing, since the steps below go
    // on with the open chat.
    if (n > 0) await page.getByRole("button", { name: "关闭聊天记录" }).click();
    await open();
    pages.short.push(await timePage());
  }
  const short = await measured(pages.short);
  // The open chat counts as two pages, its first and the one just timed. From 60, 165 more pages
  // bring it to 5,010.
  for (let held = 2 * PAGE; held < LONG; held += PAGE) await view.evaluate(addOlderPage);
  for (let n = 0; n < RUNS; n += 1) pages.long.push(await timePage());
  const long = await measured(pages.long);
  await browser.close();
  return { short, long };
}
