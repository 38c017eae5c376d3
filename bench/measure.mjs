import { gzipSync } from "node:zlib";
import { chromium } from "@playwright/test";
import { launchOptions } from "../scripts/chromium.cjs";

const RUNS = 9;
const ROUND_TRIPS = 3;
const PAUSE_MS = 3000;
/** How long somebody looks at a tab before pressing the next. */
const LOOK_MS = 500;
/** A text that shows once the first screen has its content: in the app, on a task card. */
const CONTENT = { app: "标记完成", bare: "好友1" };
/** A work phone's processor is a good deal slower than the one that measures. */
const SLOWED = 4;

export const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Put into the page before it loads. `pressTab` returns the times of the press and the answer. */
function installPress() {
  const labelled = (name) =>
    [...document.querySelectorAll("[role=tablist] *")].find(
      (element) => element.childElementCount === 0 && element.textContent === name,
    );
  const until = (condition) =>
    new Promise((resolve) => {
      const look = () => (condition() ? resolve() : requestAnimationFrame(look));
      look();
    });
  window.pressTab = async (name) => {
    await until(() => labelled(name));
    const label = labelled(name);
    const colour = getComputedStyle(label).color;
    const pressed = performance.now();
    label.closest("[role=tab], [role=button]").click();
    await until(() => getComputedStyle(label).color !== colour);
    return { pressed, answered: performance.now() };
  };
}

/** Presses a tab as soon as there is one. */
function pressAtOnce() {
  window.firstPress = new Promise((resolve) => {
    addEventListener("DOMContentLoaded", () => resolve(window.pressTab("数据")));
  });
}

/** Records the time of the first frame with this text. */
function awaitText(text) {
  window.firstSight = new Promise((resolve) => {
    const look = () =>
      document.body?.textContent.includes(text)
        ? resolve(performance.now())
        : requestAnimationFrame(look);
    look();
  });
}

async function open(browser, slowed = false) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  if (slowed) {
    const session = await context.newCDPSession(page);
    await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
  }
  return page;
}

/** What waits for a second or more, as the other tabs do, isn't part of the first screen. */
function dropLongTimers() {
  const setTimer = window.setTimeout;
  window.setTimeout = (work, delay, ...rest) =>
    delay >= 1000 ? 0 : setTimer(work, delay, ...rest);
}

/** What the server has to send until the first screen shows its content, compressed. */
async function firstScreenBytes(browser, url, content) {
  const page = await open(browser);
  await page.addInitScript(dropLongTimers);
  const files = [];
  page.on("response", (answer) => {
    if (answer.request().method() === "GET") files.push(answer.body());
  });
  await page.goto(url);
  await page.getByText(content).first().waitFor();
  await page.waitForTimeout(PAUSE_MS);
  const bytes = (await Promise.all(files)).map((file) => gzipSync(file, { level: 9 }).length);
  await page.context().close();
  return bytes.reduce((sum, one) => sum + one, 0);
}

async function untilTabsAnswer(browser, url) {
  const page = await open(browser, true);
  await page.addInitScript(installPress);
  await page.addInitScript(pressAtOnce);
  await page.goto(url);
  const { answered } = await page.evaluate(() => window.firstPress);
  await page.context().close();
  return answered;
}

/** Measures how long scripts have run, without the browser's own layout, which no phone has. */
async function scriptMeter(page) {
  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable");
  return async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return 1000 * metrics.find(({ name }) => name === "ScriptDuration").value;
  };
}

/** A start without a press: when its content shows, and how long a change of tab takes after it. */
async function quietStart(browser, url, content) {
  const page = await open(browser, true);
  await page.addInitScript(installPress);
  await page.addInitScript(awaitText, content);
  await page.goto(url);
  const shown = await page.evaluate(() => window.firstSight);
  await page.waitForTimeout(PAUSE_MS);
  // The meter starts only now: it would slow the start.
  const scripts = await scriptMeter(page);
  const changes = { 数据: [], 待办: [] };
  const shares = { 数据: [], 待办: [] };
  for (let n = 0; n <= ROUND_TRIPS; n += 1) {
    for (const [name, times] of Object.entries(changes)) {
      const before = await scripts();
      const { pressed, answered } = await page.evaluate((tab) => window.pressTab(tab), name);
      const share = (await scripts()) - before;
      // The first visit to a tab loads its data.
      if (n > 0) {
        times.push(answered - pressed);
        shares[name].push(share);
      }
      await page.waitForTimeout(LOOK_MS);
    }
  }
  await page.context().close();
  // The two directions differ, and one median of all would hide the slower.
  const ofBoth = ({ 数据, 待办 }) => (median(数据) + median(待办)) / 2;
  return { shown, tabChange: ofBoth(changes), tabScript: ofBoth(shares) };
}

