/*
 * Measures the CPU time of scrolling, paging and sorting the friends list, once with a short first
 * page and once with a very long one. A route handler in the browser makes up the friends from one
 * real answer, so the length depends on `held` alone. Each length gets its own page, and the timed
 * steps alternate between loading at the end and changing the order.
 */
import { chromium } from "@playwright/test";
import { launchOptions } from "../scripts/chromium.cjs";
import { median } from "./measure.mjs";
import { scrollerOf, scrolling, workMeter } from "./work.mjs";

const RUNS = 5;
const PAGE = 20;

/** Answers with endless friends, `held` of them in the first page: 500 pages would take minutes. */
function endlessFriends(held) {
  let sample;
  return async (route) => {
    const { tab, pageIndex, sort } = route.request().postDataJSON();
    if (tab !== "wx") return route.fallback();
    // The first matching request goes to the real server, and its answer is kept as the pattern
    // for the later ones.
    sample ??= await (await route.fetch()).json();
    const { data } = sample;
    // With 10,000 held, page 2 starts at 10,000 and page 3 at 10,020, so ids don't repeat within
    // an order.
    const from = pageIndex === 1 ? 0 : held + (pageIndex - 2) * PAGE;
    // Only the first page in the order `lastContactDesc` is long. The other order starts with 20
    // rows.
    const length = pageIndex === 1 && sort === "lastContactDesc" ? held : PAGE;
    const list = Array.from({ length }, (_, n) => ({
      ...data.list[n % data.list.length],
      wxContactId: `${sort}-${from + n}`,
    }));
    return route.fulfill({ json: { ...sample, data: { ...data, list, total: 100_000 } } });
  };
}

async function measureContacts(browser, url, held) {
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const work = await workMeter(page);
  await page.route(/tab\/customers\/list/, endlessFriends(held));
  await page.goto(url);
  await page.getByText("客户", { exact: true }).click();
  const rows = page.locator("text=上次联系：");
  const sortBy = page.getByRole("button", { name: /^联系时间从/ });
  const view = await scrollerOf(rows.first());
  const scrolled = await scrolling(work, rows);

  const answered = async (action) => {
    // `waitForResponse` is listed first so that it already listens when the action sends its
    // request.
    await Promise.all([page.waitForResponse(isFriends), action()]);
    await page.waitForFunction((view) => view.scrollHeight > 1000, view, { polling: 100 });
    await page.waitForTimeout(200);
  };
  const toEnd = (gap) =>
    view.evaluate((view, gap) => {
      view.scrollTop = view.scrollHeight - view.clientHeight - gap;
    }, gap);
  // The handle is looked up once, and `dispatchEvent` skips the checks and pointer moves of a
  // normal click, which keeps that work out of the timing.
  const button = await sortBy.elementHandle();
  const sort = () => answered(() => button.dispatchEvent("click"));
  const pages = [];
  const sorts = [];
  for (let n = 0; n < RUNS; n += 1) {
    // The jump isn't measured. It is repeated, since drawing new rows moves the end a little.
    for (let jump = 0; jump < 3; jump += 1) {
      await toEnd(300);
      await page.waitForTimeout(150);
    }
    pages.push(await work(() => answered(() => toEnd(0))));
    // The first press is timed. The second, untimed, is for the way back, so that the next run
    // doesn't start in the other order.
    sorts.push(await work(sort));
    await sort();
  }
  await page.close();
  return { ...scrolled, page: median(pages), sort: median(sorts) };
}

/**
 * Requests for other tabs use the same address, so the body decides. A request without a body
 * gives `undefined` and doesn't match.
 */
const isFriends = (answer) => answer.request().postData()?.includes('"tab":"wx"') === true;

/** The tab 客户 while it holds one page of friends, and while it holds 10,000. */
export async function manyContacts({ url }) {
  const browser = await chromium.launch(launchOptions());
  const short = await measureContacts(browser, url, PAGE);
  const long = await measureContacts(browser, url, 10_000);
  await browser.close();
  return { short, long };
}
