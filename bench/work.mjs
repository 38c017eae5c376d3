import { median } from "./measure.mjs";

const SCROLLS = 7;
const STEPS = 4;
const STEP = 120;

/**
 * Gives a function that tells how many milliseconds the page's thread computed during an action.
 * Unlike the time on the clock, that hardly depends on what else the machine is doing.
 */
export async function workMeter(page) {
  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable", { timeDomain: "threadTicks" });
  const worked = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return 1000 * metrics.find(({ name }) => name === "ThreadTime").value;
  };
  return async (action) => {
    const before = await worked();
    await action();
    return (await worked()) - before;
  };
}

/** The view that scrolls up and down with this row in it. */
export const scrollerOf = (row) =>
  row.evaluateHandle((view) => {
    while (getComputedStyle(view).overflowY !== "auto") view = view.parentElement;
    return view;
  });

/** Runs in the page: so many steps, each drawn before the next. */
async function scrollBy(view, { steps, step }) {
  for (let n = 0; n < steps; n += 1) {
    view.scrollTop += step;
    await new Promise((resolve) => setTimeout(resolve, 40));
    await new Promise(requestAnimationFrame);
  }
}

/** The work of scrolling down and up again from where a list stands, and the most rows in the page. */
export async function scrolling(work, rows) {
  const view = await scrollerOf(rows.first());
  const times = [];
  const counts = [];
  for (let n = 0; n < SCROLLS; n += 1) {
    const step = n % 2 ? -STEP : STEP;
    times.push(await work(() => view.evaluate(scrollBy, { steps: STEPS, step })));
    counts.push(await rows.count());
  }
  return { scroll: median(times), drawn: Math.max(...counts) };
}
