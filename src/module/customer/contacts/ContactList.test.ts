import fc from "fast-check";
import { describe, expect, it } from "vitest";
import type { Envelope } from "@/core/http/jxFetch";
import { DemoOverlays } from "@/session/demo/DemoOverlayStore";
import { losesNoRow } from "@/testing/changingList";
import { heldCall } from "@/testing/heldCall";
import type { ContactList, ListNeeds } from "./ContactList";
import type { CustomersListRequest, GroupCustomerFilter } from "./customersList";
import { GroupCustomersStore } from "./GroupCustomersStore";
import { MyCustomersStore } from "./MyCustomersStore";

type Kind = "friends" | "groups";

function listOf(kind: Kind, filter: GroupCustomerFilter, needs: Partial<ListNeeds>): ContactList {
  const all = { request: async () => ({}), now: Date.now, demo: undefined, ...needs };
  const list =
    kind === "groups" ? new GroupCustomersStore(all) : new MyCustomersStore(filter, "", all);
  list.setQuery(filter, "", "lastContactDesc");
  return list;
}

/** A server with `count` contacts in the requested tab and 90 in all; `ids` can be changed. */
function serverWith(count: number, kind: Kind) {
  const ids = Array.from({ length: count }, (_, n) => n + 1);
  const countIn = (tab: string, asked: string) => (tab === asked ? ids.length : 90 - ids.length);
  const request = async ({ pageIndex, filter }: CustomersListRequest) => ({
    code: 0,
    data: {
      entityType: "group",
      total: ids.length,
      list: ids.slice((pageIndex - 1) * 20, pageIndex * 20).map((wxContactId) => ({
        wxContactId,
        contactType: kind === "groups" ? 2 : 1,
        bound: filter === "bound",
        boundCustomerCount: 2,
      })),
      boundCount: countIn("bound", filter),
      unboundCount: countIn("unbound", filter),
    },
  });
  return { ids, request };
}

const idsOf = (list: ContactList) => list.listData.map(({ wxContactId }) => wxContactId);
const page = (ids: number[], total: number) => ({
  code: 0,
  data: { entityType: "group", total, list: ids.map((wxContactId) => ({ wxContactId })) },
});

