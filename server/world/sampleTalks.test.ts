/*
 * Checks the sample conversations on all phones: friends don't repeat each other, and reminders
 * match the chats that wait for an answer. The tests share one world, whose clock stands at noon.
 */
import { expect, test } from "vitest";
import { dayStart, daysBetween } from "../businessTime";
import { buyersOf, type Contact, friendsOf } from "./contacts";
import { messagesOf } from "./messages";
import { openTasks } from "./tasks";
import { createWorld } from "./world";

const world = createWorld(() => dayStart("2026-03-05") + 12 * 3_600_000);

/** Lines up to this length, such as "好的", may repeat: anybody could write them. */
const LONG = 4;

/**
 * Only what the friend wrote, without lines that start with "[" or "<", such as the "[图片]" of
 * every picture.
 */
const linesOf = (friend: Contact, days: number) =>
  messagesOf(world, friend)
    .filter(({ at, sent }) => !sent && daysBetween(at, world.now()) <= days)
    .map(({ text }) => text)
    .filter((text) => text.length > LONG && !/^[[<]/.test(text));

/**
 * Gives the second and later occurrences, so an empty list means that all lines differ.
 */
const twice = (lines: string[]) => lines.filter((line, n) => lines.indexOf(line) !== n);

test("in the last ten days no two friends on a phone wrote the same", () => {
  for (const { staffId } of world.devices) {
    const written = friendsOf(world, staffId).flatMap((friend) => linesOf(friend, 10));
    expect(twice(written)).toEqual([]);
  }
});

test("nobody says the same to two of the staff", () => {
  // The set drops repeats within one chat; what remains twice was said by one person to two of the
  // staff.
  const said = world.contacts.flatMap((one) =>
    [...new Set(linesOf(one, 30))].map((line) => `${one.wxUserId} ${line}`),
  );
  expect(twice(said)).toEqual([]);
});

test("exactly those friends who wrote last have a task to be answered", () => {
  for (const { staffId } of world.devices) {
    const waiting = buyersOf(world, staffId).filter(
      (friend) => messagesOf(world, friend).at(-1)?.sent === false,
    );
    const tasks = openTasks(world, staffId).filter((one) => one.taskType === "unreplied_reminder");
    // Compares the order as well: reminders follow the order of buyersOf.
    expect(tasks.map(({ wxContactId }) => wxContactId)).toEqual(
      waiting.map(({ wxContactId }) => wxContactId),
    );
  }
});
