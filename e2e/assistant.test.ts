/*
 * Holds conversations with the AI assistant in a browser and checks its answers, links, cards,
 * tables, pictures, errors and the switch to another assistant. The next answer can be prepared
 * piece by piece with `answerNextWith`, which must happen before the question is sent. Faults on
 * the chat path hold the stream or cut it after a number of pieces, so the tests can look at an
 * answer that is half finished. What the assistant received is read from the conversations in the
 * server's world.
 */
import type { Page } from "@playwright/test";
import { answerNextWith, botOf, DONE, says, thinks } from "../server/world/aiBot";
import { expect, test } from "./fixtures";
import { button } from "./locators";

const CHAT = "/aibot/v3/chat";
const UPLOAD = "/aibot/v1/files/upload";
const SAMPLE = "这是本地服务器的示例回答";
const FAILED = "出错啦，请稍后再试";

const field = (page: Page) => page.getByRole("textbox", { name: "问题" });
const said = (page: Page, text: string) => page.getByRole("log").getByText(text);

/**
 * The tab list shows that the start screen is ready, and the greeting that the chat is.
 */
async function openChat(page: Page, params?: object) {
  await page.getByRole("tablist").first().waitFor();
  await page.evaluate((given) => window.workPhone.open("AIAssistantMain", given), params);
  await expect(said(page, "你好，我是AI助手")).toBeVisible();
}

async function ask(page: Page, question: string) {
  await field(page).fill(question);
  await button(page, "发送").click();
}

async function addFromAlbum(page: Page) {
  await button(page, "添加图片").click();
  await page.getByText("从相册中选取", { exact: true }).click();
}

test("an answer's link and its card ask the next question, and its table opens in full screen", async ({
  server,
  phone,
  page,
}) => {
  await phone.startApp();
  // Parameters of the wrong kind must not keep the chat from opening; it just lacks the button
  // 商机跟进.
  await openChat(page, { data: "not a record", config: "neither" });
  await expect(button(page, "商机跟进")).toBeHidden();
  await ask(page, "你好");
  await expect(said(page, SAMPLE)).toBeInViewport();
  await page.getByRole("link", { name: "给我看一张商机卡片" }).click();
  await button(page, "查库存").click();
  // This is the third answer: one to the typed question, one to the link and one to the card's
  // button.
  await expect(said(page, SAMPLE).nth(2)).toBeInViewport();
  // The button 查库存 sends a question of its own and not its label. One inner array means that the
  // three questions share a conversation.
  expect([...botOf(server.world).conversations.values()].map((one) => one.questions)).toEqual([
    ["你好", "给我看一张商机卡片", "各尺码还有多少库存"],
  ]);

  await button(page, "全屏查看表格").click();
  const table = page.getByRole("dialog", { name: "表格" });
  await expect(table.getByRole("columnheader")).toHaveCount(7);
  // A ratio of 1 demands that header and close button are entirely in view on the low, wide
  // screen.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect(table.getByRole("columnheader").first()).toBeInViewport({ ratio: 1 });
  await expect(button(table, "关闭表格")).toBeInViewport({ ratio: 1 });
  // The back button closes the table and leaves the chat open, as the next steps show.
  await phone.emit("hardwareBackPress");
  await expect(table).toBeHidden();

  // An open keyboard makes the screen shorter.
  await page.setViewportSize({ width: 390, height: 500 });
  await expect(said(page, SAMPLE).nth(2)).toBeInViewport();
  await button(page, "最近通话").click();
  await expect(field(page)).toBeHidden();
});

test("the answer replaces the reasoning; while it runs only the send button is disabled", async ({
  server,
  phone,
  page,
}) => {
  // The link is split over two pieces, `[` and the rest, so it can be recognised only when they
  // are joined. The stream stops after the reasoning and the bracket, and at that moment the
  // reasoning is still visible.
  answerNextWith(server.world, thinks("先查库存"), says("["), says("官网](weixin://a)"), DONE);
  const first = server.fault(CHAT, { afterPieces: 2, hold: true });
  await phone.startApp();
  await openChat(page);
  await ask(page, "第一问");
  await expect(said(page, "先查库存")).toBeVisible();
  await field(page).fill("第二问");
  await expect(button(page, "发送")).toBeDisabled();
  first.release();
  await page.getByRole("link", { name: "官网" }).click();
  expect(await phone.calls("System", "openUrl")).toMatchObject([{ args: ["weixin://a"] }]);
  await expect(said(page, "正在思考...")).toBeHidden();

  answerNextWith(server.world, says("说到一半"), DONE);
  // This answer is never released. Enter must nevertheless send the next question, whose answer
  // brings the table.
  server.fault(CHAT, { afterPieces: 1, hold: true });
  await button(page, "发送").click();
  await expect(said(page, "说到一半")).toBeVisible();
  await field(page).fill("本周哪些款卖得好");
  await field(page).press("Enter");
  await expect(page.getByRole("cell", { name: "羊毛开衫" })).toBeVisible();

  // A link in the text may open an outside address, but a card's button with such an action may
  // not. The number of calls therefore stays at the one made earlier.
  const buttons = [{ name: "外部网页", action: "weixin://b" }];
  answerNextWith(server.world, says(JSON.stringify({ type: "card", data: 1, buttons })), DONE);
  await ask(page, "给我看一张商机卡片");
  await button(page, "外部网页").click();
  expect(await phone.calls("System", "openUrl")).toHaveLength(1);
});