/** The time from the first press on a tab until its content shows. */
async function firstOpening(browser, url, tab, content) {
  const page = await open(browser, true);
  await page.addInitScript(installPress);
  await page.goto(url);
  await page.getByText(tab, { exact: true }).waitFor();
  // As for a user who reads the first screen before pressing.
  await page.waitForTimeout(PAUSE_MS);
  const time = await page.evaluate(
    async ([name, text]) => {
      const isShown = () =>
        [...document.querySelectorAll("div")].some(
          (element) =>
            element.childElementCount === 0 &&
            element.textContent.startsWith(text) &&
            element.checkVisibility(),
        );
      const { pressed } = await window.pressTab(name);
      while (!isShown()) await new Promise(requestAnimationFrame);
      return performance.now() - pressed;
    },
    [tab, content],
  );
  await page.context().close();
  return time;
}

/** The kit's list in the gallery: the most rows in the page, and how many one change redraws. */
async function longList(browser, url) {
  const page = await open(browser);
  await page.goto(`${url}/?gallery=${encodeURIComponent("长列表")}`);
  const rows = page.getByText(/^好友 \d+$/);
  await rows.first().waitFor();
  await page.getByRole("button", { name: "改一行" }).click();
  const redrawn = await page.getByText(/^重画 \d+ 行$/).textContent();
  await page.mouse.move(200, 500);
  const counts = [];
  for (let n = 0; n < 20; n += 1) {
    await page.mouse.wheel(0, 1500);
    await page.waitForTimeout(50);
    counts.push(await rows.count());
  }
  await page.context().close();
  return { drawn: Math.max(...counts), redrawn: Number(redrawn?.match(/\d+/)?.[0]) };
}

/** Measures both apps in turns, so that a busy machine slows both alike. */
export async function measure(urls) {
  const browser = await chromium.launch(launchOptions());
  const runs = { app: [], bare: [] };
  const openings = { app: [], bare: [] };
  const customers = { frame: [], contacts: [], bareContacts: [] };
  for (let n = 0; n < RUNS; n += 1) {
    for (const name of ["app", "bare"]) {
      const usable = await untilTabsAnswer(browser, urls[name]);
      runs[name].push({ usable, ...(await quietStart(browser, urls[name], CONTENT[name])) });
    }
    openings.app.push(await firstOpening(browser, urls.app, "数据", "新增微信好友"));
    openings.bare.push(await firstOpening(browser, urls.bare, "数据", "第二页"));
    customers.frame.push(await firstOpening(browser, urls.app, "客户", "单聊（"));
    customers.contacts.push(await firstOpening(browser, urls.app, "客户", "上次联系："));
    customers.bareContacts.push(await firstOpening(browser, urls.bare, "客户", "上次联系："));
  }
  const result = {};
  for (const name of ["app", "bare"]) {
    result[name] = {
      bytes: await firstScreenBytes(browser, urls[name], CONTENT[name]),
      usable: median(runs[name].map((run) => run.usable)),
      shown: median(runs[name].map((run) => run.shown)),
      tabChange: median(runs[name].map((run) => run.tabChange)),
      tabScript: median(runs[name].map((run) => run.tabScript)),
      opening: median(openings[name]),
    };
  }
  const list = await longList(browser, urls.app);
  await browser.close();
  return {
    ...result,
    list,
    customers: {
      frame: median(customers.frame),
      contacts: median(customers.contacts),
      bareContacts: median(customers.bareContacts),
    },
  };
}
