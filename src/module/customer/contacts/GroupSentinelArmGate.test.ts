/*
 * Plays histories of viewability reports and requests through the gate, written as strings with
 * one character a step, and compares the trace of where it fired.
 */
import { expect, it } from "vitest";
import { GroupSentinelArmGate } from "./GroupSentinelArmGate";

/**
 * In view: "S" the sentinel, "L" the loading row, "-" neither. "(" begins a request, ")" ends it,
 * and "]" ends it with the last page.
 */
function fired(history: string): string {
  const gate = new GroupSentinelArmGate();
  const steps = [...history].map((step) => {
    if (step === "(") gate.beginRequest();
    else if (step === ")" || step === "]") gate.endRequest({ hasMore: step === ")" });
    else if (gate.onViewability({ sentinelVisible: step === "S", loadingVisible: step === "L" })) {
      // A "!" takes the place of the "S" that fired, so the expected string also holds the input:
      // "-!SS-!" is played as "-SSS-S" and has to come back with both marks in place.
      return "!";
    }
    return step;
  });
  return steps.join("");
}

it.each([
  ["fires once for each appearance", "-!SS-!"],
  ["after a page that loaded in view, the row is first seen without firing", "!(L)-S-!"],
  ["fires at once for somebody who left during the request", "!(L-)!"],
  ["leaving counts only after the loading row was seen", "!(-)S-!"],
  ["a row that came back during the request only has to leave", "!(LS)-!"],
  ["a loading row in its place is no leaving", "!(L)S-!LS-!"],
  ["doesn't fire after the last page until the row has come and gone", "!(L-]S-!"],
])("%s", (_name, expected) => expect(fired(expected.replaceAll("!", "S"))).toBe(expected));
