/*
 * Runs the asset screens of the phone app in a browser: checking accounts, adding one, handing
 * some over, and approving, rejecting or withdrawing a hand-over. Screens are opened by route
 * through `window.workPhone`, so the app must have started first. The server's world supplies both
 * the starting data and the state expected afterwards, and its recorded requests show what the app
 * sent. Several tests hold an answer back, change the screen meanwhile and then release it, to see
 * that it reaches only what it belongs to.
 */
import type { Locator, Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { assetsHeldBy, countsIn, KIND } from "../server/world/assets/assets";
import { checkOf, checkRows } from "../server/world/assets/check";
import { handOversOf, startHandOver } from "../server/world/assets/handOvers";
import { deviceOf, PHONES, renewSession } from "../server/world/sessions";
import { expect, test } from "./fixtures";
import { button } from "./locators";
import { first } from "./samples";

/**
 * The staff member is looked up through the phone's serial number, so after a new login on that
 * phone the same call may give someone else.
 */
const holder = ({ world }: WorkPhoneServer, phoneSn: string = PHONES.first) =>
  deviceOf(world, phoneSn).staffId;
/**
 * Callers leave out the common start of the path: `asset-addAsset` finds
 * `tq-brivo-asset-addAsset`. The parameters keep the order of the requests.
 */
const sent = ({ requests }: WorkPhoneServer, method: string) =>
  requests
    .filter(({ path }) => path === `tq-brivo-${method}`)
    .map(({ body }) => (body as { jsonParam: Record<string, unknown> }).jsonParam);

/**
 * The same labels occur in several rows and dialogs, so the helpers take either the whole page or
 * the part to search in.
 */
type Place = Page | Locator;
const field = (place: Place, name: string) => place.getByRole("textbox", { name });
/**
 * Without `exact`, 微信号 would also find the group 目前使用的微信号.
 */
const group = (page: Page, name: string) => page.getByRole("group", { name, exact: true });
/**
 * The search is limited to the alert because the screens and dialogs below have a 确定 button of
 * their own.
 */
const confirm = (page: Page) => button(page.getByRole("alertdialog"), "确定").click();

/**
 * The button 数据 belongs to the start screen and shows that the app is ready. Route and parameters
 * travel as one tuple because `evaluate` passes a single argument to the page.
 */
async function open(page: Page, route: string, params?: object): Promise<void> {
  await expect(button(page, "数据")).toBeVisible();
  await page.evaluate(([name, given]) => window.workPhone.open(name, given), [
    route,
    params,
  ] as const);
}

/**
 * The name ends in 数截图 for friends as well as fans, so one helper serves both kinds of account.
 * The choice of source is looked for on the whole page, not inside `place`.
 */
async function addScreenshot(page: Page, place: Place): Promise<void> {
  await button(place, /数截图$/)
    .first()
    .click();
  await button(page, "从相册中选取").click();
}

test("a check is filled in, submitted once and then only read", async ({ page, phone, server }) => {
  const { world } = server;
  const me = holder(server);
  // Until the rows have arrived, neither adding nor submitting may be possible.
  const rows = server.fault("tq-brivo-digitalAsset-check-detail", { hold: true });
  await phone.startApp();
  await open(page, "DigitalAssetsScreen", { rowData: checkOf(world, me) });
  await expect(button(page, "添加微信号")).toBeDisabled();
  await expect(button(page, "确定")).toBeDisabled();
  rows.release();

  const verified = group(page, "账号 13800001001");
  await expect(verified.getByText("是否开通视频号：")).toBeVisible();
  await expect(verified.getByText("是否实名：")).toBeHidden();
  await button(page, "设为默认").first().click();

  // Deleting an account needs a reason and can be taken back until the check is submitted. The row
  // isn't removed: it is expected below with `deleteFlag` 1 and its reason.
  await button(group(page, "账号 13900001001"), "删除账号").click();
  await field(page, "删除原因（必填）").fill("已停用");
  await button(page, "确认").click();
  await expect(button(page, "取消删除")).toBeVisible();

  await button(page, "添加微信号").click();
  // A new row has no number yet, so it is found under the heading's name. Typing without a click
  // relies on the focus being set. The number belongs to the account just marked as deleted and
  // still counts as a duplicate, which is reported when Tab leaves the field.
  await expect(field(group(page, "目前使用的微信号"), "注册手机号")).toBeFocused();
  await page.keyboard.type("13900001001");
  await page.keyboard.press("Tab");
  await expect(page.getByText("微信账号不可重复")).toBeVisible();
  // The spaces are dropped: the next group is found under 13700002222.
  await field(group(page, "目前使用的微信号"), "注册手机号").fill("137 0000 2222");

  const added = group(page, "账号 13700002222");
  for (const row of [verified, added, group(page, "目前使用的来源账号")]) {
    await addScreenshot(page, row);
    await expect(button(row, "删除截图")).toBeVisible();
    // The next step has to wait for the recognition, which fills in the number of friends. If it
    // finished later, it could overwrite what the test types.
    await expect(page.getByText("识别中")).toBeHidden();
  }
  await expect(field(added, "好友数")).toHaveValue(/^\d+$/);
  // Input such as 12a is accepted in the field and refused on submission. With 12 the same button
  // goes on to the confirmation.
  await field(added, "好友数").fill("12a");
  await button(page, "确定").click();
  await expect(page.getByText("必须为正整数")).toBeVisible();
  await field(added, "好友数").fill("12");

  // With unsaved entries the phone's back button asks first, and 继续编辑 has to keep them.
  await phone.emit("hardwareBackPress");
  await button(page, "继续编辑").click();
  // While the submission is pending the button stays disabled, so the check can't be sent twice.
  const submission = server.fault("tq-brivo-digitalAsset-check-submit", { hold: true });
  await button(page, "确定").click();
  await confirm(page);
  await expect(button(page, "确定")).toBeDisabled();
  submission.release();
  await expect(page.getByText("资产盘点")).toBeHidden();
  // The first 设为默认 button made the second of the three phone cards the default, hence 0, 1, 0. The
  // other rows show the unchanged, the deleted and the added account, then the source account.
  expect(checkRows(world, me)).toMatchObject([
    { defaultMobile: 0 },
    { defaultMobile: 1 },
    { defaultMobile: 0 },
    { accountNumber: "13800001001" },
    { deleteFlag: 1, deleteReason: "已停用" },
    { accountNumber: "13700002222", friendsNum: "12" },
    { accountType: KIND.source },
  ]);

  // The check is read from the world again, now as submitted, and must open without editable
  // fields. The wheel then shows that the form still scrolls to its end.
  await open(page, "DigitalAssetsScreen", { rowData: checkOf(world, me) });
  await expect(field(added, "好友数")).not.toBeEditable();
  await expect(added.getByRole("img", { name: "截图" }).first()).toBeVisible();
  await expect(button(page, "确定")).toBeHidden();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 2000);
  await expect(button(page, "添加来源账号")).toBeInViewport();
});

