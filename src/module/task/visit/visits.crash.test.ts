/*
 * Plays visit saves through simulated mishaps, one set for each kind of form, and then through
 * random histories. The scenarios and the harness do the acting and checking; here it is only
 * chosen which are combined.
 */
import { describe, it } from "vitest";
import { withEveryMishap, withRandomHistories } from "@/testing/crash/harness";
import { ALL_MISHAPS } from "@/testing/crash/mishaps";
import { INTERRUPTIONS, STEPS, visitScenario } from "@/testing/crash/visitScenario";
import { removeTask } from "../../../../server/world/tasks";

/** Completions and corrections are saved like visits; only their forms and drafts differ. */
const MAIN_MISHAPS = [...INTERRUPTIONS, "request is lost", "another employee"] as const;

// The timeout is in milliseconds, so each test may take five minutes.
describe.each([
  ["visit", ALL_MISHAPS],
  ["completion", MAIN_MISHAPS],
  ["correction", MAIN_MISHAPS],
] as const)("a %s ends with one record and no draft", { timeout: 300_000 }, (kind, mishaps) => {
  it("whatever goes wrong", () =>
    withEveryMishap(visitScenario(kind), [STEPS.begin, STEPS.type, STEPS.save], mishaps));

  it("in random histories", () => withRandomHistories(visitScenario(kind), STEPS));
});

it("a visit of a removed stage ends with one record and no draft", { timeout: 300_000 }, () => {
  // The extra callback removes the visit's task from the simulated server, so the save meets a
  // stage that is gone.
  const scenario = visitScenario("visit", ({ world }, { task }) => removeTask(world, task));
  return withEveryMishap(scenario, [STEPS.begin, STEPS.type, STEPS.save], INTERRUPTIONS);
});
