/*
 * Builds one long test for each sample. `Opener` first opens the route with good answers and keeps
 * them; spoiled, enlarged or marked copies are then served as faults in later openings, and `look`
 * compares the screen with the usual one. Findings gather in `complaints` and are asserted once at
 * the end, so one finding doesn't hide the next. `learn` has to run first, since both the answers
 * and the usual state come from it.
 */
import { createRequire } from "node:module";
import type { Page } from "@playwright/test";
import type { Fault, FaultHandle } from "../server/faults";
import { deviceOf, PHONES, renewSession } from "../server/world/sessions";
import type { World } from "../server/world/world";
import { expect, test } from "./fixtures";
import { allSamples } from "./samples";
import { enlarged, misreadFigures } from "./sweep/largeCompany";
import { Opener } from "./sweep/Opener";
import { badAnswers, marked } from "./sweep/oddAnswers";

// Every route and tab, with its feature's sample: a new screen is covered as soon as it has one.

// The narrowest work phone.
test.use({ viewport: { width: 360, height: 780 } });

/**
 * Tested against one line at a time. The last alternative finds raw codes: "NEW_FRIENDS" as a
 * whole line matches, while "NEW FRIENDS" or an id that starts with "wxid_" doesn't.
 */
const NEVER_SHOWN =
  /页面加载失败|undefined|NaN|\bnull\b|\[object |Invalid Date|Cannot read|is not (a function|iterable|defined)|^(?!wxid_)\w+_\w+$/;
/**
 * `\S*` takes in the rest of the phrase, so "暂无数据" is compared as a whole and not just by its
 * first two characters.
 */
const NOTHING_THERE = /暂无\S*|没有更多\S*|已加载全部\S*/g;
const MOST_REQUESTS = 40;

const NAMES_AND_ROLES = [
  "aria-command-name",
  "aria-input-field-name",
  "aria-roles",
  "aria-tab-name",
  "aria-toggle-field-name",
  "button-name",
  "focus-order-semantics",
  "label",
  "link-name",
];

for (const { feature, route, settings, make } of allSamples()) {
  const title = `${route} copes with odd parameters, bad answers, another login and another day`;
  test(title, { tag: `@${feature}` }, async ({ page, phone, server }) => {
    test.setTimeout(400_000);
    const { params, shows } = make(server.world);
    const opener = new Opener(page, server, route);
    const complaints: string[] = [];
    const spinners = page.getByRole("progressbar");
    await phone.startApp({ settings: { ...settings, crashReportUrl: "https://crash.invalid/1" } });

    await opener.learn(params, shows);
    // Taken before any fault: a spinner or an "empty" text that the good screen has too is no
    // complaint later.
    const usual = {
      text: await opener.text(),
      spinners: await spinners.count(),
      namedDays: opener.namedDays(),
    };
    complaints.push(...(await controlsWithoutNameOrRole(page)));

    async function look(when: string, isFailure = false) {
      const asked = server.requests.length;
      const rested = await opener.rest();
      const complain = (what: string) => complaints.push(`${when}: ${what}`);
      if (!rested || server.requests.length - asked > MOST_REQUESTS) complain("endless requests");
      // The `catch` turns a failed wait into a complaint, so the remaining checks still run.
      await expect
        .poll(() => spinners.count())
        .toBeLessThanOrEqual(usual.spinners)
        .catch(() => complain("endless spinner"));
      const text = await opener.text();
      // A screen without text passes if it has at least one button.
      if (!text.trim() && (await page.getByRole("button").count()) === 0) complain("blank");
      for (const line of text.split("\n")) if (NEVER_SHOWN.test(line)) complain(`"${line}"`);
      // After a failed call, a text such as "暂无数据" would tell the user that there is nothing, so
      // it counts unless the usual screen has it.
      for (const words of isFailure ? (text.match(NOTHING_THERE) ?? []) : []) {
        if (!usual.text.includes(words)) complain(`reads "${words}"`);
      }
      for (const what of await page.evaluate(misreadFigures)) complain(what);
    }

    /** What the app caches, such as dictionaries, is requested again only after a restart. */
    async function openWith(faults: [path: string, Fault][]): Promise<FaultHandle[]> {
      let handles: FaultHandle[] = [];
      // Tries without a restart first, and restarts only if no fault was hit. The first round's
      // faults are ended before they are set again, so they don't pile up.
      for (const restart of [false, true]) {
        for (const handle of handles) handle.end();
        const before = () => {
          handles = faults.map(([path, fault]) => server.fault(path, fault));
        };
        await opener.open(params, { restart, before });
        const isHit = () => handles.some(({ hits }) => hits > 0);
        // The request may come a little after the opening, so this waits until a fault is hit or
        // the screen has settled.
        if (!isHit()) await opener.rest(isHit);
        if (isHit()) break;
      }
      return handles;
    }

    await look("with its sample");
    if (params) {
      const texts = Object.entries(params).map(([name, value]) => [name, asLinkText(value)]);
      for (const [when, odd] of [
        ["without parameters", undefined],
        ["with texts", Object.fromEntries(texts)],
        ["with a large customer", enlarged(params) as object],
      ]) {
        await opener.open(odd);
        await look(when);
      }
    }

    for (const [path, good] of opener.answers) {
      for (const [how, fault] of Object.entries(badAnswers(good))) {
        const [handle] = await openWith([[path, { ...fault, lasting: true }]]);
        await look(`${path} ${how}`, how === "refused" || how === "cut");
        // Ended before the next fault, so that a complaint belongs to one path and one kind of bad
        // answer.
        handle?.end();
      }
    }

    if (opener.answers.size > 0) {
      const large = await openWith(
        [...opener.answers].map(([path, good]) => [
          path,
          { lasting: true, envelope: enlarged(good) as Fault["envelope"] & object },
        ]),
      );
      await look("with a large company's answers");
      for (const handle of large) handle.end();

      const mark = "前一位的";
      const held = await openWith(
        [...opener.answers].map(([path, good]) => [
          path,
          { hold: true, envelope: marked(good, mark) as Fault["envelope"] & object },
        ]),
      );
      // The faults end before the login changes, but what they hold is released only once the new
      // session id is in storage. The earlier login's answers thus arrive last, when the screen
      // must no longer take them.
      for (const handle of held) handle.end();
      // A copy, since the renewal below changes the world's sessions and the first phone's are put
      // back afterwards.
      const sessions = server.world.sessions.slice();
      deviceOf(server.world, PHONES.first).staffId = deviceOf(server.world, PHONES.seller).staffId;
      const { id } = renewSession(server.world, PHONES.first);
      await phone.leave();
      await phone.comeBack();
      await page.waitForFunction((id) => localStorage.lastloginuser?.includes(id), id);
      for (const handle of held) handle.release();
      await look("after another login");
      if ((await opener.text()).includes(mark)) complaints.push("shows the earlier login's answer");
      // From the next start on, the earlier login holds again.
      server.world.sessions.unshift(...sessions.filter(({ phoneSn }) => phoneSn === PHONES.first));
    }

    // A route whose calls name no days has nothing to ask anew on another day.
    if (usual.namedDays.length > 0) {
      await opener.open(params, { restart: true });
      await opener.rest();
      await phone.leave();
      await page.clock.setSystemTime(inAnotherYear());
      const past = server.requests.length;
      await phone.comeBack();
      const notAskedAnew = () => {
        const calls = opener.namedDays(past);
        // The same path with other days. A call for 2026-01-05 is anew if its path is asked again
        // for 2027-02-01, but not if it repeats 2026-01-05.
        const isAnew = (old: (typeof calls)[0]) =>
          calls.some(({ path, days }) => path === old.path && days !== old.days);
        return usual.namedDays.filter((call) => !isAnew(call)).map(({ path }) => path);
      };
      await expect
        .poll(notAskedAnew)
        .toEqual([])
        .catch(() => complaints.push(`keeps another day's ${notAskedAnew()}`));
      await look("on another day");
    }

    const log = await opener.log();
    for (const secret of secretsOf(server.world)) {
      const at = log.indexOf(secret);
      if (at >= 0) complaints.push(`logged: …${log.slice(Math.max(0, at - 80), at + 20)}…`);
    }
    // Repeated complaints are merged, and at most 40 are printed.
    expect([...new Set(complaints)].slice(0, 40)).toEqual([]);
  });
}

/** Another day, week, month and year, whenever the sweep runs. */
function inAnotherYear(): Date {
  const now = new Date();
  // The first of the month exists in each month, so nothing overflows: 31 January 2026 gives 1
  // February 2027. From December the month rolls over as well, so December 2026 gives 1 January
  // 2028.
  return new Date(now.getFullYear() + 1, now.getMonth() + 1, 1, 8, 30);
}

/**
 * A link carries only text: 5 becomes "5", and an object, list or function becomes a plain word.
 */
const asLinkText = (value: unknown) => (value instanceof Object ? "文字" : String(value));

/**
 * Phone numbers are searched in the JSON text, between quotes, so only a string that is a number
 * as a whole counts, not digits within a longer one. The filter drops duplicates.
 */
const secretsOf = (world: World): string[] =>
  [
    ...world.sessions.map(({ id }) => id),
    ...world.devices.map(({ phoneSn }) => phoneSn),
    ...(JSON.stringify([world.staff, world.customers, world.contacts, world.calls]).match(
      /(?<=")1[3-9]\d{9}(?=")/g,
    ) ?? []),
  ].filter((secret, index, all) => all.indexOf(secret) === index);

async function controlsWithoutNameOrRole(page: Page): Promise<string[]> {
  await page.addScriptTag({
    path: createRequire(`${process.cwd()}/`).resolve("axe-core/axe.min.js"),
  });
  return page.evaluate(async (runOnly) => {
    const { axe } = window as unknown as { axe: typeof import("axe-core") };
    // `elementRef` makes the results carry the elements themselves, whose text names a control
    // better than its markup does.
    const { violations } = await axe.run(document, { runOnly, iframes: false, elementRef: true });
    return violations.flatMap(({ id, nodes }) =>
      nodes.map(({ element, html }) => `${id}: ${element?.textContent.slice(0, 30) || html}`),
    );
  }, NAMES_AND_ROLES);
}
