// Starts the phone's script against a server of its own, visits one route, or the tabs when none is
// named, and prints what went wrong.
import { readFileSync } from "node:fs";
import { setTimeout as pause } from "node:timers/promises";
import { loadYoga } from "yoga-layout/load";
import { startServer } from "../../server/server";
import { PELMAR_ACCOUNT } from "../../server/world/pelmar";
import { SAMPLE_MOMENTS } from "../../server/world/sampleMoments";
import { allSamples, type Sample } from "../samples";
import { type FakePhone, startPhone } from "./fakePhone";
import { layoutWith } from "./layout";
import { SERVER } from "./script";
import { evaluatedTooEarly } from "./startUp";

/**
 * Applies to one wait. The whole visit has 80 seconds before `visit` in script.ts kills its
 * process.
 */
const PATIENCE_MS = 20_000;
const STEP_MS = 20;
/** After this many steps without a request, the app has settled. */
const QUIET_STEPS = 10;

/** What nobody can see or press. Unlike other complaints it doesn't stop the visit. */
const unseen = new Set<string>();

/** The press on a push about a Moments material. */
const PRESS = {
  type: "notificationClicked",
  payload: { deepLinkType: "MOMENTS_DELIVERY", deliveryId: SAMPLE_MOMENTS.textDelivery },
};

const PARTNER_TABS = {
  TabData: "当前测试账号暂无统计数据",
  TabCustomers: "未绑定好友",
  TabPelmar: "搜索客户",
};

/** Fails at the first complaint: after one, the wait is usually in vain. */
async function until(phone: FakePhone, what: string, isSo: () => boolean): Promise<void> {
  // Goes by the clock, so time that the script spends computing counts as well.
  const end = Date.now() + PATIENCE_MS;
  while (!isSo()) {
    // The condition is tested first: a wait that is already met passes despite earlier complaints.
    if (phone.complaints.length > 0 || Date.now() > end) {
      throw new Error(`Waited in vain for ${what}. On screen: ${phone.texts().join(" | ")}`);
    }
    await pause(STEP_MS);
  }
}

async function rest(phone: FakePhone): Promise<void> {
  let quiet = 0;
  await until(phone, "an end of the requests", () => {
    // One request starts the count anew, so a chain of requests with short gaps counts as one. The
    // end takes 11 idle checks in a row, which is at least 10 pauses or 200 ms.
    quiet = phone.isAsking() ? 0 : quiet + 1;
    return quiet > QUIET_STEPS;
  });
  // Looks only now, since a screen that still loads may be laid out differently. The set drops
  // what was already found on an earlier stop.
  for (const part of phone.unseen()) unseen.add(part);
}

async function drawn(phone: FakePhone, text: string): Promise<void> {
  await until(phone, `"${text}"`, () => phone.texts().some((one) => one.includes(text)));
  await rest(phone);
}

async function open(phone: FakePhone, route: string, params?: object): Promise<void> {
  const app = phone.app();
  // A tab is no route that can be opened by itself: it is named as the screen within `MainTabs`.
  if (app.tabs.includes(route)) app.open("MainTabs", phone.own({ screen: route }));
  else app.open(route, phone.own(params));
  await until(phone, `the route ${route}`, () => app.currentRoute() === route);
}

async function visitTabs(phone: FakePhone): Promise<void> {
  for (const tab of phone.app().tabs) {
    await open(phone, tab);
    await rest(phone);
  }
  await phone.app().loadCrashReporter();
  const sampled = allSamples().map(({ route }) => route);
  for (const route of await phone.app().loadRoutes()) {
    // Without a sample the complaint ends in 0, with two of them in 2. No wait follows in this
    // loop, so all such routes are reported together.
    const count = sampled.filter((name) => name === route).length;
    if (count !== 1) phone.complaints.push(`${route} needs one sample in e2e/samples/: ${count}`);
  }
}

async function visitRoute(phone: FakePhone, route: string, sample: Sample): Promise<void> {
  if (!sample.shows.trim()) throw new Error(`The sample of ${route} names no text`);
  const app = phone.app();
  await open(phone, route, sample.params);
  // Both are tested at the same moment: the text could also stand on the tabs, and the screen
  // could forward elsewhere while it loads.
  const isDrawn = () =>
    app.currentRoute() === route && phone.texts().some((text) => text.includes(sample.shows));
  await until(phone, `"${sample.shows}"`, isDrawn);
  await rest(phone);

  // There is no going back from a tab, so it is left for another one.
  const otherTab = app.tabs.includes(route) && app.tabs.find((tab) => tab !== route);
  if (otherTab) await open(phone, otherTab);
  else app.back();
  await until(phone, "the tabs again", () => app.tabs.includes(app.currentRoute() ?? ""));
  await rest(phone);
}

