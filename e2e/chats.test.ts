/*
 * Drives the chat record sheet in a browser against a test server: opening it, loading pages at
 * both ends, jumping to an anchor message, retrying after a failure and changing between accounts.
 * A test first puts messages into the server's world, then opens the sheet and compares what is on
 * screen with what the server was asked. Messages of the long chats carry their number in the
 * text, so a row can be found by its place in the chat. Faults on the list path hold or refuse an
 * answer, which lets a test decide when a page arrives. The tests rely on beforeEach having
 * started the app.
 */
import type { Locator, Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { groupsOf } from "../server/world/contacts";
import { MESSAGE, messagesOf, say } from "../server/world/messages";
import { staffOf } from "../server/world/people";
import { pick } from "../server/world/pick";
import { addLongChat } from "../server/world/sampleChat";
import { deviceOf, PHONES } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button } from "./locators";

const LIST = "/api/workphone/chat-record/list";

const staffId = ({ world }: WorkPhoneServer) => deviceOf(world, PHONES.first).staffId;
/**
 * Bodies of the list requests so far. The path must be equal, not just similar, so the length of
 * the result is the number of pages asked for, failed ones included.
 */
const asked = ({ requests }: WorkPhoneServer) =>
  requests.filter(({ path }) => path === LIST).map(({ body }) => body);
/**
 * The characters around the number close it in on both sides, so 第1条 doesn't match the rows of
 * 第11条 or 第100条.
 */
const numbered = (page: Page, n: number) =>
  page.getByRole("article").filter({ hasText: new RegExp(`第${n}条`) });
const leftOf = async (words: Locator) => (await words.boundingBox())?.x;
/**
 * A row without a box gives NaN, which neither a greater-than nor a close-to check accepts.
 */
const topOf = async (row: Locator) => (await row.boundingBox())?.y ?? Number.NaN;

/**
 * Messages count from 1 and the array from 0, so at(200) anchors at messages[199]. latest names
 * the same contact without an anchor, which opens the chat at its newest end.
 */
function longChat(server: WorkPhoneServer, length: number) {
  const { contact, messages } = addLongChat(server.world, staffId(server), length);
  const { wxContactId } = contact;
  const at = (n: number) => ({ wxContactId, anchorMessageId: pick(messages, n - 1).msgId });
  return { contact, messages, latest: { wxContactId }, at };
}

/** Scrolls the messages by mouse wheel until the target is in view. */
async function wheelTo(page: Page, target: Locator, step: number) {
  await page.mouse.move(195, 500);
  // One round scrolls a step and gives the target 150 ms to be wholly in view. The zero interval
  // starts the next round at once, where the default intervals would add a growing pause. A
  // negative step goes up, towards older messages.
  await expect(async () => {
    await page.mouse.wheel(0, step);
    await expect(target).toBeInViewport({ timeout: 150, ratio: 1 });
  }).toPass({ intervals: [0] });
}

/** Pulls up at the newest end until the target is in view: the sheet may still be sliding in. */
async function pullUpFor({ mouse }: Page, target: Locator) {
  // The whole drag is repeated, as one made too early may not count. It moves 220 px up in 10
  // steps, so the page sees a movement and not a single jump. After letting go, it waits up to 2
  // seconds for the reload before it pulls again.
  await expect(async () => {
    await mouse.move(195, 700);
    await mouse.down();
    await mouse.move(195, 480, { steps: 10 });
    await mouse.up();
    await expect(target).toBeInViewport({ ratio: 0.6, timeout: 2000 });
  }).toPass();
}

test.beforeEach(async ({ page, phone }) => {
  await phone.startApp();
  await expect(button(page, "待办")).toBeVisible();
});

