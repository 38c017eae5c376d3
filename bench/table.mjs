import { chromium } from "@playwright/test";
import { chromium as browserPath } from "../scripts/chromium.cjs";
import { median, SLOWED } from "./measure.mjs";

const RUNS = 11;

/** Runs in the page: the time from a press on a header until the new order is painted. */
async function pressHeader() {
  const [, first] = document.querySelectorAll("[role=columnheader] [role=button]");
  const top = () => document.querySelectorAll("[role=row]")[1].textContent;
  const before = top();
  const pressed = performance.now();
  first.click();
  while (top() === before) await new Promise(requestAnimationFrame);
  await new Promise((resolve) => setTimeout(resolve));
  return performance.now() - pressed;
}

async function measureTable(browser, url, rows) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const session = await page.context().newCDPSession(page);
  await page.goto(`${url}/?gallery=${encodeURIComponent("长表格")}`);
  await page.getByRole("button", { name: `${rows} 行`, exact: true }).click();

  await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
  const times = [];
  for (let n = 0; n < RUNS; n += 1) {
    await page.waitForTimeout(300);
    times.push(await page.evaluate(pressHeader));
  }
  await session.send("Emulation.setCPUThrottlingRate", { rate: 1 });

  await page.mouse.move(200, 500);
  const counts = [];
  for (let n = 0; n < 20; n += 1) {
    await page.mouse.wheel(0, 1500);
    await page.waitForTimeout(50);
    counts.push(await page.getByText(/^员工 \d+$/).count());
  }
  await page.close();
  return { sort: median(times), drawn: Math.max(...counts) };
}

/** The statistics table with eleven columns, two of them pinned, at two lengths. */
export async function sortingATable({ url }) {
  const browser = await chromium.launch({ executablePath: browserPath() });
  const short = await measureTable(browser, url, 50);
  const long = await measureTable(browser, url, 2000);
  await browser.close();
  return { short, long };
}
