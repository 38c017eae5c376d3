/*
 * Checks that steps on one chain run in order even after a failure, and that a stored list which
 * breaks a rule is left untouched. The rules used here throw, which ends a step before its write.
 */
import { beforeEach, expect, it } from "vitest";
import { inTurn } from "../async/inTurn";
import { openJournal } from "./journal";

const KEY = "@workphone/test/v1/";

interface Entry {
  id: number;
}

const journal = () =>
  openJournal<Entry>(KEY, {
    // The cause is set only when parsing failed; a wrong shape or length gives the plain error.
    damaged: (cause) => {
      throw cause ?? new Error("damaged");
    },
    check: (entries) => {
      if (entries.some((entry) => !entry?.id)) throw new Error("an entry without id");
    },
  });

/**
 * Opens a journal of its own on each call. Without the shared step, four adds at once could all
 * read the empty list and overwrite each other.
 */
const add = (id: number) => {
  const { step, read, write } = journal();
  return step(async () => write([...(await read()), { id }]));
};

beforeEach(() => localStorage.clear());

it("takes one step after another, whoever opened the journal", async () => {
  await Promise.all([1, 2, 3, 4].map(add));
  expect(await journal().read()).toEqual([{ id: 1 }, { id: 2 }, { id: 3 }, { id: 4 }]);
});

it("goes on after a step that failed, and reports the failure only to its own caller", async () => {
  const order: string[] = [];
  const failing = inTurn("chain", async () => {
    order.push("failing");
    throw new Error("full");
  });
  const next = inTurn("chain", async () => order.push("next"));
  await expect(failing).rejects.toThrow("full");
  await next;
  expect(order).toEqual(["failing", "next"]);
});

it.each([
  ["{", SyntaxError],
  ['{"a":1}', "damaged"],
  [JSON.stringify(Array.from({ length: 1001 }, (_, id) => ({ id: id + 1 }))), "damaged"],
  ["[null]", "an entry without id"],
])("never overwrites a stored list that breaks a rule", async (text, error) => {
  localStorage.setItem(KEY, text);
  await expect(add(1)).rejects.toThrow(error);
  expect(localStorage.getItem(KEY)).toBe(text);
});