test("a chat's pictures, voice messages, files and links open", async ({ page, phone, server }) => {
  const friend = pick(server.world.contacts, 0);
  const talk = messagesOf(server.world, friend);
  // Answers the link's address inside the browser, so the test needs no network. The route is set
  // on the context and not on the page, so that it also covers a new tab.
  await page.context().route("https://example.com/**", (route) => route.fulfill({ body: "" }));
  await phone.openRoute("ChatRecordModal", friend);
  await expect(page.getByRole("heading", { name: "聊天记录" })).toBeVisible();
  const newest = page.getByText("收到，单号晚点发您");
  await expect(newest).toBeInViewport();
  // The viewport is 390 wide, so a left edge beyond 195 lies in the right half.
  expect(await leftOf(newest), "own words on the right").toBeGreaterThan(195);
  expect(await leftOf(page.getByText("好，我这就转")), "theirs on the left").toBeLessThan(30);
  await button(page, "复制微信号").click();
  await expect(page.getByText("微信号已复制")).toBeVisible();

  await wheelTo(page, page.getByRole("link", { name: "打开链接" }), -200);
  await page.getByRole("link", { name: "打开链接" }).click();
  await expect
    .poll(() => phone.calls("System", "openUrl"))
    .toMatchObject([{ args: ["https://example.com/new"] }]);
  // The link may have put another tab in front, and the steps below need the app's page.
  await page.bringToFront();

  const prices = button(page, "打开文件：新款报价单.pdf");
  const docId = talk.find(({ text }) => text === "新款报价单.pdf")?.docId;
  await wheelTo(page, prices, -200);
  // Without the lasting option the fault covers one request: the first press fails with 404, the
  // second gets the file and hands it to the phone.
  server.fault(`/doc/doc/stream/${docId}`, { status: 404 });
  await prices.click();
  await expect(page.getByText("打开失败")).toBeVisible();
  await button(page, "确定").click();
  await prices.click();
  await expect
    .poll(() => phone.calls("FileShareModule", "openFile"))
    .toMatchObject([{ args: [`/cache/chat_${docId}.pdf`, "application/pdf", "打开文件"] }]);

  await wheelTo(page, button(page, "转文字"), -200);
  await button(page, "转文字").click();
  await expect(page.getByText("这条裙子还有没有货，我想拿三十件")).toBeVisible();
  // Looks at the world instead of the screen: by now two messages of this chat have a transcript.
  expect(talk.filter(({ transcript }) => transcript)).toHaveLength(2);
  const voice = page.getByRole("article").filter({ hasText: "这条裙子" });
  await voice.getByRole("button", { name: "播放语音" }).click();
  await expect(voice).toContainText("4″");

  // Hovering scrolls the quoted picture into view before the position is taken. Otherwise the
  // click would do that scrolling, and the closing check would blame the picture viewer for the
  // movement.
  await button(page, "查看被引用的商品图片").hover();
  const place = await topOf(voice);
  await button(page, "查看被引用的商品图片").click();
  await page.getByRole("dialog", { name: "查看图片" }).getByText("关闭").click();
  expect(await topOf(voice)).toBe(place);
  await button(page, "关闭聊天记录").click();
  await expect(page.getByRole("dialog")).toHaveCount(0);
});

test("a group's chat shows its name, and a failed load can be retried", async ({
  page,
  phone,
  server,
}) => {
  const group = pick(groupsOf(server.world, staffId(server)), 0);
  // The first load is refused, so the name in the heading must come from somewhere other than a
  // successful answer, and 重试 then loads normally.
  server.fault(LIST, { envelope: { code: -1, msg: "服务繁忙" } });
  await phone.openRoute("WxFriendDetailScreen", { wxContactId: group.wxContactId });
  await button(page, "查看聊天记录").click();
  await expect(page.getByRole("heading", { name: group.nickname })).toBeVisible();
  await expect(button(page, "复制微信号")).toHaveCount(0);
  await button(page, "重试").click();
  await expect(page.getByText("尺码齐不齐")).toBeInViewport();
  await expect(page.getByText("已加载全部", { exact: true })).toBeVisible();
  // Turned sideways, the viewport is just 390 high. The close button must still keep 24 px from
  // the top edge.
  await page.setViewportSize({ width: 844, height: 390 });
  await expect.poll(() => topOf(button(page, "关闭聊天记录"))).toBeGreaterThanOrEqual(24);
  await page.setViewportSize({ width: 390, height: 844 });
  await page.mouse.click(195, 40);
  await expect(page.getByRole("dialog")).toHaveCount(0);

  // Usage reports count the opening once, with the outcome of its first load.
  const reported = () =>
    [...server.world.usage.values()]
      .filter(({ featureCode }) => featureCode === "employee.chat_record")
      .map(({ eventStage, result }) => `${eventStage} ${result}`);
  // The opening and the failed load make one entry each, and the retry that worked adds none. The
  // long timeout leaves room for reports that are sent late.
  await expect.poll(reported, { timeout: 15_000 }).toEqual(["USE NONE", "RESULT FAILURE"]);
});

test("an anchor far back takes one request and is marked in the middle", async ({
  page,
  phone,
  server,
}) => {
  const chat = longChat(server, 5000);
  await phone.openRoute("ChatRecordModal", { ...chat.at(1000), anchorLabel: "回访原文" });
  await expect(page.getByText("已定位到回访原文")).toBeVisible();
  await expect(numbered(page, 1000)).toContainText("回访原文");
  // Distance from the middle of the row to y 511, where the test expects the marked row. A row at
  // y 480 that is 60 high has its middle at 510, which gives 1. Without a box the result is null,
  // which the comparison below doesn't accept.
  const offMiddle = async () => {
    const box = await numbered(page, 1000).boundingBox();
    return box && Math.abs(box.y + box.height / 2 - 511);
  };
  await expect.poll(offMiddle).toBeLessThan(10);
  // A single request means the page around message 1000 was asked for directly, without loading
  // the 4000 newer messages on the way.
  expect(asked(server)).toHaveLength(1);

  // Opened again without an anchor, it must not keep the old one.
  await phone.openRoute("ChatRecordModal", chat.latest);
  await expect(numbered(page, 5000)).toBeInViewport();
});