test("a screenshot stays with its account when a row above is deleted", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await open(page, "DigitalAssetsScreen", { rowData: checkOf(server.world, holder(server)) });
  // The newest account has the last field, so each name goes into the row just added.
  for (const name of ["甲", "乙", "丙"]) {
    await button(page, "添加来源账号").click();
    await field(page, "账号").last().fill(name);
  }
  const upload = server.fault("/doc/v3/upload.do", { hold: true });
  await addScreenshot(page, group(page, "账号 乙"));
  // The upload must be under way before the row above is deleted. With 甲 gone, 乙 moves up one
  // place, and a result kept by position would land on 丙.
  await expect.poll(() => upload.hits).toBe(1);
  await button(group(page, "账号 甲"), "删除账号").click();
  upload.release();
  await expect(field(group(page, "账号 乙"), "粉丝数")).toHaveValue(/^\d+$/);
  // 丙 still offers to add a screenshot, so it has received none.
  await expect(button(group(page, "账号 丙"), "粉丝数截图")).toBeVisible();
});

test("an account is added, and nothing of a closed dialog reaches the next", async ({
  page,
  phone,
  server,
}) => {
  const { world } = server;
  server.fault("tq-brivo-asset-myAsset", { envelope: { code: -1, msg: "系统繁忙" } });
  await phone.startApp();
  await open(page, "AssetsManageScreen");
  await expect(page.getByText("系统繁忙")).toBeVisible();
  await button(page, "重试").click();

  await button(page, "设为默认").first().click();
  // Three requests are the refused one, the retry and the reload after the change of default.
  await expect.poll(() => sent(server, "asset-myAsset")).toHaveLength(3);
  const cards = assetsHeldBy(world, holder(server), KIND.phone);
  expect(cards.map((card) => card.defaultMobile)).toEqual([0, 1, 0]);

  const dialog = page.getByRole("dialog", { name: "新增来源账号" });
  // The recognition belongs to the dialog that is cancelled next. It is released only when a new
  // dialog is open, whose number of fans must stay empty.
  const reading = server.fault("tq-brivo-ocr-parseAccount", { hold: true });
  await button(page, "添加来源账号").click();
  await addScreenshot(page, dialog);
  await expect.poll(() => reading.hits).toBe(1);
  await button(dialog, "取消").click();
  await button(page, "添加来源账号").click();
  await expect(field(dialog, "账号")).toBeFocused();
  reading.release();

  await field(dialog, "账号").fill("云禾童装");
  await field(dialog, "注册手机号").fill("13700003333");
  await dialog.getByRole("switch", { name: "是否实名" }).click();
  await field(dialog, "认证人").fill("林晓雯");
  // The button's name includes its value, so after the choice it has to be looked up as 平台 直播间.
  await button(dialog, "平台 请选择").click();
  await button(page, "直播间").click();
  await expect(button(dialog, "平台 直播间")).toBeVisible();
  await expect(field(dialog, "粉丝数")).toHaveValue("");
  await addScreenshot(page, dialog);
  await expect(button(dialog, "删除截图")).toBeVisible();
  await button(dialog, "确定").click();
  await confirm(page);
  await expect(dialog).toBeHidden();
  await expect(page.getByText("云禾童装")).toBeVisible();

  // Index 0 is the recognition from the cancelled dialog, so index 1 is the picture that was
  // really submitted. The expected number of fans is worked out from that document's id and sent
  // as text.
  const docId = String(sent(server, "ocr-parseAccount")[1]?.docId);
  expect(sent(server, "asset-addAsset")).toEqual([
    {
      assetType: KIND.source,
      assetNumber: "云禾童装",
      bindMobile: "13700003333",
      sourceId: 2,
      sourceName: "直播间",
      authenticated: 1,
      authenticateUser: "林晓雯",
      friendsNum: String(countsIn(docId).fanNum),
      friendsNumPic: docId,
    },
  ]);
  await button(page, "查看截图").last().click();
  await expect(page.getByRole("dialog", { name: "图片预览" })).toBeVisible();
});

