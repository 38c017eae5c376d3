import { chromium } from "@playwright/test";
import { tsImport } from "tsx/esm/api";
import { chromium as browserPath } from "../scripts/chromium.cjs";
import { median, SLOWED } from "./measure.mjs";

const RUNS = 7;
const PAGE = 30;
const LONG = 5000;

/** Runs in the page: goes to the top, and gives the time from the older page's arrival until it is drawn. */
async function addOlderPage() {
  const pause = () => new Promise((resolve) => setTimeout(resolve, 30));
  let view = document.querySelector("[role=article]");
  while (getComputedStyle(view).overflowY !== "auto") view = view.parentElement;
  performance.clearResourceTimings();
  view.scrollTop = 0;
  let drawnAt;
  const watcher = new MutationObserver(() => {
    if (view.scrollTop > 500) drawnAt ??= performance.now();
  });
  watcher.observe(view, { subtree: true, attributes: true });
  // Right after a page the list doesn't listen to scrolls for a moment.
  for (let turn = 0; !drawnAt; turn += 1) {
    view.scrollTop = turn % 2;
    await pause();
  }
  watcher.disconnect();
  const [request] = performance
    .getEntriesByType("resource")
    .filter(({ name }) => name.includes("chat-record/list"));
  return drawnAt - request.responseEnd;
}

/** The time of adding an older page to a chat that holds one page, and to one that holds 5,000. */
export async function addingAPage({ url, world }) {
  const { addLongChat } = await tsImport("../server/world/sampleChat.ts", import.meta.url);
  const { contact } = addLongChat(world, world.devices[0].staffId, LONG + (RUNS + 2) * PAGE);
  const browser = await chromium.launch({ executablePath: browserPath() });
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const session = await page.context().newCDPSession(page);
  await page.goto(url);
  await page.getByText("待办", { exact: true }).first().waitFor();

  const open = async () => {
    await page.evaluate((params) => window.workPhone.open("ChatRecordModal", params), contact);
    await page.getByRole("article").first().waitFor();
  };
  const timed = async () => {
    await page.waitForTimeout(500);
    await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
    const time = await page.evaluate(addOlderPage);
    await session.send("Emulation.setCPUThrottlingRate", { rate: 1 });
    return time;
  };

  const times = { short: [], long: [] };
  for (let n = 0; n < RUNS; n += 1) {
    if (n > 0) await page.getByRole("button", { name: "关闭聊天记录" }).click();
    await open();
    times.short.push(await timed());
  }
  for (let held = 2 * PAGE; held < LONG; held += PAGE) await page.evaluate(addOlderPage);
  for (let n = 0; n < RUNS; n += 1) times.long.push(await timed());
  await browser.close();
  return { short: median(times.short), long: median(times.long) };
}