test("anchors at the ends and in a tiny chat are found, an unknown one shows nothing", async ({
  page,
  phone,
  server,
}) => {
  const [long, tiny] = [longChat(server, 200), longChat(server, 3)];
  // Takes the first, second and last message of a chat longer than a page, and both ends of one
  // shorter than a page. Near an end there are too few rows to put the anchor in the middle, so
  // the check below asks for a fully visible row and no more.
  for (const [chat, n] of [
    [long, 1],
    [long, 2],
    [long, 200],
    [tiny, 1],
    [tiny, 3],
  ] as const) {
    await phone.openRoute("ChatRecordModal", chat.at(n));
    await expect(page.getByText("已定位到拿货原文")).toBeVisible();
    await expect(numbered(page, n)).toBeInViewport({ ratio: 1 });
    await button(page, "关闭聊天记录").click();
  }
  // No message of the chat is expected to have this id. The sheet has to say so and draw no rows,
  // instead of falling back to the newest page.
  await phone.openRoute("ChatRecordModal", { ...long.latest, anchorMessageId: "77" });
  await expect(page.getByText("未找到指定拿货原文")).toBeVisible();
  await expect(page.getByText("该条拿货原文暂不可定位")).toBeVisible();
  await expect(page.getByRole("article")).toHaveCount(0);
});

test("a page loaded at either end doesn't move the reader", async ({ page, phone, server }) => {
  test.slow();
  const chat = longChat(server, 400);
  // Index 185 is message 186. As a voice message with a transcript it can be unfolded, which
  // changes the height of a row right at the edge where the next page comes in.
  Object.assign(pick(chat.messages, 185), { type: MESSAGE.voice, transcript: "第186条" });
  await phone.openRoute("ChatRecordModal", chat.at(200));
  await expect(page.getByText("已定位到拿货原文")).toBeVisible();

  // The oldest loaded row before each round. The anchor at 200 loads 185 to 214, and the first
  // round adds 30 older ones, which makes 155 the oldest in the second.
  for (const first of [185, 155]) {
    // Holding the answer gives time to scroll to the edge, unfold a row and note positions before
    // the page comes in.
    const held = server.fault(LIST, { hold: true });
    await wheelTo(page, page.getByText("加载中…"), -600);
    if (first === 185) {
      // From the top of row 185 to the top of row 187, so it grows when row 186 between them
      // unfolds.
      const span = async () =>
        (await topOf(numbered(page, 187))) - (await topOf(numbered(page, 185)));
      const folded = await span();
      await button(page, "查看转写").click();
      await expect.poll(span).toBeGreaterThan(folded + 20);
    }
    // A handle stays with one DOM node, where a locator would look the row up again. That is how
    // the check after the load can tell that the row was kept and not replaced by a new one.
    const row = await numbered(page, first + 1).elementHandle();
    const place = await topOf(numbered(page, first + 1));
    held.release();
    await expect(numbered(page, first - 1)).toBeAttached();
    // A precision of 0 allows less than half a pixel of movement.
    expect(await topOf(numbered(page, first + 1))).toBeCloseTo(place, 0);
    expect(await row?.evaluate((one) => one.isConnected && one.textContent)).toContain(
      `第${first + 1}条`,
    );
    // After the second round 125 to 214 are loaded, 90 messages. Fewer than 70 in the DOM means
    // that some of the loaded rows aren't drawn.
    expect(await page.getByRole("article").count()).toBeLessThan(70);
  }

  // A slow page arrives when the reader is already at the other end.
  const slow = server.fault(LIST, { hold: true });
  await wheelTo(page, page.getByText("加载中…"), -600);
  const newer = button(page, "加载更新消息");
  await wheelTo(page, newer, 1500);
  const farPlace = await topOf(numbered(page, 212));
  slow.release();
  await expect(page.getByText("加载中…")).toHaveCount(0);
  // A precision of -1 allows less than 5 px here, more than in the rounds above.
  expect(await topOf(numbered(page, 212))).toBeCloseTo(farPlace, -1);

  server.fault(LIST, { envelope: { code: -1, msg: "服务繁忙" } });
  await newer.click();
  // The locator looks the button up again for this check, so the button must keep the name it was
  // found by while its text changes.
  await expect(newer).toHaveText("加载失败，点击重试");
  // Measured with the failure text already showing, so that the comparison covers just the arrival
  // of message 215 and those after it.
  const place = await topOf(numbered(page, 214));
  await newer.click();
  await expect(numbered(page, 215)).toBeAttached();
  expect(await topOf(numbered(page, 214))).toBeCloseTo(place, 0);
});

