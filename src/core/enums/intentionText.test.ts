import { expect, it } from "vitest";
import { getIntentionTxt } from "./intentionText";

it("names an intention grade", () => {
  expect([0, 5, "3", -1].map(getIntentionTxt)).toEqual(["-", " -", "A+", "B"]);
});
