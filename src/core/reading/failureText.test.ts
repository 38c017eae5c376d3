import { expect, it, vi } from "vitest";
import { logFailure } from "../log/failure";
import { failureText } from "./failureText";

vi.mock("../log/failure");

it.each([
  [new Error("客户已被删除"), "客户已被删除"],
  ["没有权限", "没有权限"],
  [{ code: "E_SIM", message: "没有SIM卡" }, "没有SIM卡"],
  [{ code: 500, msg: "系统繁忙" }, "系统繁忙"],
  [{ code: 500, msg: { zh: "系统繁忙" } }, "保存失败"],
  [new Error(" "), "保存失败"],
  [new Error(`上传失败：${undefined}`), "保存失败"],
  [new Error(String({})), "保存失败"],
  [new Error("r1_business_contract_invalid"), "保存失败"],
  [{ message: "SIM_ABSENT", msg: "没有SIM卡" }, "没有SIM卡"],
  [null, "保存失败"],
])("finds the message for %o", (failure, words) => {
  expect(failureText(failure, "保存失败")).toBe(words);
});

it("logs a script error instead of showing it", () => {
  const fault = new TypeError("Cannot read properties of null (reading 'name')");
  expect(failureText(fault, "保存失败")).toBe("保存失败");
  expect(logFailure).toHaveBeenCalledWith("failure", fault);
});
