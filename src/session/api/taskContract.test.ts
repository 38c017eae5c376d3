import { expect, it } from "vitest";
import { AiTaskContractError, parseAiTaskContract, taskPresentationMode } from "./taskContract";

const sent = {
  transitionState: "ACTIVE",
  visibleVersion: "9223372036854775807",
  modeEpoch: "0",
  mode: "GOVERNED",
  schemaVersion: 1,
};

it("returns the relevant fields in a fixed order, so that equal contracts have equal JSON", () => {
  const all = {
    employeeReadProtocol: "UNIFIED_V1",
    taskCategoryProfile: "RENKA_V1",
    unrepliedReminderEnabled: false,
    ...sent,
    other: 1,
  };
  const required =
    '{"schemaVersion":1,"mode":"GOVERNED","modeEpoch":"0",' +
    '"visibleVersion":"9223372036854775807","transitionState":"ACTIVE"';
  expect(JSON.stringify(parseAiTaskContract(all))).toBe(
    `${required},"unrepliedReminderEnabled":false,"taskCategoryProfile":"RENKA_V1",` +
      '"employeeReadProtocol":"UNIFIED_V1"}',
  );
  const idle = { ...sent, unrepliedReminderEnabled: true, taskCategoryProfile: "OTHER" };
  expect(JSON.stringify(parseAiTaskContract(idle))).toBe(`${required}}`);
});

it.each([
  { schemaVersion: "1" },
  { mode: "OTHER" },
  { modeEpoch: "00" },
  { modeEpoch: 1 },
  { visibleVersion: "9223372036854775808" },
  { visibleVersion: "0" },
  { transitionState: undefined },
  { employeeReadProtocol: null },
])("refuses a contract with %j", (change) => {
  expect(() => parseAiTaskContract({ ...sent, ...change })).toThrow(AiTaskContractError);
});

it("accepts version 0 while tasks are unmanaged", () => {
  const unmanaged = { ...sent, transitionState: "UNMANAGED", visibleVersion: "0" };
  expect(parseAiTaskContract(unmanaged).visibleVersion).toBe("0");
});

it.each([
  [{ employeeReadProtocol: "SNAPSHOT_V1" }, "GOVERNED_MVR"],
  [{ employeeReadProtocol: "LEGACY_QNDA" }, "LEGACY_QNDA"],
  [{ transitionState: "PAUSED" }, "UNIFIED_V1"],
  [{ transitionState: "UNMANAGED" }, "GOVERNED_MVR"],
  [{ transitionState: "UNMANAGED", mode: "LEGACY_QNDA" }, "LEGACY_QNDA"],
])("presents %j as %s", (change, mode) => {
  expect(taskPresentationMode(parseAiTaskContract({ ...sent, ...change }))).toBe(mode);
});
