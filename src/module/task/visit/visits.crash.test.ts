import { describe, it } from "vitest";
import { nextDay, type Step, withEveryMishap, withRandomHistories } from "@/testing/crash/harness";
import { ALL_MISHAPS } from "@/testing/crash/mishaps";
import {
  begin,
  keep,
  leave,
  openFromHistory,
  query,
  save,
  type,
  type Visitor,
  visitScenario,
} from "@/testing/crash/visitScenario";
import type { Purchase } from "@/testing/purchase";
import type { Backend } from "../../../../server/backend";
import { moveOn } from "../../../../server/world/plan";
import { removeTask } from "../../../../server/world/tasks";
import { stagesOf } from "../../../../server/world/visitCards";
import { changeStage } from "../../../../server/world/visits";

const stageChanges: Step<Visitor, Purchase> = (_visitor, { server, notes: { task } }) => {
  for (const stage of stagesOf(task)) changeStage(server.world, task, stage);
};

/** The server does something as soon as it has answered a call. */
const after =
  (path: string, change: (server: Backend, purchase: Purchase) => void) =>
  (server: Backend, purchase: Purchase) => {
    const { answer } = server;
    server.answer = async (request) => {
      const reply = await answer(request);
      if (request.url.includes(path)) change(server, purchase);
      return reply;
    };
  };

const taskVanishes = after("activity/save", ({ world }, { task }) => removeTask(world, task));
const followupIsRefused = after("plan/detail", ({ world }, { task }) => moveOn(world, task));

const DEATHS = ["dies before", "dies after", "answer is lost", "write fails"] as const;

const writeDown = async (visitor: Visitor) => {
  await visitor.begin();
  visitor.type();
  await visitor.save();
};

describe("one record, at most one follow-up, and no dead end", { timeout: 600_000 }, () => {
  it.each([
    ["visit", ALL_MISHAPS],
    ["visit with follow-up", ALL_MISHAPS],
    ["completion", [...DEATHS, "request is lost", "another employee"]],
    ["correction", [...DEATHS, "request is lost", "another employee"]],
  ] as const)("%s, whatever goes wrong", (kind, mishaps) =>
    withEveryMishap(visitScenario(kind), [begin, type, save], mishaps),
  );

  it.each([
    ["whose task is gone after the visit", taskVanishes],
    ["that is refused every time", followupIsRefused],
  ])("a follow-up %s can be given up", (_name, trouble) =>
    withEveryMishap(visitScenario("visit with follow-up", trouble), [writeDown, keep], DEATHS),
  );

  it.each(["visit", "visit with follow-up", "completion", "correction"] as const)(
    "%s in random histories",
    (kind) =>
      withRandomHistories(visitScenario(kind), {
        writeDown,
        begin,
        openFromHistory,
        type,
        save,
        query,
        keep,
        leave,
        stageChanges,
        nextDay,
      }),
  );
});