test("a press retries an older page that failed to load", async ({ page, phone, server }) => {
  await phone.openRoute("ChatRecordModal", longChat(server, 40).latest);
  await expect(numbered(page, 40)).toBeInViewport();
  // Set after the first page, 11 to 40, has loaded, so the refusal hits the request for the older
  // ten.
  server.fault(LIST, { envelope: { code: -1, msg: "服务繁忙" } });
  await wheelTo(page, button(page, "点击重新加载"), -600);
  await expect(numbered(page, 11)).toBeInViewport();
  await button(page, "点击重新加载").click();
  await wheelTo(page, page.getByText("已加载全部", { exact: true }), -600);
  await expect(numbered(page, 1)).toBeInViewport();
  // The newest page, the refused older page and its retry.
  expect(asked(server)).toHaveLength(3);
});

test("a pull at the newest end reloads, and a failed reload can be retried", async ({
  page,
  phone,
  server,
}) => {
  const [long, tiny] = [longChat(server, 100), longChat(server, 3)];
  await phone.openRoute("ChatRecordModal", long.latest);
  await expect(numbered(page, 100)).toBeInViewport({ ratio: 1 });
  // Adds the message to the world while the sheet is open. The test then pulls until the row shows
  // up.
  say(server.world, long.contact, { sent: false, text: "第101条" });
  await pullUpFor(page, numbered(page, 101));
  await button(page, "关闭聊天记录").click();

  await phone.openRoute("ChatRecordModal", tiny.latest);
  await expect(numbered(page, 3)).toBeInViewport({ ratio: 1 });
  say(server.world, tiny.contact, { sent: false, text: "第4条" });
  // Lasting, because pullUpFor may pull more than once. A fault for one request would be used up
  // by the first pull, and the next would load normally and leave no retry button to find.
  const busy = server.fault(LIST, { lasting: true, envelope: { code: -1, msg: "服务繁忙" } });
  await pullUpFor(page, button(page, "点击重新加载"));
  busy.end();
  await button(page, "点击重新加载").click();
  await expect(numbered(page, 4)).toBeInViewport();
});

test("a company page shows the chat of each account that holds the contact", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  const holders = world.contacts.filter((one) => one.wxUserId === pick(world.contacts, 0).wxUserId);
  // Gives the chat of each account a message with that employee's own name, so the words on screen
  // tell whose chat is showing.
  const tabs = holders.map((contact) => {
    const { name } = staffOf(world, contact.staffId);
    say(world, contact, { sent: true, text: `我是${name}` });
    return { tab: page.getByRole("tab", { name }), words: page.getByText(`我是${name}`) };
  });
  const [own, slow, other] = [pick(tabs, 0), pick(tabs, 1), pick(tabs, 2)];
  await phone.openRoute("WebScreen", { url: `${server.url}/crm-mini/phone/#/` });
  const open = page.frameLocator("iframe").getByRole("button", { name: "聊天记录" });
  await open.click();
  await expect(page.getByRole("heading", { name: "小鹿女装的聊天记录" })).toBeVisible();
  await expect(own.words).toBeInViewport();
  // Comparing the whole list shows that one chat was asked for, and that the other tabs weren't
  // loaded ahead.
  expect(asked(server)).toEqual([{ wxContactId: 7_300_001, pageSize: 50 }]);

  const held = server.fault(LIST, { hold: true });
  await slow.tab.click();
  // The held request must have reached the server before the tab changes, or the hold could catch
  // the request of the other tab.
  await expect.poll(() => held.hits).toBe(1);
  await other.tab.click();
  await expect(other.words).toBeInViewport();
  // The wait starts before the release, as the answer might otherwise be over before anything
  // listens for it.
  const late = page.waitForResponse(`**${LIST}*`);
  held.release();
  await (await late).finished();
  await expect(other.tab).toHaveAttribute("aria-selected", "true");
  // The late answer belongs to a tab the user has left, and must not replace the chat now showing.
  await expect(slow.words).toHaveCount(0);

  await phone.emit("hardwareBackPress");
  await expect(page.getByRole("dialog")).toHaveCount(0);
  // Within a second of the first press the app takes this one for a double tap.
  await expect(async () => {
    // Short timeouts keep a press that was ignored from using up the time for the next round.
    await open.click({ timeout: 1000 });
    await expect(page.getByRole("dialog")).toBeVisible({ timeout: 1000 });
  }).toPass();
  await wheelTo(page, button(page, "查看被引用的商品图片"), -300);
  await button(page, "查看被引用的商品图片").click();
  await page.getByRole("dialog", { name: "图片预览" }).getByText("关闭").click();
  await wheelTo(page, page.getByText("已加载全部聊天记录"), -2000);
});
