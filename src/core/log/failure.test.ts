/*
 * Checks what reaches the log when an answer is refused, a failure is explained or a toast
 * appears. The expected lines carry places, codes and redacted wording, but no customer's number.
 */
import { beforeEach, expect, it } from "vitest";
import { logLines } from "@/testing/logLines";
import { JxError } from "../http/errors";
import { toast } from "../look/toast";
import { list, parse, record, text } from "../reading/answer";
import { failureText } from "../reading/failureText";
import { requireSuccess } from "../reading/success";

beforeEach(logLines);

/**
 * `mobile` must be a string, so the number in the second row is refused and its place reads
 * "[1].mobile".
 */
const rows = list(record({ mobile: text }));
const parseRows = (data: unknown) => parse(rows, data, () => new Error("暂不可用"));

it.each([
  ["[1].mobile", () => parseRows([{ mobile: "13800001111" }, { mobile: 13800002222 }])],
  ["data", () => parseRows("13800001111")],
  ["code 7", () => requireSuccess({ code: 7, data: { mobile: "13800001111" } })],
  ["data", () => requireSuccess("<html>Wi-Fi</html>")],
])("a refused answer is logged with its place %s, and no value", (place, read) => {
  expect(read).toThrow();
  expect(logLines()).toEqual([`answer refused at "${place}"`]);
});

it("logs what the user is told, except for failed calls, which the log has already", () => {
  failureText(new JxError("网络未连接"));
  failureText(new Error("内容未能保存到手机，请检查存储空间后重试"));
  expect(logLines()).toEqual(["failure: Error 内容未能保存到手机，请检查存储空间后重试"]);
});

// The eleven digits are hidden as a mobile number, the two names only because they stand within 「」
// and [].
it("logs what the employee reads, without names and numbers", () => {
  toast.show("「张三」的手机13800001111未能绑定[李四]");
  expect(logLines()).toEqual(["shown: 「***」的手机***未能绑定[***]"]);
});