test("a hand-over is requested on one phone and approved on the boss's", async ({
  page,
  phone,
  server,
  browser,
}) => {
  await phone.startApp();
  await open(page, "AssetsManageScreen");
  await button(page, "新增交接").click();
  const card = page.getByRole("checkbox", { name: "手机卡 13800001001" });
  const weChat = page.getByRole("checkbox", { name: "微信 13900001001" });
  await weChat.click();
  await card.click({ position: { x: 10, y: 25 } });
  await expect(page.getByRole("checkbox", { name: "手机卡 18600001001" })).toBeHidden();
  // Pressing 复制 or a screenshot inside a row must not change its selection, so two boxes stay
  // checked. `force` skips Playwright's own checks before the click.
  await button(page, "复制").first().click();
  await group(page, "微信号").getByRole("img", { name: "截图" }).last().click({ force: true });
  await expect(page.getByRole("checkbox", { checked: true })).toHaveCount(2);
  // Selected assets aren't enough: the request also needs someone to take them over.
  await expect(button(page, "发起申请")).toBeDisabled();
  await button(page, "接手人 请选择").click();
  await button(page, "陈志强").click();
  await button(page, "发起申请").click();
  await confirm(page);
  await page.getByRole("tab", { name: "审批" }).click();
  await expect(button(page, /上级审批.*手机卡\*1，微信\*1/)).toBeVisible();

  // A page from `browser.newPage` has its own context and so its own storage, but it uses the same
  // server and sees the same request.
  const boss = await browser.newPage({ viewport: page.viewportSize() });
  // The script runs before those of the app, so the serial number is answered from the start. The
  // function is carried over into the page, which is why the number is passed as an argument and
  // not taken from the surrounding code.
  await boss.addInitScript((phoneSn) => {
    const setUp = (given: typeof window.workPhone) => given.answer("SNModule", "getSN", phoneSn);
    Object.assign(window, { workPhoneSetup: setUp });
  }, PHONES.boss);
  await boss.goto(server.url);
  await open(boss, "AssetsManageScreen", { tabState: "1" });
  await boss.getByRole("tab", { name: "审批" }).click();
  await button(boss, /手机卡\*1，微信\*1/).click();
  // While the approval is pending, the opposite decision must be disabled too.
  const approval = server.fault("tq-brivo-flow-approve", { hold: true });
  await button(boss, "同意").click();
  await expect(button(boss, "拒绝")).toBeDisabled();
  approval.release();
  await expect(boss.getByRole("tab", { name: "待我处理 1" })).toBeVisible();
  await boss.close();

  // The approval has to change the holder in the world, not just the text on the boss's screen.
  const received = assetsHeldBy(server.world, holder(server, PHONES.seller));
  expect(received.map(({ assetNumber }) => assetNumber)).toContain("13800001001");
});

