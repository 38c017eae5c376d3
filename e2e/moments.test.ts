/*
 * Drives the moments screens in a browser page against a test server, from the press on a push
 * through editing and dispatch to sharing. The phone fixture opens routes and plays events of the
 * device, while the server's world supplies the sample data and shows what the app really caused.
 * Faults put on a server path hold, cut or refuse its answers, and a held one goes on when the
 * test releases it. Several tests wait for a text or for a fault's hit count before they act,
 * because the order of the two decides what is being tested.
 */
import type { Page } from "@playwright/test";
import { TRANSFERS } from "../server/handlers/moments/uploads";
import type { WorkPhoneServer } from "../server/server";
import { momentsOf } from "../server/world/moments";
import { SAMPLE_MOMENTS } from "../server/world/sampleMoments";
import { deviceOf, endSession, PHONES, renewSession } from "../server/world/sessions";
import { expect, type Phone, test } from "./fixtures";
import { button } from "./locators";

const API = "/api/workphone/moments";
const NEXT = "下一步：选择派发范围";
const { textDelivery, pictureDelivery, videoDelivery, createdMaterial } = SAMPLE_MOMENTS;

const press = (page: Page, name: string) => button(page, name).click();
/**
 * The name isn't exact here, so a part of the title is enough to find the dialog.
 */
const dialog = (page: Page, name: string) => page.getByRole("alertdialog", { name });
/**
 * Looks inside the dialog only, since a button on the screen behind it can have the same label.
 */
const answer = (page: Page, name: string) =>
  page.getByRole("alertdialog").getByRole("button", { name, exact: true }).click();
/**
 * The document can hold a text twice, once on a covered screen. Without the filter such a text
 * would match two elements, and an expectation on a single one would fail.
 */
const shown = (page: Page, text: string) => page.getByText(text).filter({ visible: true });
const editor = (page: Page) => page.getByRole("textbox", { name: "朋友圈文案" });
const tabs = (page: Page) => page.getByRole("tablist").first();
/**
 * Requests that met a fault are counted too, which the numbers of transfers below rely on.
 */
const sent = (server: WorkPhoneServer, path: string) =>
  server.requests.filter((one) => one.path === path);
/**
 * An answer that does arrive, but whose code says no. It takes the app down another path than an
 * HTTP error or a cut connection.
 */
const refused = { envelope: { code: -1, msg: "稍后再试" } };

/**
 * The event has to be emitted inside the page, so the payload goes in as an argument. It is a JSON
 * string within the event, and an undefined deliveryId is simply left out of it.
 */
const pressPush = (page: Page, deliveryId?: string) =>
  page.evaluate(
    (payload) =>
      window.workPhone.emit("receiveRemoteNotification", { type: "notificationClicked", payload }),
    JSON.stringify({ deepLinkType: "MOMENTS_DELIVERY", deliveryId }),
  );

/** Opens the editor, which takes no picture or video before it knows the server's limits. */
async function openEditor(page: Page, phone: Phone) {
  // The wait begins before the screen opens, as a quick answer could otherwise be missed.
  // finished() then waits for the whole body, not just for the headers.
  const limits = page.waitForResponse((one) => one.url().includes(`${API}/capabilities`));
  await phone.openRoute("MomentsCreateScreen");
  await (await limits).finished();
}

/**
 * The kind opens a question about the source, which is answered with the album. In these tests one
 * call adds two pictures or one video.
 */
async function addFromAlbum(page: Page, kind: "图片" | "视频") {
  await press(page, kind);
  await answer(page, "从相册选择");
}

/**
 * The screen's button and the one that confirms have the same label, so the second press goes
 * through answer.
 */
async function confirmDispatch(page: Page) {
  await press(page, "确认派发");
  await answer(page, "确认派发");
}

/**
 * The addresses come in the order of the document, which is how the tests notice a reordering.
 * evaluateAll doesn't wait for pictures to appear, so callers poll until the expected ones are
 * there.
 */
const pictures = (page: Page) =>
  page
    .getByRole("img", { name: /^第\d张图片$/ })
    .evaluateAll((all) => all.map((one) => one.getAttribute("src")));

