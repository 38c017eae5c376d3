/*
 * Puts a server's address into the script, starts it and waits for the tabs, then navigates
 * through `routes` in order. A wait that fails throws with the complaints so far, so the summary
 * is printed only once all routes were reached.
 */
import { readFileSync } from "node:fs";
import { startPhone } from "./fakePhone";

/** Starts a phone's script, opens one route after another, and prints what went wrong. */
const [file = "", placeholder = "", server = ""] = process.argv.slice(2);
const script = readFileSync(file, "utf8").replaceAll(placeholder, server);
const phone = startPhone(script, "Fenvor", {
  SNModule: { getSN: async () => "WP2026A0001" },
  QuillonKeyboard: { replaceAccount: () => true },
});

async function until(isSo: () => boolean, what: string): Promise<void> {
  // Adds up the pauses of 20 ms instead of reading the clock, so a slow machine gets longer.
  for (let waited = 0; !isSo(); waited += 20) {
    if (waited > 15_000) throw new Error(`${what} never came\n${phone.complaints.join("\n")}`);
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

await until(() => phone.texts().includes("待办"), "The tabs");
const { routes, navigate, currentRoute } = phone.context.underTest;
for (const name of routes) {
  navigate(name, {});
  await until(() => currentRoute() === name, name);
}
console.log(JSON.stringify({ opened: routes.length, complaints: phone.complaints }));
process.exit();
