/*
 * Checks the input store together with a real chat service whose upload is faked, so partial
 * failures pass through the same code as in the app. The cases cover the limit of three pictures,
 * changes made while an upload is running, and what is taken as a question.
 */
import { expect, it } from "vitest";
import { toast } from "@/core/look/toast";
import { BotChatService } from "../../../bot/CozeSSESvc";
import { InputStore } from "./InputStore";

function openInput() {
  const bot = new BotChatService({
    // Ids are derived from paths, "a" giving "#a", so expectations show which pictures arrived and
    // in what order.
    uploadFile: async ({ file }) =>
      file === "bad" ? Promise.reject(new Error("500")) : `#${file}`,
  });
  const input = new InputStore((pictures) => bot.uploadFileToCoze(pictures));
  const attach = (...paths: string[]) => input.attach(paths.map((path) => ({ path })));
  return { input, attach, ids: () => input.images.map(({ id }) => id) };
}

it("leaves out a picture that didn't arrive, says so, and takes three at most", async () => {
  const { attach, ids } = openInput();
  // The allowance of 3 cuts "d" before the upload, and "bad" fails, so two remain.
  await attach("a", "bad", "c", "d");
  expect([ids(), toast.current?.text]).toEqual([["#a", "#c"], "上传失败"]);
  // Both uploads start with one place free; the limit is applied again on arrival, which drops
  // "f".
  await Promise.all([attach("e"), attach("f")]);
  expect(ids()).toEqual(["#a", "#c", "#e"]);
});

it.each<[string, (input: InputStore) => unknown, string[]]>([
  ["sent", (input) => input.take(), ["#b"]],
  ["removed", (input) => input.remove("a"), ["#b"]],
  ["reset", (input) => input.reset(), []],
])("what was %s during an upload doesn't come back", async (_, act, left) => {
  const { input, attach, ids } = openInput();
  await attach("a");
  // Not awaited, so that the action runs while "b" is still uploading.
  const upload = attach("b");
  act(input);
  await upload;
  expect(ids()).toEqual(left);
});

it("sends a prompt only when nothing is typed, and nothing for blanks", async () => {
  const { input, attach } = openInput();
  await attach("a");
  expect(input.take("生成商机")).toEqual({ text: "生成商机", images: [{ id: "#a", uri: "a" }] });
  input.setText("多少钱");
  // The first take has emptied the pictures too, hence the empty list.
  expect(input.take("生成商机")).toEqual({ text: "多少钱", images: [] });
  input.setText("  ");
  expect(input.take()).toBeUndefined();
});
