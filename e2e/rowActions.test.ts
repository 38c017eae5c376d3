/*
 * Checks that a list keeps its place when an action changes one of its rows. For each case the
 * test adds 60 rows to the fake server's world, opens the list and scrolls down to the last of
 * them. It then changes that row and adds a newer one behind the app's back, and lets the case's
 * action make the app notice. The changed text must stand at the height where the old one stood.
 */
import type { Page } from "@playwright/test";
import type { WorkPhoneServer } from "../server/server";
import { endHandOver, handOversOf, startHandOver } from "../server/world/assets/handOvers";
import { addCall, CALL } from "../server/world/calls";
import { addFollowUp } from "../server/world/crm/facts";
import { customersOf } from "../server/world/customers";
import { deviceOf, PHONES } from "../server/world/sessions";
import { addReview } from "../server/world/staff/reviews";
import { expect, type Phone, test } from "./fixtures";
import { button, tab } from "./locators";
import { first } from "./samples";

/**
 * `add` runs before `open`, and the function it returns runs before `act`, so the list is first
 * drawn with the old text.
 */
interface Case {
  open(phone: Phone, page: Page): Promise<unknown>;
  /** Adds a row at the top, whose text contains `text`. Returns what changes that to "改过了". */
  add(server: WorkPhoneServer, text: string, at: number): () => unknown;
  act(phone: Phone, page: Page): Promise<unknown>;
}

const me = ({ world }: WorkPhoneServer) => deviceOf(world, PHONES.first).staffId;

const CASES: [string, Case][] = [
  [
    "a comment on a review",
    {
      open: (phone) => phone.openRoute("ReviewRecordListScreen"),
      add(server, content, submittedAt) {
        const added = addReview(server.world, { staffId: me(server), content, submittedAt });
        return () => Object.assign(added, { content: "改过了" });
      },
      async act(_, page) {
        // Climbs from the row's text to its card. `ancestor` counts outwards, so `[1]` is the
        // nearest element that also contains a 评论.
        const card = page.getByText("第59条").locator("xpath=ancestor::*[.//*[.='评论']][1]");
        await button(card, "评论").click();
        await page.getByRole("textbox").fill("明天照这样做");
        await button(page, "确定").click();
      },
    },
  ],
  [
    "the withdrawal of a request",
    {
      async open(phone, page) {
        await phone.openRoute("AssetsManageScreen");
        await tab(page, "审批").click();
      },
      add({ world }, reason, createdAt) {
        const ownerId = deviceOf(world, PHONES.first).staffId;
        const request = startHandOver(world, { ownerId, recipientId: ownerId, assets: [] });
        request.createdAt = createdAt;
        // The creation time is set after the request was started, so the array is sorted in place
        // to run from oldest to newest again.
        handOversOf(world).sort((one, other) => one.createdAt - other.createdAt);
        // Ending a request with a reason is what gives the row its text. 第58条 stays open, since
        // only a waiting request can be withdrawn, and it is one second newer than the watched
        // 第59条.
        if (reason !== "第58条") endHandOver(world, request, "rejected", reason);
        return () => endHandOver(world, request, "rejected", "改过了");
      },
      async act(_, page) {
        await button(page, /接手人：林晓雯.*上级审批/).click();
        await button(page, "撤回").click();
      },
    },
  ],
  [
    "a follow-up under 已服务",
    {
      open: (phone) => phone.openRoute("WaitServiceListScreen", { tabState: "2" }),
      add(server, content, at) {
        const { customerId } = first(customersOf(server.world, me(server)));
        const added = addFollowUp(server.world, { staffId: me(server), customerId, content, at });
        return () => Object.assign(added, { content: "改过了" });
      },
      async act(phone, page) {
        await phone.openRoute("WebScreen", {
          url: `${new URL(page.url()).origin}/crm-mini/phone/#/`,
        });
        await button(page.frameLocator("iframe").locator("body"), "跟进完成").click();
      },
    },
  ],
  [
    "a call",
    {
      open: (phone) => phone.openRoute("RecentCallsScreen"),
      add({ world }, phoneLocation, at) {
        const call = { phoneSn: PHONES.first, phoneNumber: "15912345678", callType: CALL.outgoing };
        addCall(world, { ...call, at, duration: 5, phoneLocation });
        // The new call is picked up as the last in the world's list, so this relies on `addCall`
        // putting it at the end.
        const added = first(world.calls.slice(-1));
        return () => Object.assign(added, { phoneLocation: "改过了" });
      },
      act: (phone) => phone.emit("callStateChanged", "OUTGOING_ENDED"),
    },
  ],
];

for (const [what, { open, add, act }] of CASES) {
  test(`after ${what}, the list is still there`, async ({ page, phone, server }) => {
    await phone.startApp();
    await expect(button(page, "数据")).toBeVisible();
    const now = server.world.now();
    // Row 0 is dated now and row 59 is 59 seconds older, which makes 第59条 the lowest of the sixty.
    const changes = Array.from({ length: 60 }, (_, n) => add(server, `第${n}条`, now - n * 1000));
    await open(phone, page);
    const row = page.getByText("第59条");
    await phone.scrollDownTo(row);
    // Measured before anything changes. A missing box gives undefined, which can't equal the
    // number measured at the end.
    const place = (await row.boundingBox())?.y;
    changes[59]?.();
    // A newer row belongs above the others, so it would push the watched row down if the list
    // didn't make up for it.
    add(server, "新来的", now + 1000);
    await act(phone, page);
    const changed = page.getByText("改过了");
    await expect(changed).toBeInViewport();
    expect((await changed.boundingBox())?.y).toBe(place);
  });
}
