/*
 * Plays visits to the detail screen with a real store and real change stamps, while the test
 * decides when each load ends and with what. Usage events are gathered in a list, so their order
 * can be compared as well as their number.
 */
import { expect, it } from "vitest";
import type { WxFriendDetailData } from "@/session/api/bff/friends";
import { ChangeStamps } from "@/session/changeStamps";
import { DetailVisit } from "./DetailVisit";
import { WxFriendDetailStore } from "./WxFriendDetailStore";

const params = { wxContactId: 42 };
const bound = { bindingStatus: { bound: true } };

function openDetail() {
  const stamps = new ChangeStamps();
  const usage: string[] = [];
  // One resolver for each load, in the order they were asked: index 0 is the opening.
  const asked: ((outcome: WxFriendDetailData | Error) => void)[] = [];
  const store = new WxFriendDetailStore(42, async () => {
    const data = await new Promise<WxFriendDetailData | Error>((resolve) => asked.push(resolve));
    if (data instanceof Error) throw data;
    return { data };
  });
  const visit = new DetailVisit({
    bindStamp: () => stamps.lastBindUpdateTime,
    trackUse: (feature) => void usage.push(feature),
    trackResultUse: () => String(usage.push("use")),
    trackResult: (_feature, _operation, success) => void usage.push(success ? "ok" : "failed"),
  });
  const retry = () => void visit.open(store, params);
  const focus = () => visit.focus(store, params);
  // Opens before the focus in the return value. The stamp hasn't changed since the visit was
  // created, so that focus starts no second load.
  retry();
  const end = (load: number, outcome: WxFriendDetailData | Error) => {
    asked[load]?.(outcome);
    // A timer runs after the pending promise callbacks, so store and visit have dealt with the
    // outcome by then.
    return new Promise((resolve) => setTimeout(resolve));
  };
  return { store, stamps, usage, asked, end, retry, focus, leave: focus() };
}

it.each([{}, new Error("网络异常")])(
  "lets no older load (%s) win over a newer one",
  async (old) => {
    const { store, stamps, end } = openDetail();
    // Starts load 1 while load 0 is still open; load 0 then ends last and must change nothing.
    stamps.setBindChanged(42, true);
    await end(1, bound);
    await end(0, old);
    expect(store).toMatchObject({ bound: true, loadFailed: false });
  },
);

it("reloads for a change of bindings, on return or while it has focus", async () => {
  const { store, stamps, asked, end, focus, leave } = openDetail();
  await end(0, bound);
  leave();
  // Focuses and leaves at once: an unchanged stamp loads nothing. Neither does the colleague
  // stamp, or a bind stamp set while the screen is away; the next focus notices the latter.
  focus()();
  stamps.setLastColleagueUpdateTime();
  stamps.setLastBindUpdateTime(1);
  expect(asked).toHaveLength(1);
  focus();
  expect(asked).toHaveLength(2);
  stamps.setLastBindUpdateTime(2);
  await end(2, new Error("网络异常"));
  expect(store).toMatchObject({ detail: null, loadFailed: true });
});

it("reports the opening and each retry as usage, and the profile once", async () => {
  const { stamps, usage, end, retry } = openDetail();
  await end(0, new Error("网络异常"));
  retry();
  await end(1, {});
  stamps.setLastBindUpdateTime(1);
  await end(2, bound);
  // The reload after the stamp adds no use and no result, since only open reports them. Two loads
  // brought a record, yet the profile stands here once.
  expect(usage).toEqual(["use", "failed", "use", "ok", "employee.friend_profile"]);
});

it("reports no profile for a group, and no result of a load that ends under another screen", async () => {
  const group = openDetail();
  await group.end(0, { contactType: 2 });
  expect(group.usage).toEqual(["use", "ok"]);

  const { store, usage, end, leave } = openDetail();
  leave();
  await end(0, bound);
  // The store still takes the record after leaving; only the result and the profile go unreported.
  expect([store.bound, usage]).toEqual([true, ["use"]]);
});
