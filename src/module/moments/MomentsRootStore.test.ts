import { expect, it } from "vitest";
import { heldCall } from "@/testing/heldCall";
import { MomentsRoot, SAFE_CAPABILITIES } from "./MomentsRootStore";

function setUp() {
  const feed = heldCall<unknown, object>();
  const unread = heldCall<unknown, object>();
  const capabilities = heldCall<unknown, object>();
  const phone = { user: "a", isInternetReachable: true };
  const root = new MomentsRoot({
    getMomentsFeed: feed.call as never,
    getMomentsUnreadCount: unread.call as never,
    getMomentsCapabilities: capabilities.call as never,
    networkState: async () => ({ isConnected: true, ...phone }),
    currentIdentityKey: () => phone.user,
  });
  return { root, feed, unread, capabilities, phone };
}

const page = (deliveryId: string, nextCursor?: string) => ({
  data: { items: [{ deliveryId, unread: true }], nextCursor },
});

it("pages a feed one load at a time, and keeps its rows when a load fails", async () => {
  const { root, feed, phone } = setUp();
  const { receivedFeed } = root;
  root.refreshActive();
  await feed.answer(page("1", "c"));
  receivedFeed.loadMore();
  receivedFeed.refresh();
  await feed.answer(page("2"));
  receivedFeed.loadMore();
  expect(feed.requests).toEqual([
    { scope: "RECEIVED", pageSize: 20 },
    { scope: "RECEIVED", pageSize: 20, cursor: "c" },
  ]);

  receivedFeed.refresh();
  expect(receivedFeed.refreshing).toBe(true);
  await feed.answer({ code: 1, errorCode: "ANY" });
  expect(receivedFeed).toMatchObject({ errorKind: "SERVICE", errorCode: null, loading: false });
  phone.isInternetReachable = false;
  receivedFeed.refresh();
  await feed.fail();
  expect(receivedFeed.errorMessage).toBe("当前网络不可用，连接网络后重试");

  root.applyOpenedUnreadCount(-1, "2");
  expect(root.unreadCount).toBe(0);
  expect(receivedFeed.items.map((row) => row.unread)).toEqual([true, false]);
});

it("drops what was asked for another identity", async () => {
  const { root, feed, unread, capabilities, phone } = setUp();
  root.onTabFocused();
  phone.user = "b";
  root.ensureIdentity();
  expect(root.receivedFeed.loading).toBe(false);
  await feed.answer(page("1"));
  await unread.answer({ data: { count: 3 } });
  await capabilities.answer({ data: {} });
  expect(root).toMatchObject({ unreadCount: 0, capabilities: SAFE_CAPABILITIES });
  expect(root.receivedFeed.items).toEqual([]);
});

it("a push refreshes only a feed that has been loaded before", async () => {
  const { root, feed, unread } = setUp();
  root.onPushHint();
  await unread.answer({ data: { count: 3 } });
  expect([root.unreadCount, feed.requests.length]).toEqual([3, 0]);
  root.refreshActive();
  await feed.answer(page("1"));
  root.onPushHint();
  expect(feed.requests).toHaveLength(2);
});

it("asks for the capabilities until they have come", async () => {
  const { root, capabilities } = setUp();
  root.loadCapabilities();
  await capabilities.fail();
  root.loadCapabilities();
  await capabilities.answer({ data: { upload: { image: true } } });
  root.loadCapabilities();
  expect(root.capabilities.upload.image).toBe(true);
  expect(capabilities.requests).toHaveLength(2);
});
