import { chromium } from "@playwright/test";
import { tsImport } from "tsx/esm/api";
import { launchOptions } from "../scripts/chromium.cjs";

const OPENINGS = 20;
/** The first openings load a screen's code and fill what the app keeps on purpose. */
const WARM_UP = 2;

/** Screens that poll, listen, play or draw long lists, and the file that has their sample. */
const ROUTES = {
  WxFriendDetailScreen: "friend",
  ChatRecordModal: "chats",
  BindCustomerScreen: "contacts",
  RecentCallsScreen: "calls",
  MomentsDetailScreen: "moments",
  AIChatScreen: "assistant",
  QuillonQueryScreen: "query",
  HomePageScreen: "home",
  FormalListScreen: "customerLists",
  StaffPerformanceListScreen: "performance",
};

/** Put into the page before it loads: keeps the timers that have neither run nor been cleared. */
function trackTimers() {
  const { setTimeout, setInterval, clearTimeout } = window;
  const timers = new Set();
  window.timers = timers;
  window.pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
  window.setTimeout = (work, ...rest) => {
    const id = setTimeout(
      (...args) => {
        timers.delete(id);
        work(...args);
      },
      ...rest,
    );
    timers.add(id);
    return id;
  };
  window.setInterval = (...args) => {
    const id = setInterval(...args);
    timers.add(id);
    return id;
  };
  window.clearTimeout = window.clearInterval = (id) => {
    timers.delete(id);
    clearTimeout(id);
  };
}

/** Runs in the page: gets the class of MobX's reactions from the next one that MobX queues. */
function catchReaction() {
  const queue = window.__mobxGlobals.pendingReactions;
  queue.push = (reaction) => {
    window.reactionPrototype = Object.getPrototypeOf(reaction);
    delete queue.push;
    return queue.push(reaction);
  };
}

/** Runs in the page. A tab may show the route's text too, so its occurrences are counted. */
async function openAndClose({ route, params, shows, times }) {
  const count = () => document.body.textContent.split(shows).length;
  const until = async (condition) => {
    const end = performance.now() + 20_000;
    while (!condition()) {
      if (performance.now() > end) throw new Error(`${route} didn't open and close`);
      await window.pause(10);
    }
  };
  for (let n = 0; n < times; n += 1) {
    const before = count();
    window.workPhone.open(route, params);
    await until(() => count() > before);
    const open = count();
    window.workPhone.open("MainTabs");
    await until(() => count() < open);
  }
}

/**
 * The heap without the browser's own objects, and without machine code: the engine compiles more
 * of what runs often, some 1.4 MB over these openings.
 */
async function dataBytes(session) {
  const chunks = [];
  const keep = ({ chunk }) => chunks.push(chunk);
  session.on("HeapProfiler.addHeapSnapshotChunk", keep);
  await session.send("HeapProfiler.takeHeapSnapshot");
  session.off("HeapProfiler.addHeapSnapshotChunk", keep);
  const { snapshot, nodes } = JSON.parse(chunks.join(""));
  const {
    node_fields: fields,
    node_types: [types],
  } = snapshot.meta;
  const [type, size] = [fields.indexOf("type"), fields.indexOf("self_size")];
  let bytes = 0;
  for (let at = 0; at < nodes.length; at += fields.length) {
    if (!["code", "native"].includes(types[nodes[at + type]])) bytes += nodes[at + size];
  }
  return bytes;
}

/** What the page holds after garbage collection. */
async function holdings(page, session) {
  // The simulated phone's record of calls isn't part of the app.
  await page.evaluate(() => window.workPhone.calls.splice(0).length);
  const living = async (expression, count) => {
    const objectGroup = "holdings";
    const { result } = await session.send("Runtime.evaluate", { expression, objectGroup });
    const query = { prototypeObjectId: result.objectId, objectGroup };
    const { objects } = await session.send("Runtime.queryObjects", query);
    const counted = await session.send("Runtime.callFunctionOn", {
      objectId: objects.objectId,
      functionDeclaration: `function () { return this.${count} }`,
    });
    await session.send("Runtime.releaseObjectGroup", { objectGroup });
    return counted.result.value;
  };
  const reactions = await living("reactionPrototype", "filter((one) => !one.isDisposed).length");
  // Each forgotten subscription to the app's events, the navigation or the phone leaves a function.
  const functions = await living("Function.prototype", "length");
  const heap = await dataBytes(session);
  const { nodes, jsEventListeners: listeners } = await session.send("Memory.getDOMCounters");
  const timers = await page.evaluate(() => window.timers.size);
  return { timers, listeners, reactions, functions, nodes, heap };
}

/** What the page holds before and after ten routes were each opened and closed twenty times. */
export async function openingAndClosing({ url, world }) {
  const visits = [];
  for (const [route, file] of Object.entries(ROUTES)) {
    const { samples } = await tsImport(`../e2e/samples/${file}.ts`, import.meta.url);
    visits.push({ route, ...samples[route](world, world.devices[0].staffId) });
  }
  const browser = await chromium.launch(launchOptions());
  const page = await browser.newPage({ viewport: { width: 390, height: 844 } });
  const session = await page.context().newCDPSession(page);
  await page.addInitScript(trackTimers);
  await page.goto(url);
  await page.getByText("标记完成").first().waitFor();
  await page.evaluate(catchReaction);

  const heldAfter = async (times) => {
    for (const visit of visits) {
      await page.evaluate(openAndClose, { ...visit, times });
    }
    // React keeps what it rendered last until the next render.
    for (const screen of ["TabData", "TabCustomers", "TabTask", "TabData", "TabTask"]) {
      await page.evaluate((tab) => window.workPhone.open("MainTabs", { screen: tab }), screen);
      await page.waitForTimeout(600);
    }
    await page.waitForTimeout(3000);
    return holdings(page, session);
  };
  // A second round leaves some 600 functions more than the first, and later ones leave no more.
  await heldAfter(WARM_UP);
  const before = await heldAfter(WARM_UP);
  const after = await heldAfter(OPENINGS);
  await browser.close();
  return { before, after };
}
