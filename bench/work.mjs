import { median } from "./measure.mjs";

const SCROLLS = 7;
const STEPS = 4;
const STEP = 120;

/**
 * Returns a function that measures the CPU time of the page's thread during an action, in ms.
 * Unlike the elapsed time, that hardly depends on what else the machine is doing.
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

/** The view around this row that scrolls up and down. */
export const scrollerOf = (row) =>
  row.evaluateHandle((view) => {
    while (getComputedStyle(view).overflowY !== "auto") view = view.parentElement;
    return view;
  });

/** Runs in the page: scrolls in `steps` steps, each drawn before the next. */
async function scrollBy(view, { steps, step }) {
  for (let n = 0; n < steps; n += 1) {
    view.scrollTop += step;
    await new Promise((resolve) => setTimeout(resolve, 40));
    await new Promise(requestAnimationFrame);
  }
}

/** Scrolls a list down and up again: the work that this takes, and the most rows in the page. */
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
