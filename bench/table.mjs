import { chromium } from "@playwright/test";
import { launchOptions } from "../scripts/chromium.cjs";
import { median } from "./measure.mjs";
import { scrolling, workMeter } from "./work.mjs";

const RUNS = 7;

/** Runs in the page: presses a header, and waits until the new order is painted. */
async function pressHeader() {
  const [, first] = document.querySelectorAll("[role=columnheader] [role=button]");
  const top = () => document.querySelectorAll("[role=row]")[1].textContent;
  const before = top();
  first.click();
  while (top() === before) await new Promise(requestAnimationFrame);
  await new Promise((resolve) => setTimeout(resolve));
}

/** Runs in the page. */
async function press(button) {
  button.click();
  await new Promise((resolve) => setTimeout(resolve, 100));
}

async function measureTable(browser, url, rows) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const work = await workMeter(page);
  await page.goto(`${url}/?gallery=${encodeURIComponent("长表格")}`);
  await page.getByRole("button", { name: `${rows} 行`, exact: true }).click();

  const scrolled = await scrolling(work, page.locator("text=/^员工 \\d+$/"));

  // Pages are added before the rows are sorted: in a short sorted table a new page would change
  // more visible rows.
  const more = await page.getByRole("button", { name: "加一页" }).elementHandle();
  const pages = [];
  for (let n = 0; n < RUNS; n += 1) pages.push(await work(() => more.evaluate(press)));
  await page.getByRole("button", { name: `${rows} 行`, exact: true }).click();
  const sorts = [];
  for (let n = 0; n < RUNS; n += 1) sorts.push(await work(() => page.evaluate(pressHeader)));
  await page.close();
  return { ...scrolled, page: median(pages), sort: median(sorts) };
}

/** The statistics table with eleven columns, two of them pinned, at two lengths. */
export async function longTable({ url }) {
  const browser = await chromium.launch(launchOptions());
  const short = await measureTable(browser, url, 50);
  const long = await measureTable(browser, url, 2000);
  await browser.close();
  return { short, long };
}
