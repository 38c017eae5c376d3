/*
 * Tries the harness on a tiny payment feature, first sound and then with a planted flaw, and
 * expects it to pass the one and catch the other. The server side notes each payment in `effects`,
 * while the phone keeps a single journal entry that, in the sound version, goes from nothing to
 * the key to "paid".
 */
import { expect, it } from "vitest";
import { createBackend } from "../../../server/backend";
import { type Feature, withEveryMishap, withRandomHistories } from "./harness";

/** A payment that is journalled, sent with its key and settled; `flaw` breaks one of its rules. */
function payments(flaw?: "new key each time" | "recorded after sending") {
  const feature: Feature<
    { pay(): Promise<void>; paid(): Promise<boolean> },
    { effects: string[] }
  > = {
    prepare(server) {
      const effects: string[] = [];
      const { answer } = createBackend(server.world, {
        "/api/workphone/pay": ({ body, once, session }) =>
          once(String(body.key), () => effects.push(String(session.staff.staffId))),
      });
      server.answer = answer;
      return { effects };
    },
    async open({ phone }) {
      const { openJournal } = await import("@/core/storage/journal");
      const { writeWithKey } = await import("@/session/api/request");
      const { CommonStore } = await import("@/session/commonStore");
      const { sessionId } = CommonStore.user ?? {};
      const journal = openJournal<string>(`pay:${phone.staffId}`, { damaged: () => [] });
      const pay = async () => {
        const [known] = await journal.read();
        if (known === "paid") return;
        // A key left in the journal may already have reached the server, so the next attempt sends
        // the same one again.
        const key = flaw === "new key each time" || !known ? crypto.randomUUID() : known;
        // Without this write, a lost answer leaves the journal empty, and the next `pay` makes a
        // new key and a second effect.
        if (flaw !== "recorded after sending") await journal.write([key]);
        await writeWithKey("key")("/api/workphone/pay", { key, sessionId });
        await journal.write(["paid"]);
      };
      return {
        pay: () => journal.step(pay),
        paid: async () => (await journal.read())[0] === "paid",
      };
    },
    focus() {},
    finish: (view) => view.pay(),
    async check(view, { phone, notes }) {
      // A mishap can log in a colleague, who pays from a journal of their own, so only the first
      // employee's effects count.
      expect(notes.effects.filter((by) => by === String(phone.employee))).toHaveLength(1);
      expect(await view.paid()).toBe(true);
    },
  };
  return feature;
}

const pay = (view: { pay(): Promise<void> }) => view.pay();

it("a sound write passes every mishap and random histories", { timeout: 120_000 }, async () => {
  await withEveryMishap(payments(), [pay]);
  await withRandomHistories(payments(), { pay }, { runs: 10 });
});

it.each([
  ["new key each time", "dies after"],
  ["new key each time", "request arrives late"],
  ["new key each time", "request meets its resend"],
  ["recorded after sending", "answer is lost"],
  ["recorded after sending", "write fails"],
] as const)("finds a write with two effects: %s, %s", { timeout: 60_000 }, async (flaw, mishap) => {
  const run = withEveryMishap(payments(flaw), [pay], [mishap]);
  // `[^]*` runs across line breaks, from the failed count to the mishap in the story below it.
  await expect(run).rejects.toThrow(new RegExp(`length of 1[^]*← ${mishap}`));
});
