/*
 * Runs the visit-with-follow-up scenario through the crash harness, with mishaps, in random
 * histories and with two lasting changes on the server.
 */
import { describe, it } from "vitest";
import { withEveryMishap, withRandomHistories } from "@/testing/crash/harness";
import { INTERRUPTIONS, STEPS, visitScenario } from "@/testing/crash/visitScenario";
import { afterAnswer } from "@/testing/purchase";
import { moveOn } from "../../../../server/world/plan";
import { removeTask } from "../../../../server/world/tasks";

const KIND = "visit with follow-up";

describe("one record, at most one follow-up, and no dead end", { timeout: 300_000 }, () => {
  it("whatever goes wrong", () =>
    withEveryMishap(visitScenario(KIND), [STEPS.begin, STEPS.type, STEPS.save]));

  it("in random histories", () => withRandomHistories(visitScenario(KIND), STEPS));

  // The second column is the request after whose answer the server's world changes, the third the
  // change itself.
  it.each([
    ["the task is gone after the visit", "activity/save", removeTask],
    ["the follow-up is refused every time", "detail", moveOn],
  ])("when %s", (_name, path, change) => {
    // The change is built into the scenario, so it comes on top of the interruptions that the
    // harness adds.
    const scenario = visitScenario(KIND, (server, { task }) =>
      afterAnswer(server, path, () => change(server.world, task)),
    );
    return withEveryMishap(scenario, [STEPS.writeDown, STEPS.keep], INTERRUPTIONS);
  });
});
