/*
 * Runs requests with one flaw each, and one without, against a fresh backend and compares only the
 * HTTP status. A wrong token must win over other flaws: the upload case sends JSON instead of a
 * form, yet gets 401.
 */
import { expect, it } from "vitest";
import { createBackend } from "../backend";
import { BOT_TOKEN } from "../world/aiBot";

const chat = (content: string, content_type = "text") => ({
  bot_id: "1",
  user_id: "7_林",
  stream: true,
  additional_messages: [{ role: "user", content, content_type }],
});
const aboutFile = (file_id: string) =>
  chat(JSON.stringify([{ type: "image", file_id }]), "object_string");

// The id "9" is well-formed but was never uploaded, hence 404; a blank id already fails as
// malformed, hence 400.
it.each([
  ["/v3/chat", chat("问"), BOT_TOKEN, 200],
  ["/v3/chat", chat("问"), "other", 401],
  ["/v1/files/upload", {}, "other", 401],
  ["/v3/chat?conversation_id=9", chat("问"), BOT_TOKEN, 404],
  ["/v1/conversations/9/clear", {}, BOT_TOKEN, 404],
  ["/v3/chat", aboutFile("9"), BOT_TOKEN, 404],
  ["/v3/chat", aboutFile(""), BOT_TOKEN, 400],
])("the bot checks the token, chat and file: %s, case %#", async (path, body, token, status) => {
  const reply = await createBackend().answer({
    method: "POST",
    url: `/aibot${path}`,
    headers: { authorization: `Bearer ${token}`, "content-type": "application/json" },
    bytes: Buffer.from(JSON.stringify(body)),
  });
  expect(reply?.status).toBe(status);
});
