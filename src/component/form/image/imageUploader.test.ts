/*
 * Checks both ways of uploading against the same kinds of server answer, using a fake transfer and
 * a fake reporter. For each answer the tests compare what the user would be told with what is sent
 * to the crash reporter. The two ways differ in which message they prefer and in which failures
 * they report, so each has its own table.
 */
import { describe, expect, it } from "vitest";
import { createImageUploader } from "./ImageUploader";

/**
 * An Error as the answer makes the transfer fail; anything else is returned as the server's reply.
 * Reports are flattened to text with their tag in front.
 */
function uploading(answer: unknown) {
  const reports: string[] = [];
  const uploader = createImageUploader(
    async () => {
      if (answer instanceof Error) throw answer;
      return answer;
    },
    { report: (error, event) => reports.push(`${event?.tags?.type} ${(error as Error).message}`) },
  );
  return { uploader, reports };
}

const offline = new Error("网络未连接");
const REPORT = "upload-error 文件上传失败:原因";

describe("an upload", () => {
  // The outer message wins over the one in data. A reply with code 0 but no id loses its "成功", so
  // the user is told of a failure. Only failures without a server reason are reported.
  it.each([
    ["is stored", { code: 0, data: { id: "d1" } }, "d1", []],
    ["is refused", { code: 1, msg: "文件太大", data: { msg: "x" } }, "文件太大", []],
    ["is refused in its data", { code: 1, msg: "", data: { msg: "格式不支持" } }, "格式不支持", []],
    ["is refused without a word", { code: 1 }, "上传失败", [`${REPORT}code 1`]],
    ["gets no id", { code: 0, msg: "成功" }, "上传失败", [`${REPORT}code 0`]],
    ["never arrives", offline, "上传失败", [`${REPORT}网络未连接`]],
  ])("that %s reports once", async (_, answer, told, reported) => {
    const { uploader, reports } = uploading(answer);
    const outcomes: unknown[] = [];
    await uploader.newUploadFile("/a.jpg", [], (stored, outcome) =>
      outcomes.push(stored ? outcome : outcome.message),
    );
    // Comparing the whole list also proves that the callback ran exactly once.
    expect([outcomes, reports]).toEqual([[told], reported]);
  });

  // Here only the message in data counts, so "文件太大" gives way to "x". A failed transfer keeps its
  // own message and isn't reported.
  it.each([
    ["refused", { code: 1, msg: "文件太大", data: { msg: "x" } }, "x", [`${REPORT}x`]],
    ["refused without a word", { code: 1 }, "上传失败", [REPORT]],
    ["given no id", { code: 0, data: { msg: "成功" } }, "上传失败", [REPORT]],
    ["lost", offline, "网络未连接", []],
  ])("that is %s rejects with a message", async (_, answer, message, reported) => {
    const { uploader, reports } = uploading(answer);
    await expect(uploader.newUploadFilePromise("/a.jpg", [])).rejects.toThrow(message);
    expect(reports).toEqual(reported);
  });
});