test("a filter doesn't hide waiting requests, and a rejection needs its reason", async ({
  page,
  phone,
  server,
}) => {
  await phone.startApp();
  await open(page, "AssetsManageScreen");
  await page.getByRole("tab", { name: "审批" }).click();
  await button(page, "筛选").click();
  await page.getByRole("dialog").getByText("审核拒绝").click();
  await button(page, "确定").click();
  // The filter is sent to the server as status 2 with the user's own requests. The requests
  // waiting for a decision must be listed regardless of it.
  await expect.poll(() => sent(server, "flow-mySubmit").at(-1)).toMatchObject({ status: 2 });

  await page.getByRole("tab", { name: "待我处理" }).click();
  await button(page, /^黄美玲的资产交接/).click();
  await button(page, "拒绝").click();
  // Two spaces don't count as a reason.
  await field(page, "请输入拒绝原因（必填）").fill("  ");
  await expect(button(page, "确认")).toBeDisabled();
  await field(page, "请输入拒绝原因（必填）").fill("月底再交接");
  await button(page, "确认").click();
  await expect(page.getByRole("tab", { name: "待我处理 1" })).toBeVisible();
  await page.getByRole("tab", { name: "与我相关" }).click();
  await expect(page.getByText("拒绝原因：月底再交接")).toBeVisible();
});

