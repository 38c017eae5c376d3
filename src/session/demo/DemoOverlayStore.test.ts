import { expect, test } from "vitest";
import { DemoOverlays } from "./DemoOverlayStore";

const group = { wxContactId: "g1", contactType: 2, name: "批发群", bound: false };

test("binds of the demo have ids of their own until the account changes", () => {
  const demo = new DemoOverlays();
  demo.unbind(42);
  demo.unbindByCustomerId(7);
  expect([demo.unboundWxIds.has(42), demo.unboundCustomerIds.has(7)]).toEqual([true, true]);
  const ids = [demo.bind(42, 7, 1, undefined, false, { customerName: "王姐" }), demo.bind("43", 8)];
  expect(ids).toEqual([-1, -2]);
  expect([demo.unboundWxIds.has(42), demo.unboundCustomerIds.has(7)]).toEqual([false, false]);

  expect(demo.getBind("42")?.customerId).toBe(7);
  expect(demo.getMembership("42")?.bound).toBe(true);
  expect(demo.getBindByCustomerId(8)?.bindId).toBe(-2);
  const card = { customerName: "王姐", customerWxBindId: -1 };
  expect(demo.getSyntheticBoundCustomer(42)).toMatchObject(card);
  expect(demo.getSyntheticBoundCustomer("43")?.customerName).toBe("演示客户");

  demo.completeTask(undefined);
  demo.completeTask("t1");
  expect(demo.isTaskCompleted("t1")).toBe(true);
  demo.reset();
  expect([demo.isTaskCompleted("t1"), demo.getBind(42), demo.bind(1, 1)]).toEqual([
    false,
    undefined,
    -1,
  ]);
});

test("counts change only by what differs from the server, so an undone bind changes none", () => {
  const demo = new DemoOverlays();
  const bindId = demo.bind("g1", 7, 2, group);
  expect(demo.getMembershipDelta(2)).toEqual({ bound: 1, unbound: -1 });
  expect(demo.getMembershipDelta(1)).toEqual({ bound: 0, unbound: 0 });
  demo.undoBindByBindId(bindId);
  expect(demo.getMembership("g1")).toMatchObject({ bound: false, sourceBound: false });
  expect(demo.getMembershipDelta(2)).toEqual({ bound: 0, unbound: 0 });
  demo.unbind(42);
  expect(demo.getMembershipDelta()).toEqual({ bound: -1, unbound: 1 });
});

test("only the demo's own binds can be removed here", () => {
  const demo = new DemoOverlays();
  const bindId = demo.bind(42, 7);
  for (const other of [0, 5, "-1", undefined]) {
    expect(demo.removeSyntheticBindByBindId(other)).toBeUndefined();
  }
  expect(demo.removeSyntheticBindByBindId(bindId)).toMatchObject({
    wxContactId: 42,
    customerId: 7,
  });
  expect(demo.getBind(42)).toBeUndefined();
  expect(demo.getMembership(42)?.bound).toBe(true);
});

test("a list shows the demo's changes; contacts that it lacks come last", () => {
  const demo = new DemoOverlays();
  demo.bind("g1", 7, 2, group);
  demo.bind(4, 8, 1, { wxContactId: 4, name: "王姐", wxAccount: "Wang88" });
  demo.setMembership(2, false, 1, undefined, true);
  demo.setMembership(3, true);
  const rows = [
    { wxContactId: 1, bound: true },
    { wxContactId: "2", bound: true },
    { wxContactId: "g2", contactType: 2, bound: true },
    { wxContactId: undefined, bound: true },
  ];
  const ids = (filter: string, type?: number, keyword?: string) =>
    demo.applyMembershipToList(rows, filter, type, keyword).map(({ wxContactId }) => wxContactId);
  expect(ids("all")).toEqual([1, "2", 4]);
  expect(ids("bound")).toEqual([1, 4]);
  expect(ids("unbound")).toEqual(["2"]);
  expect(ids("bound", 2)).toEqual(["g2", "g1"]);
  expect(ids("unbound", 2)).toEqual([]);
  for (const [keyword, found] of Object.entries({ 王: 1, wang8: 1, 李: 0 })) {
    expect([ids("bound", 1, keyword).length - 1, keyword]).toEqual([found, keyword]);
    expect(demo.getMembershipDelta(1, keyword)).toEqual({ bound: found, unbound: 0 - found });
  }
  demo.forgetContact(4);
  expect(ids("bound")).toEqual([1]);
  expect(demo.applyMembershipToList(undefined, "all", 2)).toEqual([
    expect.objectContaining({ wxContactId: "g1", name: "批发群", contactType: 2, bound: true }),
  ]);
});
