import { expect, test } from "vitest";
import { findContact } from "./contacts";
import { messagesOf } from "./messages";
import { PHONES } from "./sessions";
import { giveRenkaProfile, holderOf, openTasks, TASK_TYPES } from "./tasks";
import { createWorld } from "./world";

const named = (card: object, field: RegExp) =>
  Array.from(JSON.stringify(card).matchAll(field), ([, id = ""]) => id);

test.each([
  [PHONES.first, "2026-03-05T00:00:01+08:00"],
  [PHONES.quenda, "2026-03-05T15:00:00+08:00"],
])("%s at %s has every type of task, and what they point to exists", (phoneSn, time) => {
  const world = createWorld(() => Date.parse(time));
  expect(openTasks(world, holderOf(world, phoneSn)).length).toBeGreaterThan(40);
  giveRenkaProfile(world, phoneSn);
  const tasks = openTasks(world, holderOf(world, phoneSn));
  expect(new Set(tasks.map(({ taskType }) => taskType))).toEqual(new Set(Object.keys(TASK_TYPES)));

  const anchors = tasks.flatMap(({ card, wxContactId = "" }) => {
    const friend = findContact(world, wxContactId);
    const said = friend ? messagesOf(world, friend).map(({ msgId }) => msgId) : [];
    return named(card, /MessageId":"(\d+)"/g).map((id) => said.includes(id));
  });
  const pictures = named(tasks, /[dD]ocId":"(\d+)"/g).map((id) => world.documents.has(id));
  expect(new Set(anchors)).toEqual(new Set([true]));
  expect(new Set(pictures)).toEqual(new Set([true]));
});
