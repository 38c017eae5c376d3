import { autorun } from "mobx";
import { expect, it } from "vitest";
import { heldCall } from "@/testing/heldCall";
import type { MomentsAudienceItem } from "../contract";
import { MomentsAudienceStore } from "./MomentsAudienceStore";

/** A capital letter is a phone that has the material already. */
const row = (targetRef: string) =>
  ({ targetRef, alreadyDelivered: /[A-Z]/.test(targetRef) }) as MomentsAudienceItem;
const page = (refs: string, nextCursor?: string, audienceVersion = "v1") => ({
  data: { items: [...refs].map(row), nextCursor, eligibleCount: 9, audienceVersion },
});
const refsOf = (items: MomentsAudienceItem[]) => items.map(({ targetRef }) => targetRef).join("");

async function setUp(content = "新款") {
  const pages = heldCall<object, object>();
  const dispatches = heldCall<{ idempotencyKey: string }, object>();
  const store = new MomentsAudienceStore(
    { mode: "CREATE", draft: { materialType: "TEXT", content } },
    { getMomentsAudienceOptions: pages.call, dispatchMomentsMaterial: dispatches.call } as never,
  );
  store.search("");
  await pages.answer(page("aBc", "2"));
  const lists = () => [refsOf(store.items), refsOf(store.selectedItems)];
  return { store, pages, dispatches, lists };
}

it("selects all while a page loads: earlier picks first, delivered phones left out", async () => {
  const { store, pages, lists } = await setUp();
  store.toggle(row("c"));
  store.toggle(row("B"));
  store.loadMore();
  store.selectAllCurrentSearch();
  await pages.answer(page("cd", "3"));
  await pages.answer(page("dE", "4"));
  expect(lists()).toEqual(["aBcd", "c"]);
  await pages.answer(page("f"));
  expect(lists()).toEqual(["aBcdEf", "cadf"]);
  expect(store).toMatchObject({ selectingAll: false, nextCursor: undefined });
  expect(pages.requests.slice(1)).toEqual([
    { cursor: "2", pageSize: 20 },
    { cursor: "2", pageSize: 100 },
    { cursor: "4", pageSize: 100 },
  ]);
});

it.each<[string, (store: MomentsAudienceStore) => unknown]>([
  ["a search", (store) => store.search("陈")],
  ["the choice of all phones", (store) => store.setAudienceScope("ALL")],
])("%s cancels a select-all, which then selects nothing", async (_, interrupt) => {
  const { store, pages } = await setUp();
  store.selectAllCurrentSearch();
  interrupt(store);
  expect(store.selectingAll).toBe(false);
  await pages.answer(page("d"));
  expect(store.selectedItems).toEqual([]);
});

it("stops a select-all whose cursors repeat, and keeps the list", async () => {
  const { store, pages, lists } = await setUp();
  store.selectAllCurrentSearch();
  await pages.answer(page("d", "2"));
  expect(lists()).toEqual(["aBc", ""]);
  expect(store).toMatchObject({ errorMessage: "全选当前搜索结果失败，请重试", nextCursor: "2" });
});

it("drops a page that a newer search has overtaken", async () => {
  const { store, pages, lists } = await setUp();
  store.loadMore();
  store.search("陈");
  await pages.fail();
  expect(store).toMatchObject({ loading: true, errorMessage: "", canSubmit: false });
  await pages.answer(page("x"));
  expect(lists()).toEqual(["x", ""]);
});

it("sends what was confirmed, with one key, until it has succeeded once", async () => {
  const { store, pages, dispatches } = await setUp();
  const confirmed = store.audienceSelection;
  store.loadMore();
  await pages.answer(page("d", undefined, "v2"));
  store.submit(confirmed);
  await dispatches.answer({ code: 1, errorCode: "MOMENTS_TARGET_INVALID" });
  await pages.answer(page("a", undefined, "v3"));
  expect(store.errorMessage).toBe("工作机范围已变化，请重新确认");

  store.setAudienceScope("SELECTED");
  store.toggle(row("a"));
  store.submit();
  await dispatches.answer({ code: 1, errorCode: "MOMENTS_TARGET_INVALID" });
  expect(store.errorMessage).toBe("派发失败，已保留本次选择，请重试");

  const outcome = store.submit();
  store.submit();
  await dispatches.answer({ data: { materialId: "5", deliveredCount: 1, replayed: true } });
  store.submit();
  expect(await outcome).toEqual({ materialId: "5", deliveredCount: 1, alreadyReceivedCount: 0 });
  const { idempotencyKey } = dispatches.requests[0] ?? {};
  const picked = { idempotencyKey, targetRefs: ["a"] };
  expect(dispatches.requests).toMatchObject([{ audienceVersion: "v1" }, picked, picked]);
});

it("keeps a material's key until it is known to be dispatched, even in a new screen", async () => {
  const keys: (string | undefined)[] = [];
  const dispatchAnew = async (answer: "lost" | object) => {
    const { store, dispatches } = await setUp("库存");
    store.submit();
    await (answer === "lost" ? dispatches.fail() : dispatches.answer(answer));
    keys.push(dispatches.requests[0]?.idempotencyKey);
    return store.errorMessage;
  };
  const conflict = { code: 1, errorCode: "MOMENTS_IDEMPOTENCY_CONFLICT" };
  await dispatchAnew("lost");
  expect(await dispatchAnew(conflict)).toBe("该素材已派发，请在素材详情中再次派发");
  await dispatchAnew(conflict);
  await dispatchAnew({ data: { materialId: "5", deliveredCount: 1 } });
  await dispatchAnew("lost");
  expect(new Set(keys.slice(0, 4)).size).toBe(1);
  expect(keys[4]).not.toBe(keys[0]);
});

it("an expired picture is named, since every retry would fail the same way", async () => {
  const { store, dispatches } = await setUp("过期");
  store.submit();
  await dispatches.answer({ code: 1, errorCode: "MOMENTS_MEDIA_REF_EXPIRED" });
  expect(store.errorMessage).toBe("图片或视频已过期，请返回后移除并重新选择");
});

it("ticking a row notifies only that row", async () => {
  const { store } = await setUp();
  const drawn: string[] = [];
  for (const ref of "ac") autorun(() => drawn.push(`${ref} ${store.isSelected(ref)}`));
  store.toggle(row("c"));
  expect(drawn).toEqual(["a false", "c false", "c true"]);
});