async function visitRedirect(phone: FakePhone, route: string, { shows }: Sample): Promise<void> {
  const app = phone.app();
  // Leaves the tabs first. Otherwise the wait for them below would be met before the redirect has
  // happened.
  await open(phone, "RecentCallsScreen");
  app.open(route);
  await until(phone, "the tabs again", () => app.tabs.includes(app.currentRoute() ?? ""));
  // The text must match as a whole here, while `visitRoute` accepts a part of one.
  await until(phone, `"${shows}"`, () => phone.texts().includes(shows));
  await rest(phone);
}

async function visitPartnerLogin(phone: FakePhone, requests: unknown[]): Promise<void> {
  await until(phone, "the login", () => phone.texts().includes("Lunoa · Pelmar联调"));
  await rest(phone);
  // Has to stand between the rest and the login: late requests of the login screen are counted,
  // and those of the login itself are not.
  if (requests.length > 0) phone.complaints.push("The partner build has asked before its login");

  phone.control("测试账号").type(PELMAR_ACCOUNT.username);
  phone.control("密码").type(PELMAR_ACCOUNT.password);
  phone.control("密码").submit();
  await drawn(phone, "当前测试账号暂无待办");
  for (const [screen, text] of Object.entries(PARTNER_TABS)) {
    phone.app().open("PartnerTabs", phone.own({ screen }));
    await drawn(phone, text);
  }
}

async function completeTask(phone: FakePhone): Promise<void> {
  await drawn(phone, "标记完成");
  phone.control("筛选任务分类").press();
  await drawn(phone, "筛选任务分类");
  phone.control("关闭筛选任务分类").press();
  phone.control("标记完成").press();
  // The text from the first wait is contained in this one, but not the other way round, so only a
  // finished task ends the wait.
  await drawn(phone, "已标记完成");
}

async function visitDemo(phone: FakePhone): Promise<void> {
  // Only the demo's task cards say this of their tags.
  await drawn(phone, "演示只读");
  await visitTabs(phone);
}

async function main(file = "", route = ""): Promise<string[]> {
  const server = await startServer();
  const sample = allSamples()
    .find((one) => one.route === route)
    ?.make(server.world);
  // The built script holds a fixed address, so one build can serve visits whose servers have
  // different ones.
  const script = readFileSync(file, "utf8").replaceAll(SERVER, server.url);
  // Handed over at the start, because the press is what opens the app.
  const press = route === "PressedPush" ? PRESS : undefined;
  const phone = startPhone(script, "Fenvor", layoutWith(await loadYoga()), press);
  try {
    if (route === "PartnerLogin") {
      await visitPartnerLogin(phone, server.requests);
    } else if (route === "StartUp") {
      // Doesn't wait for a rest: the list of files ends where the tabs show.
      await until(phone, "the tabs", () => phone.texts().includes("待办"));
      phone.complaints.push(...evaluatedTooEarly(phone.evaluatedBeforeTabs()));
    } else if (route === "CompletedTask") {
      await completeTask(phone);
    } else if (route === "PressedPush") {
      await drawn(phone, "周末档口照常营业");
    } else if (route === "Demo") {
      await visitDemo(phone);
    } else {
      await until(phone, "the tabs", () => phone.texts().includes("待办"));
      const visit = sample?.forwardsToTabs ? visitRedirect : visitRoute;
      // A route without a sample, such as the empty default, leads to the tour of the tabs.
      await (sample ? visit(phone, route, sample) : visitTabs(phone));
    }
  } catch (error) {
    // Turned into a complaint, so that the caller still gets its JSON along with what was found
    // before.
    phone.complaints.push(String(error));
  }
  return [...new Set([...phone.complaints, ...unseen])];
}

// Exits in the callback, since output to a pipe may still be under way when `write` returns.
// Without the exit, an open server or timer could keep the process alive.
main(...process.argv.slice(2)).then((complaints) =>
  process.stdout.write(JSON.stringify(complaints), () => process.exit()),
);
