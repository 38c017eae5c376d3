/*
 * Dials through a fake phone whose answers are set beforehand, then looks at what was opened,
 * shown and logged.
 */
import { expect, it } from "vitest";
import { logLines } from "@/testing/logLines";
import { toast } from "../look/toast";
import { workPhone } from "../platform/workPhone.web";
import { callPhoneNumber } from "./callPhoneNumber";

it("opens the phone's dialler with the number as it is, or says that the number can't be dialled", async () => {
  await callPhoneNumber("138-1234 5678");
  expect(workPhone.calls.at(-1)).toMatchObject({ method: "openUrl", args: ["tel:138-1234 5678"] });
  // The error quotes the number, which must be masked in the log.
  workPhone.answer("System", "openUrl", new Error("Could not open URL 'tel:0571-123'"));
  logLines();
  await callPhoneNumber("0571-123");
  expect(toast.current).toBeNull();
  expect(logLines()).toEqual(["dialler: Error: Could not open URL 'tel:***'"]);

  // Takes the other branch: a toast appears and nothing is opened.
  workPhone.answer("System", "canOpenUrl", false);
  await callPhoneNumber("110");
  expect(toast.current?.text).toBe("该号未正常使用，请检查号码是否正确");
  expect(workPhone.calls.filter(({ method }) => method === "openUrl")).toEqual([]);
});