// The first two cases disturb the server's answer. The third leaves the server alone and changes
// the settings the app starts with.
for (const [what, settings, fault] of [
  ["a refusal", {}, { status: 401 }],
  ["a broken stream", {}, { afterPieces: 20, cut: "after" }],
  ["a build without the service", { aiBot: { url: "", token: "" } }, {}],
] as const) {
  test(`${what} shows an error, and the next question can be sent`, async ({
    server,
    phone,
    page,
  }) => {
    server.fault(CHAT, fault);
    await phone.startApp({ settings });
    await openChat(page);
    await ask(page, "你好");
    await expect(said(page, FAILED)).toBeVisible();
    await ask(page, "再问");
    await expect(said(page, "再问")).toBeVisible();
    const logged = JSON.stringify(await phone.calls("LogRecorder", "log"));
    // The logged text is compared letter by letter, so its spelling here has to follow the app's.
    expect(logged).toContain("parsing error faield");
    expect(logged).not.toContain("sample_0");
  });
}

test("a question about pictures sends only those uploaded, in a new conversation", async ({
  server,
  phone,
  page,
}) => {
  await phone.startApp();
  await openChat(page);
  await ask(page, "你好");
  await expect(said(page, SAMPLE)).toBeVisible();
  // The upload succeeds by its code but brings no file data, and must be shown as failed.
  server.fault(UPLOAD, { envelope: { code: 0, data: {} } });
  await addFromAlbum(page);
  await expect(page.getByText("上传失败")).toBeVisible();
  await addFromAlbum(page);
  // With a third picture the button for adding more disappears. Removing that one leaves the two
  // pictures expected in the question.
  await expect(button(page, "删除图片 3")).toBeVisible();
  await expect(button(page, "添加图片")).toBeHidden();
  await expect(field(page)).toBeFocused();
  await button(page, "删除图片 3").click();
  await button(page, "解释图片 →").click();

  await expect(said(page, "看不懂图片")).toBeVisible();
  // A `Map` gives its values in the order of insertion, so the earlier conversation comes first.
  // It has no questions left, and the pictures went into the new one.
  const [old, next] = botOf(server.world).conversations.values();
  expect(old?.questions).toEqual([]);
  // The question is stored as JSON text, with the pictures before the words. The arrow on the
  // button isn't part of what is sent.
  expect(JSON.parse(next?.questions[0] ?? "")).toEqual([
    { type: "image", file_id: expect.any(String) },
    { type: "image", file_id: expect.any(String) },
    { type: "text", text: "解释图片" },
  ]);
  await button(page, "查看图片 2").click();
  await expect(page.getByRole("dialog", { name: "图片预览" }).getByRole("img")).toBeVisible();
});

test("the other assistant takes over the open chat", async ({ server, phone, page }) => {
  // The first answer stays pending throughout, so the assistant is changed in the middle of it.
  // The unfinished draft has to go, and the new assistant must answer even so.
  server.fault(CHAT, { hold: true });
  await phone.startApp();
  await openChat(page);
  await ask(page, "你好");
  await field(page).fill("没写完");
  await button(page, "AI 助手，切换助手").click();
  await page.getByRole("button", { name: /^跟进助手/ }).click();

  await expect(said(page, "以下为新内容")).toBeVisible();
  await expect(field(page)).toHaveValue("");
  await button(page, "公海寻机").click();
  await ask(page, "本周哪些款卖得好");
  await expect(said(page, SAMPLE)).toBeVisible();
  await button(page, "返回").click();
  await expect(page.getByRole("tablist").first()).toBeVisible();
});
