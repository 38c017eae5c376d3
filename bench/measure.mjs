import { gzipSync } from "node:zlib";
import { chromium } from "@playwright/test";
import { chromium as browserPath } from "../scripts/chromium.cjs";

const RUNS = 9;
const TAB_CHANGES = 8;
const PAUSE_MS = 3000;
/** A work phone's processor is a good deal slower than the one that measures. */
export const SLOWED = 4;

export const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];

/** Put into the page before it loads: presses a tab and says when it answered, in page time. */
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

async function open(browser, slowed = false) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } });
  const page = await context.newPage();
  if (slowed) {
    const session = await context.newCDPSession(page);
    await session.send("Emulation.setCPUThrottlingRate", { rate: SLOWED });
  }
  return page;
}

/** What waits for a quiet moment, as the other tabs do, isn't part of the first screen. */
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

async function times(browser, url) {
  const page = await open(browser, true);
  await page.addInitScript(installPress);
  await page.addInitScript(pressAtOnce);
  await page.goto(url);
  const { answered } = await page.evaluate(() => window.firstPress);
  const changes = [];
  for (let n = 0; n < TAB_CHANGES; n += 1) {
    const name = n % 2 ? "数据" : "待办";
    const change = await page.evaluate((tab) => window.pressTab(tab), name);
    // The first visit to each tab loads it.
    if (n >= 2) changes.push(change.answered - change.pressed);
  }
  await page.context().close();
  return { usable: answered, tabChange: median(changes) };
}

/** From the press on a tab that nobody has visited yet until its content is there. */
async function firstOpening(browser, url, tab, content) {
  const page = await open(browser, true);
  await page.addInitScript(installPress);
  await page.goto(url);
  await page.getByText(tab, { exact: true }).waitFor();
  // Somebody who has read the first screen presses.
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

/** The kit's list on its page in the gallery: rows in the page while scrolling, and drawn anew. */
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

/** Measures both apps turn by turn, so that a busy machine slows both alike. */
export async function measure(urls) {
  const browser = await chromium.launch({ executablePath: browserPath() });
  const runs = { app: [], bare: [] };
  const openings = { app: [], bare: [] };
  const customers = { frame: [], contacts: [] };
  for (let n = 0; n < RUNS; n += 1) {
    for (const name of ["app", "bare"]) runs[name].push(await times(browser, urls[name]));
    openings.app.push(await firstOpening(browser, urls.app, "数据", "新增微信好友"));
    openings.bare.push(await firstOpening(browser, urls.bare, "数据", "第二页"));
    customers.frame.push(await firstOpening(browser, urls.app, "客户", "单聊（"));
    customers.contacts.push(await firstOpening(browser, urls.app, "客户", "上次联系："));
  }
  const result = {};
  for (const name of ["app", "bare"]) {
    result[name] = {
      bytes: await firstScreenBytes(browser, urls[name], name === "app" ? "标记完成" : "待办"),
      usable: median(runs[name].map((run) => run.usable)),
      tabChange: median(runs[name].map((run) => run.tabChange)),
      opening: median(openings[name]),
    };
  }
  const list = await longList(browser, urls.app);
  await browser.close();
  return {
    ...result,
    list,
    customers: { frame: median(customers.frame), contacts: median(customers.contacts) },
  };
}