/**
 * Copies the seller's phone and changes only the serial number: a count of 3 gives MORE0, MORE1
 * and MORE2. The copies go into the world's own array, so the server knows them from the next
 * request on. A second call in the same test would repeat the numbers.
 */
function addPhones(server: WorkPhoneServer, count: number) {
  const { world } = server;
  const model = deviceOf(world, PHONES.seller);
  const added = Array.from({ length: count }, (_, n) => ({ ...model, phoneSn: `MORE${n}` }));
  world.devices.push(...added);
}

test.describe("pushes", () => {
  test("a push pressed before the login opens its material afterwards, though the registration hangs", async ({
    page,
    phone,
    server,
  }) => {
    endSession(server.world, PHONES.first);
    // This hold is never released, so opening the material must not wait for the registration to
    // be answered.
    server.fault(`${API}/push/register`, { hold: true, lasting: true });
    await phone.startApp();
    await expect(shown(page, "请在客户工作机管理端登录")).toBeVisible();
    // Nobody is logged in at this point. The app has to keep the delivery until it comes back and
    // finds a valid session.
    await pressPush(page, textDelivery);
    await phone.leave();
    renewSession(server.world, PHONES.first);
    await phone.comeBack();

    await expect(shown(page, "周末档口照常营业")).toBeVisible();
    // The text may be on the screen before the server has noted the opening, hence the poll.
    await expect.poll(() => momentsOf(server.world).deliveries[0]?.openedAt).toBeDefined();
    await expect.poll(() => momentsOf(server.world).clientIds.has(PHONES.first)).toBe(true);
  });

  // The press and the return are two separate events, and the app must cope with either one coming
  // first.
  for (const order of ["before", "after"]) {
    test(`a push pressed just ${order} the return to the app waits for the login check`, async ({
      page,
      phone,
      server,
    }) => {
      const comeBackByPress = async () => {
        if (order === "before") await pressPush(page, textDelivery);
        await phone.comeBack();
        if (order === "after") await pressPush(page, textDelivery);
      };
      await phone.startApp();
      await expect(tabs(page)).toBeVisible();
      await phone.leave();
      renewSession(server.world, PHONES.first);
      // The slow answer keeps the login check open while the press is being handled. An app that
      // didn't wait for the check would be caught here.
      server.fault("/api/workphone/validateSession", { delay: 500 });
      await comeBackByPress();
      await expect(shown(page, "周末档口照常营业")).toBeVisible();
      await press(page, "返回");

      await phone.leave();
      // Now the check fails. The material must stay behind the login notice and open only after
      // the next login, without a second press.
      endSession(server.world, PHONES.first);
      await comeBackByPress();
      await expect(shown(page, "请在客户工作机管理端登录")).toBeVisible();
      await phone.leave();
      renewSession(server.world, PHONES.first);
      await phone.comeBack();
      await expect(shown(page, "周末档口照常营业")).toBeVisible();
    });
  }

  test("a second press shows the second material, above the first", async ({ page, phone }) => {
    await phone.startApp();
    await expect(tabs(page)).toBeVisible();
    await pressPush(page, pictureDelivery);
    await press(page, "查看第1张大图");
    await expect(page.getByRole("dialog", { name: "查看大图" })).toBeVisible();
    // The viewer for large pictures is still open and lies over the first material. The second
    // press has to get past it.
    await pressPush(page, textDelivery);
    await expect(shown(page, "周末档口照常营业")).toBeVisible();
    await expect(page.getByRole("dialog", { name: "查看大图" })).toBeHidden();
    // The first material is still underneath, so the second was added above it and didn't replace
    // it.
    await press(page, "返回");
    await expect(shown(page, "新款到仓")).toBeVisible();
  });

  test("a press over an open sheet shows its material, and back leads to the sheet", async ({
    page,
    phone,
  }) => {
    await phone.startApp();
    await press(page, "更多");
    const sheet = page.getByRole("dialog", { name: "更多" });
    await expect(sheet).toBeVisible();
    await pressPush(page, textDelivery);
    await press(page, "使用这条素材");
    await expect(editor(page)).toBeVisible();
    // Three layers are open: the sheet, the material and the editor. The first Escape closes the
    // editor and the second the material, and before both of them the sheet must still be hidden.
    for (const _step of ["editor", "material"]) {
      await expect(sheet).toBeHidden();
      await page.keyboard.press("Escape");
    }
    await expect(sheet).toBeVisible();
    // The third Escape closes the sheet alone, and the tabs under it remain.
    await page.keyboard.press("Escape");
    await expect(sheet).toBeHidden();
    await expect(tabs(page)).toBeVisible();
  });
});

