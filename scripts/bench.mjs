// npm run bench: size and speed of the app beside a bare one, built and measured in the same run.
import { readdirSync, statSync } from "node:fs";
import { join } from "node:path";
import {
  buildFolder,
  buildPhone,
  buildWeb,
  installBrowser,
  installPackages,
  root,
  startServer,
} from "./setup.mjs";

// Packages come first because tsx and the measuring modules are imported dynamically further down.
// A static import would be resolved before anything is installed and would fail on a fresh
// machine.
await installPackages();
await installBrowser();
const { tsImport } = await import("tsx/esm/api");

/**
 * The bare app goes through the same build functions and the same Vite settings as the real one,
 * so a difference in the figures comes from the source and not from the way of building.
 */
const bareRoot = join(root, "bench/bare");
console.log("Building the app and a bare one …");
await buildWeb();
await buildWeb(buildFolder("bare-web"), bareRoot);
await buildPhone();
await buildPhone(buildFolder("bare-android"), bareRoot);

const app = await startServer({ web: buildFolder("web") });
const bare = await startServer({ web: buildFolder("bare-web") });
const { measure } = await import("../bench/measure.mjs");
console.log("Measuring, for some eight minutes …\n");
/**
 * The id comes from the bare server's own world, because a session of the other server would mean
 * nothing to it.
 */
const session = new URLSearchParams({ sessionId: bare.world.sessions[0].id });
/**
 * This runs alone and is awaited before the group below: its figures depend on the clock, which
 * other pages at work would stretch.
 */
const figures = await measure({ app: app.url, bare: `${bare.url}/?${session}` });
// These count the page's own work and not the time on the clock, so they can run side by side.
const [contacts, chat, table, held] = await Promise.all([
  import("../bench/contacts.mjs").then(({ manyContacts }) => manyContacts(app)),
  import("../bench/chat.mjs").then(({ longChat }) => longChat(app)),
  import("../bench/table.mjs").then(({ longTable }) => longTable(app)),
  import("../bench/leaks.mjs").then(({ openingAndClosing }) => openingAndClosing(app)),
]);
await Promise.all([app.close(), bare.close()]);
/**
 * The module is TypeScript, so it is loaded through tsx instead of a plain import.
 */
const { buildScript, visit } = await tsImport("../e2e/phone/script.ts", import.meta.url);
await buildScript(buildFolder("phone.js"));
const tooEarly = await visit(buildFolder("phone.js"), "StartUp");

/**
 * Adds up the .hbc files only. The build also writes source maps, and a name such as index.hbc.map
 * fails the test on the ending.
 */
function bytecode(platform) {
  const folder = join(buildFolder(platform), "_expo/static/js/android");
  const files = readdirSync(folder).filter((name) => name.endsWith(".hbc"));
  return files.reduce((sum, name) => sum + statSync(join(folder, name)).size, 0);
}

const kilobytes = (bytes) => `${Math.round(bytes / 1000)} kB`;
const milliseconds = (time) => `${Math.round(time)} ms`;

/**
 * The name fills 48 columns and each cell 10, aligned right, so headings and figures share one
 * grid. Empty cells keep their width.
 */
function print(name, [figure, reference, ratio, limit], verdict = "") {
  const cells = [figure, reference, ratio, limit].map((cell) => String(cell).padStart(10));
  console.log(`${name.padEnd(48)}${cells.join("")}  ${verdict}`.trimEnd());
}

function heading(subject, figure, reference) {
  console.log();
  print(subject, [figure, reference, "ratio", "at most"]);
}

/**
 * The limit itself still passes. The test is for undefined and not for falsiness because 0 is a
 * real limit: one module loaded too early against 0 gives MISSED.
 */
const verdict = (value, limit) => (limit === undefined ? "" : value <= limit ? "ok" : "MISSED");

/** A figure beside its reference; the limit is for their ratio. */
function line(name, figure, reference, text, limit) {
  // 2,600 ms beside 2,000 ms prints 1.30 and is ok at a limit of 1.3. The verdict uses the
  // unrounded ratio, so 1.304 also prints 1.30 but is MISSED.
  const ratio = figure / reference;
  const cells = [text(figure), text(reference), ratio.toFixed(2), limit ? `${limit} ×` : ""];
  print(name, cells, verdict(ratio, limit));
}

/** A figure that needs no reference. */
const count = (name, figure, limit) =>
  print(name, [figure, "", "", limit ?? ""], verdict(figure, limit));

const { app: ofApp, bare: ofBare, customers, list } = figures;
console.log("Times are taken with the processor at 1/4.");
heading("Start and tabs", "app", "bare");
line("First screen with its task cards, gzipped", ofApp.bytes, ofBare.bytes, kilobytes, 1.5);
line("Hermes bytecode", bytecode("android"), bytecode("bare-android"), kilobytes);
line("Until the tabs answer", ofApp.usable, ofBare.usable, milliseconds, 1.3);
line("Until the first task card stands", ofApp.shown, ofBare.usable, milliseconds, 1.7);
line("Change of tab, at rest", ofApp.tabChange, ofBare.tabChange, milliseconds);
line("… the scripts' share", ofApp.tabScript, ofBare.tabScript, milliseconds, 1.3);
line("First opening of the data tab", ofApp.opening, ofBare.opening, milliseconds);
line("First opening of the customers tab", customers.frame, ofBare.opening, milliseconds, 2);
line("… until its contacts are drawn", customers.contacts, customers.bareContacts, milliseconds, 2);
count("Modules of other features before the tabs show", tooEarly.length, 0);
for (const complaint of tooEarly) console.log(`  ${complaint}`);
count("Rows in the page, of a list of 10,000", list.drawn);
count("Rows drawn again after one record changed", list.redrawn, 1);

/**
 * Compares the same work on a long and a short list, so the limits say how little the length may
 * matter: 24 rows drawn beside 20 just pass at 1.2. The line for sorting is left out where no time
 * for it was measured.
 */
function longBesideShort({ long, short }) {
  line("Scrolling", long.scroll, short.scroll, milliseconds, 2);
  line("The next page", long.page, short.page, milliseconds, 2);
  if (long.sort) line("A sort", long.sort, short.sort, milliseconds, 2);
  line("Rows in the page", long.drawn, short.drawn, String, 1.2);
}

console.log("\nBelow, times are what the page's thread computed, at full speed.");
heading("Contacts in the customers tab", "10,000", "20");
longBesideShort(contacts);
heading("Messages of a chat", "5,000", "30");
longBesideShort(chat);
heading("Rows of a table", "2,000", "50");
longBesideShort(table);

// A request on its way holds a few listeners and functions; a leak leaves twenty at least.
const { after, before } = held;
// Here the reference is the same page before the routes were opened. A limit of 1 allows no growth
// at all; 1.02 allows 10 more listeners on 500, while twenty left behind would give 1.04 and miss.
heading("Ten routes, each opened and closed 20 times", "after", "before");
line("Timers", after.timers, before.timers, String, 1);
line("Reactions", after.reactions, before.reactions, String, 1);
line("Listeners of the page", after.listeners, before.listeners, String, 1.02);
line("Functions, the app's listeners among them", after.functions, before.functions, String, 1.01);
line("Nodes of the page", after.nodes, before.nodes, String, 1.01);
line("Heap, without machine code", after.heap, before.heap, kilobytes, 1.02);
