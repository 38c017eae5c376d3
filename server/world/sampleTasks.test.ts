/*
 * Each test builds a world with a fixed clock, finds the holder of a work phone and checks what
 * openTasks returns. The first looks at the variety of the tasks and follows the ids on their
 * cards into the chats and the documents. The second goes through all devices and compares a
 * phone's tasks with one another and with the bindings of the friends they name.
 */
import { expect, test } from "vitest";
import { isBound } from "./bindings";
import { findContact } from "./contacts";
import { messagesOf } from "./messages";
import { PHONES } from "./sessions";
import { giveRenkaProfile, holderOf, openTasks, TASK_TYPES } from "./tasks";
import { createWorld } from "./world";

/**
 * Searching the serialized card finds ids at any depth. The pattern needs the `g` flag, or
 * matchAll throws.
 */
const named = (card: object, field: RegExp) =>
  Array.from(JSON.stringify(card).matchAll(field), ([, id = ""]) => id);

const TWO_PAGES = 40;

test.each([
  [PHONES.first, "2026-03-05T00:00:01+08:00", TWO_PAGES],
  [PHONES.quenda, "2026-03-05T15:00:00+08:00", 10],
])("%s at %s has every type of task, and what they point to exists", (phoneSn, time, least) => {
  const world = createWorld(() => Date.parse(time));
  // Counted before the Renka profile is given, so that what the profile adds can't help to reach
  // the minimum.
  expect(openTasks(world, holderOf(world, phoneSn)).length).toBeGreaterThan(least);
  giveRenkaProfile(world, phoneSn);
  const tasks = openTasks(world, holderOf(world, phoneSn));
  expect(new Set(tasks.map(({ taskType }) => taskType))).toEqual(new Set(Object.keys(TASK_TYPES)));

  const anchors = tasks.flatMap(({ card, wxContactId = "" }) => {
    const friend = findContact(world, wxContactId);
    const said = friend ? messagesOf(world, friend).map(({ msgId }) => msgId) : [];
    return named(card, /MessageId":"(\d+)"/g).map((id) => said.includes(id));
  });
  const pictures = named(tasks, /[dD]ocId":"(\d+)"/g).map((id) => world.documents.has(id));
  // An empty set fails too, so the test also notices when no card names a message.
  expect(new Set(anchors)).toEqual(new Set([true]));
  expect(new Set(pictures)).toEqual(new Set([true]));
});

test("nobody is asked the same twice, and only buyers are asked about earlier goods", () => {
  const world = createWorld(() => Date.parse("2027-01-01T00:20:00+08:00"));
  for (const { phoneSn } of world.devices) {
    const tasks = openTasks(world, holderOf(world, phoneSn));
    const asked = tasks.map(({ wxContactId, subType, card }) =>
      [wxContactId, subType, card.taskTitle, card.taskReason, card.planTaskRef].join(),
    );
    expect(new Set(asked).size).toBe(asked.length);
    const about = { activation: false, repurchase: true };
    for (const { taskType, wxContactId = "" } of tasks) {
      const friend = findContact(world, wxContactId);
      if (friend && taskType in about) {
        expect(isBound(world, friend)).toBe(about[taskType as keyof typeof about]);
      }
    }
  }
});