describe.each<Kind>(["friends", "groups"])("the list of %s", (kind) => {
  it("lists and counts every contact once, no matter when the answer to its bind comes", () =>
    fc.assert(
      fc.asyncProperty(
        fc.constantFrom<GroupCustomerFilter>("bound", "unbound"),
        fc.integer({ min: 0, max: 70 }),
        fc.array(fc.oneof(fc.constantFrom("page", "pull", "answer"), fc.nat(69)), {
          maxLength: 40,
          size: "max",
        }),
        async (filter, count, steps) => {
          const { ids, request } = serverWith(count, kind);
          const list = listOf(kind, filter, { request });
          const unanswered: number[] = [];
          const answer = async () => {
            const left = unanswered.shift();
            if (left && !list.applyBindChange(left, filter !== "bound")) await list.refresh();
          };
          await list.refresh();
          for (const step of steps) {
            if (step === "page") await list.loadMore();
            else if (step === "pull") await list.refresh();
            else if (step === "answer") await answer();
            else unanswered.push(...ids.splice(Number(step) % ids.length, 1));
          }
          while (unanswered.length > 0) await answer();
          for (let pages = 0; pages < 6 && list.offersMore; pages += 1) await list.loadMore();
          expect([idsOf(list), list.offersMore, list.total]).toEqual([ids, false, ids.length]);
          if (list instanceof MyCustomersStore) {
            const { boundCount, unboundCount } = list;
            const counts = [ids.length, 90 - ids.length];
            expect([boundCount, unboundCount]).toEqual(
              filter === "bound" ? counts : counts.reverse(),
            );
          }
        },
      ),
    ));

  it("skips no contact when others leave the server's list unannounced", () =>
    losesNoRow((server) => {
      const request = async ({ pageIndex }: CustomersListRequest) => {
        const { ids, total } = server.page(pageIndex);
        return page(ids, total);
      };
      const list = listOf(kind, "bound", { request });
      return {
        load: () => list.refresh(),
        scroll: () => list.loadMore(),
        shown: () => idsOf(list),
        hasEnded: () => !list.offersMore,
        remove: () => {},
      };
    }));

  it("asks for a reload when its last loaded row goes but the server has more", async () => {
    const list = listOf(kind, "unbound", { request: async () => page([1], 30) });
    await list.refresh();
    expect(list.applyBindChange(1, true)).toBe(false);
  });

  it("asks again for a page that failed, and ends at an empty one whatever the total", async () => {
    const server = heldCall<CustomersListRequest, Envelope>();
    const list = listOf(kind, "bound", { request: server.call });
    void list.refresh();
    await server.answer(page([1, 2], 99));
    void list.loadMore();
    await server.fail();
    expect([list.errorPhase, idsOf(list)]).toEqual(["loadMore", [1, 2]]);
    void list.loadMore();
    void list.loadMore();
    await server.answer(page([], 99));
    await list.loadMore();
    expect(server.requests.map(({ pageIndex }) => pageIndex)).toEqual([1, 2, 2]);

    void list.refresh();
    await server.answer(page([1, 2], 99));
    expect(list.offersMore).toBe(true);
  });

  it("drops the answer and the failure of an older query", async () => {
    const server = heldCall<CustomersListRequest, Envelope>();
    const list = listOf(kind, "bound", { request: server.call });
    for (const keyword of ["甲", "乙", "丙"]) {
      list.setQuery("bound", keyword, "lastContactDesc");
      void list.refresh();
    }
    await server.answer(page([1], 1));
    await server.fail();
    expect([idsOf(list), list.error, list.refreshing]).toEqual([[], null, true]);
    await server.answer(page([3], 1));
    expect(idsOf(list)).toEqual([3]);
  });

  it("patches only what it can know", async () => {
    const { request } = serverWith(50, kind);
    const [bound, unbound] = [
      listOf(kind, "bound", { request }),
      listOf(kind, "unbound", { request }),
    ];
    await Promise.all([bound.refresh(), unbound.refresh()]);

    expect(unbound.applyBindChange(99, true), "perhaps its second customer").toBe(false);
    expect(bound.applyBindChange(99, true), "it has to come from the server").toBe(false);
    expect(bound.applyBindChange("2", true)).toBe(true);
    expect(bound.listData.slice(0, 2).map((row) => row.boundCustomerCount)).toEqual([2, undefined]);

    const next = unbound.loadMore();
    expect(unbound.applyBindChange(1, true), "while a page is on its way").toBe(false);
    await next;
    expect([unbound.applyBindChange(1, true), unbound.total]).toEqual([true, 49]);
  });
});

it("the rows stay through a failed reload, but not under another query", async () => {
  const server = heldCall<CustomersListRequest, Envelope>();
  const friends = listOf("friends", "bound", { request: server.call }) as MyCustomersStore;
  const groups = listOf("groups", "bound", { request: server.call });
  for (const list of [friends, groups]) {
    void list.refresh();
    await server.answer(page([1], 5));
  }
  void friends.reload();
  void groups.refresh();
  await server.fail();
  await server.fail();
  expect([idsOf(friends), idsOf(groups)]).toEqual([[1], [1]]);

  for (const list of [friends, groups]) list.setQuery("unbound", "", "lastContactDesc");
  void friends.reload();
  expect([idsOf(friends), friends.total]).toEqual([[], 5]);
  expect([idsOf(groups), groups.total]).toEqual([[], 0]);
});

it.each<Kind>(["friends", "groups"])(
  "in the demo, %s that were bound move to the other tab",
  async (kind) => {
    const contactType = kind === "groups" ? 2 : 1;
    const demo = new DemoOverlays();
    demo.bind(1, 41, contactType, { wxContactId: 1, contactType, name: "新款" });
    const unbound = listOf(kind, "unbound", { demo, ...serverWith(41, kind) });
    const bound = listOf(kind, "bound", { demo, ...serverWith(0, kind) });
    await Promise.all([unbound.refresh(), bound.refresh()]);
    while (unbound.offersMore) await unbound.loadMore();
    expect([unbound.total, idsOf(unbound)]).toEqual([
      40,
      Array.from({ length: 40 }, (_, n) => n + 2),
    ]);
    if (kind === "friends") expect(unbound).toMatchObject({ boundCount: 50, unboundCount: 40 });
    expect([bound.total, bound.offersMore, bound.listData[0]?.name]).toEqual([1, false, "新款"]);
  },
);
