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

await installPackages();
await installBrowser();

const bareRoot = join(root, "bench/bare");
console.log("Building the app and a bare one …");
await buildWeb();
await buildWeb(buildFolder("bare-web"), bareRoot);
await buildPhone();
await buildPhone(buildFolder("bare-android"), bareRoot);

const app = await startServer({ web: buildFolder("web") });
const bare = await startServer({ web: buildFolder("bare-web") });
const { measure } = await import("../bench/measure.mjs");
console.log("Measuring …\n");
const figures = await measure({ app: app.url, bare: bare.url });
const { addingAPage } = await import("../bench/chat.mjs");
const chat = await addingAPage(app);
const { sortingATable } = await import("../bench/table.mjs");
const table = await sortingATable(app);
await Promise.all([app.close(), bare.close()]);

function bytecode(platform) {
  const folder = join(buildFolder(platform), "_expo/static/js/android");
  const files = readdirSync(folder).filter((name) => name.endsWith(".hbc"));
  return files.reduce((sum, name) => sum + statSync(join(folder, name)).size, 0);
}

const kilobytes = (bytes) => `${Math.round(bytes / 1000)} kB`;
const milliseconds = (time) => `${Math.round(time)} ms`;

function line(name, ofApp, ofBare, text) {
  const ratio = (ofApp / ofBare).toFixed(2);
  console.log(
    `${name.padEnd(44)}${text(ofApp).padStart(9)}${text(ofBare).padStart(9)}${ratio.padStart(8)}`,
  );
}

console.log(`${"".padEnd(44)}${"app".padStart(9)}${"bare".padStart(9)}${"ratio".padStart(8)}`);
line("First screen, gzipped", figures.app.bytes, figures.bare.bytes, kilobytes);
line("Hermes bytecode", bytecode("android"), bytecode("bare-android"), kilobytes);
line(
  "Until the tabs answer, processor at 1/4",
  figures.app.usable,
  figures.bare.usable,
  milliseconds,
);
line(
  "Change of tab, processor at 1/4",
  figures.app.tabChange,
  figures.bare.tabChange,
  milliseconds,
);
line(
  "First opening of a tab, processor at 1/4",
  figures.app.opening,
  figures.bare.opening,
  milliseconds,
);
line("The same for the customers tab", figures.customers.frame, figures.bare.opening, milliseconds);
line(
  "… until the server's contacts are drawn",
  figures.customers.contacts,
  figures.bare.opening,
  milliseconds,
);
console.log(
  `Rows in the page, of a list of 10,000        ${String(figures.list.drawn).padStart(8)}`,
);
console.log(
  `Rows drawn again after one record changed    ${String(figures.list.redrawn).padStart(8)}`,
);
console.log(`\n${"".padEnd(44)}${"5,000".padStart(9)}${"30".padStart(9)}${"ratio".padStart(8)}`);
line("A page added to a chat, processor at 1/4", chat.long, chat.short, milliseconds);
console.log(`\n${"".padEnd(44)}${"2,000".padStart(9)}${"50".padStart(9)}${"ratio".padStart(8)}`);
line("Rows of a sorted table in the page", table.long.drawn, table.short.drawn, String);
line("A sort press, processor at 1/4", table.long.sort, table.short.sort, milliseconds);