test.describe("on a phone that is logged in", () => {
  test.beforeEach(async ({ page, phone }) => {
    await phone.startApp();
    await expect(tabs(page)).toBeVisible();
  });

  test("what one phone dispatches another opens and shares, and the figures follow", async ({
    page,
    phone,
    server,
    browser,
  }) => {
    const moments = momentsOf(server.world);
    // A page made by the browser has a context of its own, so the two phones share no storage or
    // session.
    const seller = await browser.newPage({ viewport: page.viewportSize() });
    // An init script runs before the scripts of the page, so the app gets the seller's serial
    // number the first time it asks.
    await seller.addInitScript(
      `window.workPhoneSetup = (phone) => phone.answer("SNModule", "getSN", "${PHONES.seller}")`,
    );
    await seller.goto(server.url);
    // The seller must be registered for pushes before the dispatch, since the test later reads the
    // push meant for this phone.
    await expect.poll(() => moments.clientIds.has(PHONES.seller)).toBe(true);

    await openEditor(page, phone);
    await editor(page).fill("秋装上新");
    await addFromAlbum(page, "图片");
    await expect.poll(() => pictures(page)).toHaveLength(2);
    const picked = await pictures(page);
    const handle = await page.getByRole("slider", { name: "第1张图片" }).boundingBox();
    // Without a box the numbers are zero. The drag then moves nothing and the poll on the order
    // fails.
    const { x, y, width } = handle ?? { x: 0, y: 0, width: 0 };
    await page.mouse.move(x + 20, y + 20);
    await page.mouse.down();
    // Drags the first picture to the right by its own width. With x at 16 and a width of 100 the
    // mouse goes from 36 to 136. The steps in between make it a drag and not a jump.
    await page.mouse.move(x + 20 + width, y + 25, { steps: 5 });
    await page.mouse.up();
    await expect.poll(() => pictures(page)).toEqual(picked.toReversed());
    await press(page, NEXT);
    await page.getByTestId("moments-audience-selected").click();
    await page.getByRole("textbox", { name: "搜索员工或门店" }).fill("陈志强");
    await expect(page.getByRole("checkbox")).toHaveCount(1);
    // With the keyboard up the choice between the kinds of audience gives way, so that the results
    // keep some room.
    await phone.emit("keyboard", 300);
    await expect(page.getByRole("radiogroup")).toBeHidden();
    await page.getByRole("checkbox").click();
    await phone.emit("keyboard", 0);
    // Turned on its side the phone is only 390 pixels high, and the whole checkbox must still be
    // in view.
    await page.setViewportSize({ width: 844, height: 390 });
    await expect(page.getByRole("checkbox")).toBeInViewport({ ratio: 1 });
    await page.setViewportSize({ width: 390, height: 844 });
    await confirmDispatch(page);
    await expect(shown(page, "已派发给 1 台工作机")).toBeVisible();
    await press(page, "查看我创建的");
    await expect(tabs(page)).toBeVisible();

    // The test carries the push over by hand: it takes the delivery of the last push the server
    // made and presses it on the other phone.
    await pressPush(seller, moments.pushes.at(-1)?.payload.deliveryId);
    await expect(shown(seller, "秋装上新")).toBeVisible();
    await press(seller, "使用这条素材");
    await expect.poll(() => pictures(seller)).toHaveLength(2);
    // The two phones have different addresses for the same pictures, so the contents are compared.
    // The addresses are fetched in the page they belong to.
    const contents = (of: Page, addresses: (string | null)[]) =>
      of.evaluate(
        (all) => Promise.all(all.map(async (it) => (await fetch(`${it}`)).text())),
        addresses,
      );
    expect(await contents(seller, await pictures(seller))).toEqual(
      await contents(page, picked.toReversed()),
    );
    await press(seller, "去发朋友圈");
    // Only the first picture goes along to WeChat. Of two pictures one is left for the user to
    // add.
    await expect(dialog(seller, "已带第 1 张图打开微信")).toContainText("其余 1 张图片");
    await seller.close();

    const { materialId } = moments.materials.at(-1) ?? {};
    await phone.openRoute("MomentsDetailScreen", { materialId });
    for (const name of ["派发 1", "打开 1", "使用人数 1", "使用次数 1"]) {
      await expect(page.getByRole("group", { name })).toBeVisible();
    }
  });

  // The last number is how often the picture or the video itself is sent. A failed ticket stops
  // one picture before its transfer, so 1 + 1 after the retry makes 2. A failed transfer or
  // confirmation costs one more: 2 + 1 = 3. For a video it is 1 + 1 = 2, also when only the cover
  // failed, as the retry sends the video again.
  for (const [kind, path, transfers] of [
    ["图片", `${API}/media/upload-ticket`, 2],
    ["图片", TRANSFERS.image, 3],
    ["图片", `${API}/media/confirm`, 3],
    ["视频", TRANSFERS.video, 2],
    ["视频", TRANSFERS.cover, 2],
  ] as const) {
    test(`after a failure of ${path} the retry leaves one material`, async ({
      page,
      phone,
      server,
    }) => {
      const { materials } = momentsOf(server.world);
      // The world starts with sample materials, and the array is the one the server adds to. What
      // lies beyond this length was made by the test.
      const before = materials.length;
      await openEditor(page, phone);
      await editor(page).fill("秋装上新");
      await addFromAlbum(page, kind);
      await expect(button(page, "删除第1个媒体")).toBeVisible();
      server.fault(path, path.startsWith(API) ? refused : { status: 503 });
      await press(page, NEXT);
      await expect(shown(page, "素材处理失败，请检查后重试")).toBeVisible();
      await expect(button(page, NEXT)).toBeDisabled();
      await press(page, "重试第1个媒体");
      await press(page, NEXT);

      // The server carries out the dispatch, but its answer is lost. The app has to ask again, and
      // the server must recognise the repeat, or there would be two materials.
      server.fault(`${API}/material/dispatch`, { cut: "after" });
      await confirmDispatch(page);
      await expect(shown(page, `已派发给 ${server.world.devices.length} 台`)).toBeVisible();
      expect(materials.slice(before)).toMatchObject([{ content: "秋装上新" }]);
      // Two pictures need two tickets. A video and its cover share one.
      expect(momentsOf(server.world).tickets.size).toBe(kind === "图片" ? 2 : 1);

      await press(page, "继续创建");
      await expect(editor(page)).toHaveValue("秋装上新");
      // The media are already on the server. Going on a second time must not send them again,
      // which the count below would show.
      await press(page, NEXT);
      await expect(button(page, "确认派发")).toBeEnabled();
      expect(sent(server, kind === "图片" ? TRANSFERS.image : TRANSFERS.video)).toHaveLength(
        transfers,
      );
    });
  }

  test("when each step in turn loses its answer the server ends with one of everything", async ({
    page,
    phone,
    server,
  }) => {
    const { materials, media, tickets } = momentsOf(server.world);
    const before = materials.length;
    // As the fault lasts, repeats that the app makes by itself lose their answers too, until end()
    // is called.
    const loseAnswers = (path: string) => server.fault(path, { cut: "after", lasting: true });
    await openEditor(page, phone);
    await editor(page).fill("秋装上新");
    await addFromAlbum(page, "图片");
    await expect.poll(() => pictures(page)).toHaveLength(2);
    for (const path of [`${API}/media/upload-ticket`, TRANSFERS.image, `${API}/media/confirm`]) {
      const losing = loseAnswers(path);
      await press(page, NEXT);
      // The button to retry appears only when the step has failed, so this press also waits for
      // the failure before the fault is ended.
      await press(page, "重试第1个媒体");
      losing.end();
    }
    await press(page, NEXT);

    const losing = loseAnswers(`${API}/material/dispatch`);
    await confirmDispatch(page);
    await expect(dialog(page, "派发失败")).toContainText("已保留本次选择");
    losing.end();
    await answer(page, "确定");
    // A step back and forward with nothing changed must still count as the same dispatch, although
    // the server has already carried it out.
    await press(page, "返回");
    await press(page, NEXT);
    await confirmDispatch(page);
    await expect(shown(page, "派发成功")).toBeVisible();
    // A list of one item matches only a list of exactly one, so a second copy of the material
    // would fail here.
    expect(materials.slice(before)).toMatchObject([{ content: "秋装上新", media: [{}, {}] }]);
    expect([tickets.size, media.size]).toEqual([2, 2]);

    await press(page, "继续创建");
    await press(page, NEXT);
    await confirmDispatch(page);
    await expect(shown(page, "派发成功")).toBeVisible();
    // One material comes from the repeated dispatch and one from the deliberate new creation. The
    // same text alone must not make the second look like a repeat.
    expect(materials).toHaveLength(before + 2);
  });

  test("a dispatch on its way can't be left, so nobody sends it twice", async ({
    page,
    phone,
    server,
  }) => {
    const { materials } = momentsOf(server.world);
    const before = materials.length;
    // With so many phones the audience no longer comes in one answer, so selecting all has to ask
    // for the others.
    addPhones(server, 100);
    await phone.openRoute("MomentsCreateScreen");
    await editor(page).fill("秋装上新");
    await press(page, NEXT);
    await page.getByTestId("moments-audience-selected").click();
    await page.getByRole("checkbox").first().click();
    // Held only now, when the first phones are already on the screen. Earlier it would have
    // blocked the checkbox above.
    const otherPhones = server.fault(`${API}/audience/options`, { hold: true, lasting: true });
    await press(page, "全选当前结果");
    const slow = server.fault(`${API}/material/dispatch`, { hold: true });
    // The question appears while one phone is selected. The others arrive and are selected behind
    // it, and the answer must still apply to that one phone.
    await press(page, "确认派发");
    otherPhones.release();
    await expect(shown(page, `已选 ${server.world.devices.length} 台`)).toBeVisible();
    await answer(page, "确认派发");
    await expect(button(page, "派发中…")).toBeDisabled();
    // Both ways back, the button and the Escape key, must leave the screen in place while the
    // dispatch is under way.
    await press(page, "返回");
    await expect(shown(page, "正在提交，请稍候")).toBeVisible();
    await page.keyboard.press("Escape");
    await expect(button(page, "派发中…")).toBeVisible();
    slow.release();
    // The phones selected after the question aren't included.
    await expect(shown(page, "已派发给 1 台工作机")).toBeVisible();
    expect(materials).toHaveLength(before + 1);
    await page.keyboard.press("Escape");
    await press(page, "返回");
    await expect(button(page, NEXT)).toBeEnabled();
  });

  test("after a redispatch a new material gets an audience screen of its own", async ({
    page,
    phone,
    server,
  }) => {
    await phone.openRoute("MomentsDetailScreen", { materialId: createdMaterial });
    for (const name of ["派发 4", "打开 3", "使用人数 2", "使用次数 5"]) {
      await expect(page.getByRole("group", { name })).toBeVisible();
    }
    // Two quick presses must open one audience screen and not two, which the count of
    // moments-audience-all checks further down.
    await button(page, "再次派发").dblclick();
    // Four phones have had this material already and are left out. With 10 phones the text would
    // say 6.
    await expect(shown(page, `将派发 ${server.world.devices.length - 4} 台`)).toBeVisible();
    await expect(button(page, "确认派发")).toBeEnabled();
    // The server gains a phone that the app hasn't heard of, so the range being confirmed is out
    // of date and gets refused. The second attempt goes to one phone more than was announced
    // above.
    addPhones(server, 1);
    await confirmDispatch(page);
    await expect(dialog(page, "派发失败")).toContainText("工作机范围已变化，请重新确认");
    await answer(page, "确定");
    await confirmDispatch(page);
    await expect(shown(page, `已派发给 ${server.world.devices.length - 4} 台`)).toBeVisible();
    await expect(shown(page, "另有 4 台此前已经收到")).toBeVisible();
    await expect(page.getByTestId("moments-audience-all")).toHaveCount(1);

    await press(page, "继续创建");
    await editor(page).fill("第二条");
    await press(page, NEXT);
    await confirmDispatch(page);
    // The new material goes to all phones, including the four that the redispatch left out.
    await expect(shown(page, `已派发给 ${server.world.devices.length} 台`)).toBeVisible();
    expect(momentsOf(server.world).materials.at(-1)?.content).toBe("第二条");
  });

  test("a copy gets an editor of its own, and its pictures are uploaded again", async ({
    page,
    phone,
    server,
  }) => {
    const { materials } = momentsOf(server.world);
    // Has to be read before the dispatch, because afterwards the last material is the copy.
    const original = materials.at(-1)?.media ?? [];
    await phone.openRoute("MomentsCreateScreen");
    // Leaves a half-written text in another editor, which must not turn up in the copy.
    await editor(page).fill("写了一半");
    await phone.openRoute("MomentsDetailScreen", { materialId: createdMaterial });
    await press(page, "复制后编辑");
    await expect(editor(page)).toHaveValue(materials.at(-1)?.content ?? "");
    await press(page, NEXT);
    await confirmDispatch(page);
    await expect(shown(page, "派发成功")).toBeVisible();
    const copied = materials.at(-1)?.media ?? [];
    expect(copied.map((one) => one.metadata)).toEqual(original.map((one) => one.metadata));
    // The metadata agree but the documents differ, so the copy doesn't refer to the files of the
    // original.
    expect(copied[0]?.documentId).not.toBe(original[0]?.documentId);
  });

  test("of 2,000 work phones all are selected and only those in view are drawn", async ({
    page,
    phone,
    server,
  }) => {
    addPhones(server, 2000);
    await phone.openRoute("MomentsAudienceScreen", {
      mode: "REDISPATCH",
      materialId: createdMaterial,
    });
    await page.getByTestId("moments-audience-selected").click();
    // The wheel acts on whatever is under the mouse, so the mouse has to be over the list first.
    await page.getByRole("checkbox").first().hover();
    await page.mouse.wheel(0, 3000);
    await expect.poll(() => sent(server, `${API}/audience/options`).length).toBeGreaterThan(1);
    // Only a part of the list has been loaded by scrolling, yet the selection must cover all
    // phones except the four that already have the material.
    await press(page, "全选当前结果");
    await expect(shown(page, `已选 ${server.world.devices.length - 4} 台`)).toBeVisible();
    await page.getByRole("checkbox").last().hover();
    await page.mouse.wheel(0, 50_000);
    // Counts the checkboxes in the document, not just the visible ones. A list drawn in full would
    // have about 2,000.
    expect(await page.getByRole("checkbox").count()).toBeLessThan(120);
  });

  test("leaving a changed material asks, unless the session has ended", async ({
    page,
    phone,
    server,
  }) => {
    await phone.openRoute("MomentsCreateScreen");
    await editor(page).fill("写了一半");
    await press(page, "返回");
    await answer(page, "继续编辑");
    await press(page, "返回");
    await answer(page, "放弃");
    await expect(tabs(page)).toBeVisible();

    await pressPush(page, textDelivery);
    await press(page, "使用这条素材");
    await editor(page).fill("改了一半");
    await press(page, "返回");
    await expect(dialog(page, "放弃本次修改？")).toBeVisible();
    await answer(page, "继续编辑");
    await phone.leave();
    // The question about the changes was answered with staying, so they are still unsaved. The
    // login notice has to take over without asking again.
    endSession(server.world, PHONES.first);
    await phone.comeBack();
    await expect(shown(page, "请在客户工作机管理端登录")).toBeVisible();
    await expect(dialog(page, "放弃本次修改？")).toBeHidden();
  });

  test("a material for single phones stays one after a step back to its text", async ({
    page,
    phone,
  }) => {
    await phone.openRoute("MomentsCreateScreen");
    await editor(page).fill("秋装上新");
    await press(page, NEXT);
    await page.getByTestId("moments-audience-selected").click();
    await page.getByRole("checkbox").first().click();
    await press(page, "返回");
    await editor(page).fill("秋装已上新");
    await press(page, NEXT);
    // The new text clears the selection but keeps the choice of single phones. Falling back to all
    // phones would leave the dispatch button enabled, and the material could go to everyone.
    await expect(page.getByRole("checkbox").first()).not.toBeChecked();
    await expect(shown(page, "已选 0 台")).toBeVisible();
    await expect(button(page, "确认派发")).toBeDisabled();
  });

  test("a step back during an upload asks, and its end doesn't open the next step", async ({
    page,
    phone,
    server,
  }) => {
    await openEditor(page, phone);
    await addFromAlbum(page, "图片");
    const slow = server.fault(TRANSFERS.image, { hold: true });
    await press(page, NEXT);
    // Goes back only when the upload has reached the server, as a step back before that would test
    // something else.
    await expect.poll(() => slow.hits).toBe(1);
    await press(page, "返回");
    await expect(dialog(page, "放弃这次编辑？")).toBeVisible();
    // The upload ends while the question is open. The label of the next step comes back, but the
    // app must stay in the editor.
    slow.release();
    await expect(page.getByText(NEXT)).toBeAttached();
    await answer(page, "继续编辑");
    await press(page, NEXT);
    await expect(button(page, "确认派发")).toBeEnabled();
  });

  test("a link can't put one of the phone's files into a material", async ({ page, phone }) => {
    const metadata = { mimeType: "image/png", fileSize: 1, width: 1, height: 1 };
    // A complete material handed over in the parameters of a route, whose picture is given by a
    // path and not by a web address. One editor must report a failure, the other must open empty.
    const source = {
      material: {
        materialId: "1",
        creatorName: "某人",
        content: "看看",
        materialType: "IMAGES",
        createdAt: "2026-03-05T08:00:00Z",
      },
      media: [{ mediaId: "1", sequenceNo: 1, kind: "IMAGE", url: "/documents/a.png", metadata }],
      accessRole: "RECEIVER",
      allowedActions: ["USE"],
    };
    await phone.openRoute("MomentsUseEditorScreen", { source, deliveryId: "1" });
    await expect(shown(page, "素材详情加载失败，请稍后重试")).toBeVisible();
    await phone.openRoute("MomentsCreateScreen", { copySource: source });
    await expect(shown(page, "创建素材")).toBeVisible();
    await expect(editor(page)).toHaveValue("");
  });

  test("a detail without data can be loaded again, and its pictures swiped through", async ({
    page,
    server,
  }) => {
    // An answer without data, given once. The press on reload gets the real one.
    server.fault(`${API}/material/detail`, { envelope: { code: 1, msg: "" } });
    await pressPush(page, pictureDelivery);
    await press(page, "重新加载");
    await press(page, "查看第2张大图");
    await expect(shown(page, "2 / 3")).toBeVisible();
    // Each row is where the swipe starts, where it ends and the place it leads to. The second row
    // swipes on from the last picture and must stay at 3.
    for (const [from, to, position] of [
      [320, 60, "3 / 3"],
      [320, 60, "3 / 3"],
      [60, 320, "2 / 3"],
    ] as const) {
      await page.mouse.move(from, 400);
      await page.mouse.down();
      // The slight slant of 10 pixels is like that of a finger and must still count as a sideways
      // swipe.
      await page.mouse.move(to, 410, { steps: 5 });
      await page.mouse.up();
      await expect(shown(page, position)).toBeVisible();
    }
    await press(page, "关闭大图");
    await expect(page.getByRole("dialog")).toBeHidden();
  });

  test("a video is played and replaced by pictures, which a finger reorders", async ({
    page,
    phone,
  }) => {
    await pressPush(page, videoDelivery);
    await press(page, "播放视频素材");
    await expect.poll(() => phone.calls("MomentsVideoPreviewModule", "open")).toHaveLength(1);
    await press(page, "使用这条素材");
    await expect(button(page, "视频")).toBeDisabled();
    // From here on the device has no player, so the same press must end in a dialog.
    await page.evaluate(() => window.workPhone.remove("MomentsVideoPreviewModule"));
    await press(page, "播放视频素材");
    await expect(dialog(page, "无法播放视频")).toContainText("请重新选择后再试");
    await answer(page, "确定");
    await addFromAlbum(page, "图片");
    // Pictures and a video can't be in one material, so the app asks before the video is dropped.
    await answer(page, "替换");
    await expect.poll(() => pictures(page)).toHaveLength(2);

    const picked = await pictures(page);
    const box = await page.getByRole("slider", { name: "第1张图片" }).boundingBox();
    // The mouse of the page sends no touch events, so they go through Chromium's own protocol.
    const finger = await page.context().newCDPSession(page);
    const at = (down: number) => [{ x: (box?.x ?? 0) + 30, y: (box?.y ?? 0) + 20 + down }];
    await finger.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: at(0) });
    // The finger moves down by 150 pixels in three steps, so that the drag can follow it. At the
    // end the list of touch points must be empty, because no finger is left.
    for (const down of [40, 90, 150]) {
      await finger.send("Input.dispatchTouchEvent", { type: "touchMove", touchPoints: at(down) });
    }
    await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
    await expect.poll(() => pictures(page)).toEqual(picked.toReversed());
  });

  test("a share doesn't open WeChat if its screen was left before the media had loaded", async ({
    page,
    phone,
    server,
  }) => {
    await pressPush(page, videoDelivery);
    await press(page, "使用这条素材");
    const { documentId } = momentsOf(server.world).materials[2]?.media[0] ?? {};
    const slow = server.fault(`/doc/stream/${documentId}`, { hold: true });
    await press(page, "去发朋友圈");
    // The share is under way and waiting for its video when the screen is left.
    await expect.poll(() => slow.hits).toBe(1);
    await press(page, "返回");
    slow.release();
    await press(page, "使用这条素材");
    await editor(page).fill("我自己的话");
    await press(page, "去发朋友圈");
    await expect(dialog(page, "已打开分享流程")).toBeVisible();
    // Exactly one call, with the new text. The abandoned share would have added another one when
    // its video arrived.
    expect(await phone.calls("MomentsShareModule", "shareOpenSdk")).toMatchObject([
      { args: [{ content: "我自己的话" }] },
    ]);
    expect(await phone.calls("Clipboard", "setString")).toMatchObject([{ args: ["我自己的话"] }]);
  });

  test("each outcome of a share has its dialog, and the text stays copied", async ({
    page,
    server,
  }) => {
    await pressPush(page, videoDelivery);
    await press(page, "使用这条素材");
    const { documentId } = momentsOf(server.world).materials[2]?.media[0] ?? {};
    server.fault(`/doc/stream/${documentId}`, { status: 503 });
    await press(page, "去发朋友圈");
    await expect(shown(page, "暂时无法准备朋友圈素材，请稍后重试")).toBeVisible();

    // What the share module reports, and the title of the dialog that must follow. All three share
    // the same way and differ only in the result.
    for (const [result, title] of [
      ["HANDOFF_CALLBACK_OK", "已打开分享流程"],
      ["CANCELLED", "已取消"],
      ["FAILED_RECOVERABLE", "准备失败"],
    ] as const) {
      await page.evaluate(
        (value) => window.workPhone.answer("MomentsShareModule", "shareOpenSdk", value),
        { route: "OPEN_SDK", result, fallbackUsed: false },
      );
      await press(page, "去发朋友圈");
      await dialog(page, title).getByRole("button").click();
    }

    // Now the device can neither share by itself nor open WeChat. What remains is the saved media
    // and the copied text.
    await page.evaluate(() => {
      window.workPhone.remove("MomentsShareModule");
      window.workPhone.answer("System", "openUrl", new Error("no app"));
    });
    await press(page, "去发朋友圈");
    await expect(dialog(page, "素材包已准备")).toContainText("素材已保存、文案已复制。打开微信后");
    await answer(page, "打开微信");
    await expect(dialog(page, "无法打开微信")).toContainText("文案已复制仍然有效");
    // The button was pressed five times: once with a failed video, three times in the loop and
    // once without the share module. Two of these are reported to the server.
    expect(sent(server, `${API}/material/share-invoked`)).toHaveLength(2);
  });
});