// The withdrawal is answered late in both cases. After a change of screen the login is still the
// same, so its success may be reported; after a change of login nothing may be shown.
for (const meanwhile of ["another screen", "another login"]) {
  test(`a late answer to a withdrawal closes nothing after a change to ${meanwhile}`, async ({
    page,
    phone,
    server,
  }) => {
    const { world } = server;
    // Takes a hand-over of this phone's owner that has no `end`, so it can still be withdrawn.
    const { id } = first(
      handOversOf(world).filter((one) => one.ownerId === holder(server) && !one.end),
    );
    const answer = server.fault("tq-brivo-flow-withdraw", { hold: true });
    await phone.startApp();
    await open(page, "ApprovalDetailScreen", { id: String(id), submitCallback: "text" });
    await button(page, "撤回").click();
    await expect.poll(() => answer.hits).toBe(1);

    if (meanwhile === "another login") {
      await phone.leave();
      // The login changes while the app is away, to the second member of staff.
      renewSession(world, PHONES.first, first(world.staff.slice(1)));
      await phone.comeBack();
      await expect(button(page, "数据")).toBeVisible();
    }
    await phone.openRoute("AddAssetTransferScreen");
    await expect(page.getByRole("checkbox").first()).toBeVisible();
    // The request is recognised by its body. As before a release elsewhere, listening has to start
    // first; `finished()` then waits until the whole body has arrived.
    const arrived = page.waitForResponse(
      (response) => !!response.request().postData()?.includes("withdraw"),
    );
    answer.release();
    await (await arrived).finished();
    // The press shows that the screen opened meanwhile is still there and usable after the late
    // answer.
    await page
      .getByRole("checkbox")
      .first()
      .click({ position: { x: 10, y: 25 } });
    // `count()` reads the page at once and doesn't wait, so it must come after the response and
    // the press.
    expect(await page.getByText("操作成功").count()).toBe(meanwhile === "another login" ? 0 : 1);
    await button(page, "返回").click();
    if (meanwhile === "another screen") await expect(button(page, "撤回")).toBeDisabled();
  });
}

test("each screen offers 重试 after a failed first load", async ({ page, phone, server }) => {
  const me = holder(server);
  const { id } = first(handOversOf(server.world).filter((one) => one.ownerId === me && !one.end));
  const rowData = checkOf(server.world, me);
  await phone.startApp();
  for (const [route, params, method, shown] of [
    ["DigitalAssetsScreen", { rowData }, "digitalAsset-check-detail", "添加微信号"],
    ["AddAssetTransferScreen", {}, "asset-getHandoverProcessingAssets", "复制"],
    ["ApprovalDetailScreen", { id }, "flow-getDetail", "撤回"],
    ["AssetsManageScreen", {}, "flow-mySubmit", /的资产交接/],
  ] as const) {
    // The message contains the method's name, so the error seen can only come from the request of
    // the screen being tested.
    server.fault(`tq-brivo-${method}`, { envelope: { code: -1, msg: `${method} 繁忙` } });
    await open(page, route, params);
    await expect(page.getByText(`${method} 繁忙`)).toBeVisible();
    // This screen reports the refusal in an alert, and the failed list is on another tab. Both
    // steps are needed before 重试 can be reached.
    if (route === "AssetsManageScreen") {
      await confirm(page);
      await page.getByRole("tab", { name: "审批" }).click();
    }
    await button(page, "重试").click();
    await expect(button(page, shown).first()).toBeEnabled();
    // Going back to the start screen is required by `open`, which waits there for 数据 in the next
    // round.
    await button(page, "返回").click();
  }
});

test("of 2,000 requests only those in view are in the page", async ({ page, phone, server }) => {
  const ownerId = holder(server);
  // The requests are put straight into the world before the app starts. They need no assets, since
  // only their number matters.
  for (let n = 0; n < 2000; n += 1) {
    startHandOver(server.world, { ownerId, recipientId: ownerId, assets: [] });
  }
  await phone.startApp();
  await open(page, "AssetsManageScreen");
  await page.getByRole("tab", { name: "审批" }).click();
  await page.mouse.move(200, 500);
  // More than five requests prove that several pages were loaded. Only then does a small number of
  // drawn rows mean anything.
  await expect(async () => {
    await page.mouse.wheel(0, 3000);
    expect(sent(server, "flow-mySubmit").length).toBeGreaterThan(5);
  }).toPass({ intervals: [100] });
  expect(await page.getByText("的资产交接").count()).toBeLessThan(40);
});
