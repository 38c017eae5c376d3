/*
 * Tests binding and unbinding from the stores down to a local backend, along with the helpers for
 * conflicts and card texts. Most cases start the app against a fresh world, run one write, and
 * then compare three things: what the server holds, which toast is shown and what `CommonStore`
 * tells the other screens. Server faults are injected per path to tell a refusal from a lost
 * answer. The demo and the partner's service are passed in as dependencies.
 */
import { describe, expect, it, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { requireSuccess } from "@/core/reading/success";
import { CommonStore } from "@/session/commonStore";
import { DemoOverlays } from "@/session/demo/DemoOverlayStore";
import { startLocalApp } from "@/testing/localApp";
import { logLines } from "@/testing/logLines";
import { createBackend } from "../../../../server/backend";
import { bind, bindingsOf } from "../../../../server/world/bindings";
import { addContact } from "../../../../server/world/contacts";
import { addCustomer } from "../../../../server/world/customers";
import { deviceOf, PHONES, sessionOf } from "../../../../server/world/sessions";
import { BindStore } from "./BindStore";
import { BoundCustomersStore } from "./BoundCustomersStore";
import { isBindConflictError } from "./bindConflict";
import { CustomerBinding } from "./CustomerBinding";
import { readContactParams } from "./contactParams";
import { fmtLastOrder, maskMobile, saleAmount } from "./customerSale";

// Replaces the tracker with automatic mocks, so the binds here record no usage.
vi.mock("@/core/usage/usageTracker");

const CREATE = "/api/workphone/contact-bind/create";
const UNBIND = "/api/workphone/contact-bind/unbind";

/**
 * Starts a backend with a new contact that belongs to the staff member of the given phone.
 * `newShop` adds a customer for the same staff member at each call.
 */
async function withFriend(phoneSn: string = PHONES.first) {
  const server = await startLocalApp(createBackend(), phoneSn);
  const { world } = server;
  const { staffId } = deviceOf(world, phoneSn);
  const friend = addContact(world, { staffId, nickname: "新好友" });
  const newShop = () => addCustomer(world, { staffId, name: "新店" });
  // `CommonStore` is shared by all tests in this file. Without the reset, `stamp` could report the
  // bind of an earlier one.
  CommonStore.setLastBindUpdateTime(0);
  return { server, world, friend, newShop, wxContactId: friend.wxContactId };
}

/** What the other screens have been told. */
const stamp = () =>
  CommonStore.lastBindChange ?? (CommonStore.lastBindUpdateTime ? "reload" : "none");

it("formats a customer's phone number, last order and amount", () => {
  // Eleven characters are masked in the middle; a ten-digit landline number is shown in full.
  expect(["13912345678", "0201234567", ""].map(maskMobile)).toEqual([
    "139****5678",
    "0201234567",
    "暂无手机号",
  ]);
  // A text that does not start with a date is passed through, and an empty one becomes a dash.
  expect(["2024-03-05 10:00", "三月", ""].map(fmtLastOrder)).toEqual(["24-03-05", "三月", "-"]);
  const amounts = [
    { totalAmount: 0 },
    { totalAmount: 12500.5, currencySymbol: "$" },
    { totalAmount: 9, amountVisible: false },
    {},
  ];
  // Zero is a real amount and differs from a missing one. The hidden amount hides a 9 that is
  // present.
  expect(amounts.map((item) => saleAmount(item).text)).toEqual(["￥0", "$12500.5", "***", "-"]);
});

// The third row shows that `errorCode` wins: -1 is present, so the -10 in `code` is not looked at.
// The others without a code depend on the words of the message, in any letter case.
it.each([
  [{ errorCode: -10 }, true],
  [{ code: -10 }, true],
  [{ errorCode: -1, code: -10 }, false],
  [{ msg: "Duplicate entry" }, true],
  [new Error("请勿重复绑定"), true],
  [new Error("网络未连接"), false],
])("%j is a conflict: %s", (error, is) => expect(isBindConflictError(error)).toBe(is));

it("recognises a conflict that the server names only by a code", () => {
  // The number 1 is not the code for a taken customer, so the word "duplicate" in the message has
  // to survive into the thrown error.
  const refuse = () => requireSuccess({ code: 1, msg: "duplicate_binding" });
  expect(refuse).toThrow(expect.toSatisfy(isBindConflictError));
});

describe("binding", () => {
  // Leaves the demo overlay out and stubs the partner's service unless `needs` overrides them, so
  // binds go to the local backend by default.
  const bindingOf = (params: object, list = new BindStore(1), needs = {}) => {
    const refresh = vi.fn();
    const all = { requestPelmar: vi.fn(), demo: undefined, ...needs };
    return { refresh, binding: new CustomerBinding(readContactParams(params), list, refresh, all) };
  };

  it("says before another bind that the earlier one stays", () => {
    logLines();
    for (const sourceBound of [false, true]) {
      // `sourceBound` is added by hand because `readContactParams` has no field for it.
      const contact = { ...readContactParams({ wxContactId: 7 }), sourceBound };
      new CustomerBinding(contact, new BindStore(1), vi.fn()).confirm({ id: 1, name: "新店" });
    }
    // The log shows asterisks in place of the customer's name, which keeps names out of the
    // expected lines.
    expect(logLines()).toEqual([
      "shown: 提示 确定绑定客户「***」？",
      "shown: 提示 确定绑定客户「***」？原来绑定的客户会保留，可在好友详情里解绑。",
    ]);
  });

  it("sends one of two presses, and reloads after a conflict with its own bind", async () => {
    const { world, friend, newShop, wxContactId } = await withFriend();
    const [one, other] = [{ id: newShop().customerId }, { id: newShop().customerId }];
    const { binding } = bindingOf({ wxContactId, contactType: 2 });
    // The second press comes while the first is still waiting, so just the first customer ends up
    // bound.
    await Promise.all([binding.bind(one), binding.bind(other)]);
    expect(bindingsOf(world, friend)).toMatchObject([{ customerId: one.id }]);
    expect(stamp()).toMatchObject({ wxContactId, bound: true, contactType: 2 });

    // A second binding object has no memory of the first bind, so its request reaches the server
    // and is refused as a duplicate. That exercises the reload of the list and replaces the exact
    // change in `stamp` with "reload".
    const again = bindingOf({ wxContactId });
    await again.binding.bind(one);
    expect(toast.current?.text).toBe("该客户已被绑定，列表已刷新");
    expect(again.refresh).toHaveBeenCalledOnce();
    expect(stamp()).toBe("reload");
  });

  // A refusal with -1 is certain, so nobody is told. Code 500, a connection cut after the request
  // and status 502 leave open whether the bind was stored, so the other screens must reload.
  it.each([
    [{ envelope: { code: -1, msg: "没有权限" } }, "none"],
    [{ envelope: { code: 500, msg: "系统繁忙" } }, "reload"],
    [{ cut: "after" as const }, "reload"],
    [{ status: 502 }, "reload"],
  ])("after %j the other screens are told: %s", async (fault, heard) => {
    const { server, newShop, wxContactId } = await withFriend();
    server.fault(CREATE, fault);
    await bindingOf({ wxContactId }).binding.bind({ id: newShop().customerId });
    expect([toast.current?.kind, stamp()]).toEqual(["text", heard]);
    // A doubtful outcome must not lead to a second request from the app itself.
    expect(server.requests.filter(({ path }) => path === CREATE)).toHaveLength(1);
  });

  it("fails without a contact", async () => {
    await withFriend();
    // The customer id is present, so the missing contact is what stops the bind, before any
    // request is sent.
    await bindingOf({}).binding.bind({ id: 1 });
    expect([toast.current?.text, stamp()]).toEqual(["缺少绑定参数", "none"]);
  });

  it("in the demo only the app remembers a bind, and undoes it without the server", async () => {
    const { server, world, friend, newShop, wxContactId } = await withFriend();
    // Puts the server's session into demo mode as well; it then accepts the bind without storing
    // it, which is why the world stays empty below.
    Object.assign(sessionOf(world, PHONES.first) ?? {}, { isDemo: true });
    const demo = new DemoOverlays();
    await bindingOf({ wxContactId }, undefined, { demo }).binding.bind({
      id: newShop().customerId,
    });
    expect([bindingsOf(world, friend), demo.getMembershipDelta(1).bound]).toEqual([[], 1]);

    const card = demo.getSyntheticBoundCustomer(wxContactId) ?? {};
    // The overlay's card has a negative binding id, so `unbind` takes it out of the overlay and
    // the delta returns from 1 to 0 with no request to the server.
    await new BoundCustomersStore({ wxContactId, boundCustomers: [card] }, demo).unbind(card);
    expect(demo.getMembershipDelta(1).bound).toBe(0);
    expect(server.requests.filter(({ path }) => path === UNBIND)).toEqual([]);
  });

  it("the partner's test build searches and binds persons in its own service", async () => {
    await withFriend();
    const requestPelmar = vi.fn();
    const needs = { isPelmarTestBuild: true, requestPelmar };
    // The first argument decides as well: with 2 the same test build gives an ordinary list.
    expect(new BindStore(2, needs).isPelmar).toBe(false);
    const list = new BindStore(1, needs);
    // Without a phone number this reload asks the service for nothing; the first recorded call
    // below is the search.
    await list.reload();
    // The answers are used up in order: two pages of the search, then three binds. An extra
    // request anywhere would shift them and break the later steps.
    requestPelmar
      .mockResolvedValueOnce({ items: [{ customerId: 5 }], hasNext: true })
      .mockResolvedValueOnce({ items: [{ customerId: 6, customerName: "乙" }] })
      .mockResolvedValueOnce({ bound: false })
      .mockRejectedValueOnce(new Error("该客户已绑定其他好友"))
      .mockResolvedValueOnce({ bound: true });
    list.setSearchKeyword("13912345678");
    await list.reload();
    await list.loadMore();
    // The second page came without `hasNext`, so this call must send nothing.
    await list.loadMore();

    const { binding, refresh } = bindingOf({ wxContactId: 7 }, list, needs);
    await binding.bind({ id: 5 });
    expect([toast.current?.text, stamp()]).toEqual(["Pelmar客户绑定未保存", "none"]);
    // The message reads like a conflict, yet it is shown as it is and the list is not refreshed,
    // because the test service's errors are exempt from the conflict text.
    await binding.bind({ id: 5 });
    expect(toast.current?.text).toBe("该客户已绑定其他好友");
    expect(refresh).not.toHaveBeenCalled();
    await binding.bind({ id: 5 });
    expect(stamp()).toBe("reload");
    // Both customers remain after the successful bind, since this service's path does not delete
    // from the list. A customer without a name gets a substitute.
    expect(list.dataSource.map(({ name }) => name)).toEqual(["未命名客户", "乙"]);
    expect(requestPelmar.mock.calls.slice(0, 3)).toEqual([
      ["customers", { customerPhone: "13912345678", pageNum: 1 }],
      ["customers", { customerPhone: "13912345678", pageNum: 2 }],
      ["bind", { wxContactId: "7", customerId: "5" }],
    ]);
  });

  it("a Pelmar employee who types on never sees the answer to the earlier number", async () => {
    const { newShop } = await withFriend(PHONES.pelmar);
    const { mobile } = newShop();
    const list = new BindStore(1);
    list.setSearchKeyword(mobile);
    const search = list.reload();
    list.setSearchKeyword("139");
    // Returns to the number that the search was started with. Comparing keywords would let the old
    // answer in; it must be dropped because the text was changed in between.
    list.setSearchKeyword(mobile);
    await search;
    expect([list.dataSource, list.pelmarSearched]).toEqual([[], false]);
  });
});

describe("unbinding", () => {
  // Seeds the bindings directly in the server's world and hands the resulting cards to the store,
  // as the friend detail would. Without `boundCount` the store assumes that the list is complete.
  async function withBindings(count: number, boundCount?: number) {
    const app = await withFriend();
    const boundCustomers = Array.from({ length: count }, () =>
      bind(app.world, app.friend, app.newShop()),
    );
    const params = { wxContactId: app.wxContactId, boundCustomers, boundCount };
    return { ...app, store: new BoundCustomersStore(params) };
  }

  // In the last row 3 counted minus 1 listed leaves 2 unlisted, so the contact stays bound
  // although the list becomes empty. In the first row nothing is left and it becomes unbound.
  it.each([
    [1, undefined, false],
    [2, undefined, true],
    [1, 3, true],
  ])(
    "one of %d listed customers (%s counted) leaves the contact bound: %s",
    async (listed, counted, bound) => {
      const { store } = await withBindings(listed, counted);
      await store.unbind(store.customers[0] ?? {});
      expect(store.customers).toHaveLength(listed - 1);
      expect(stamp()).toMatchObject({ bound });
    },
  );

  it("in the demo only the app remembers that the server's binding was undone", async () => {
    const { world, friend, newShop, wxContactId } = await withFriend();
    Object.assign(sessionOf(world, PHONES.first) ?? {}, { isDemo: true });
    const [card, demo] = [bind(world, friend, newShop()), new DemoOverlays()];
    // This card comes from the server, so its id is not negative and the request is sent. The demo
    // session keeps the binding; the overlay alone records -1 and hides the customer.
    await new BoundCustomersStore({ wxContactId, boundCustomers: [card] }, demo).unbind(card);
    expect([bindingsOf(world, friend), demo.getMembershipDelta(1).bound]).toEqual([[card], -1]);
    expect(demo.unboundCustomerIds.has(card.customerId)).toBe(true);
  });

  // Both faults look like failures to the write; the reading afterwards tells them apart. After
  // the refusal both bindings are still there, while the cut connection hid an unbind that had
  // worked.
  it.each([
    ["was refused", { envelope: { code: -1, msg: "没有权限" } }, /^没有权限$/, 2],
    ["took effect without an answer", { cut: "after" as const }, /^已解绑$/, 1],
  ])("that %s ends with the remaining bindings on screen", async (_what, fault, text, left) => {
    const { server, store } = await withBindings(2);
    server.fault(UNBIND, fault);
    await store.unbind(store.customers[0] ?? {});
    expect(stamp()).toBe("reload");
    // Polls because `unbind` resolves before the second reading has finished.
    await expect.poll(() => toast.current?.text).toMatch(text);
    expect(store.customers).toHaveLength(left);
  });
});
