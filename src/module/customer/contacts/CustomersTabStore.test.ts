/*
 * Drives a real CustomersTabStore against a local server and checks two things: which list
 * requests it sends, and which rows it then has. Each test gets its own server, clock and store
 * from openTab, where the first load has already ended. The store and the change stamps share that
 * clock, so a test makes a list old by moving the clock. Requests are read through asked, which
 * waits for quiet and reports only what is new since its last call, so a skipped call leaves its
 * requests for the next one.
 */
import { autorun } from "mobx";
import { describe, expect, it, onTestFinished, vi } from "vitest";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { UsageFeature } from "@/core/usage/usageFeature";
import { ChangeStamps } from "@/session/changeStamps";
import { startLocalApp } from "@/testing/localApp";
import { bind, bindingsOf } from "../../../../server/world/bindings";
import { addContact, type Contact, findContact } from "../../../../server/world/contacts";
import { addCustomer } from "../../../../server/world/customers";
import { deviceOf, PHONES } from "../../../../server/world/sessions";
import type { ContactIdentity } from "../identity/contactIdentity";
import { CustomersTabStore } from "./CustomersTabStore";
import { customerRowKey } from "./customerRows";
import type { CustomersListRequest, GroupCustomerFilter } from "./customersList";

const LIST = "/api/workphone/tab/customers/list";
const DECISION = "/api/workphone/wx-friend/colleague-decision";
/**
 * An answer that arrives but refuses the request; its msg is the text expected in the alerts.
 */
const REFUSAL = { envelope: { code: -5, msg: "系统繁忙" } };
/**
 * A full reload of the unbound tab, in the order of the requests. The supplier label 物流 is absent
 * because it has no contacts here.
 */
const UNBOUND_REFRESH = ["unbound", "groups", "colleague", "面料", "辅料", "加工厂", "peer"];

/** The tab after its first focus, against the local server. */
async function openTab(first: GroupCustomerFilter = "bound") {
  const server = await startLocalApp();
  const { world } = server;
  const { staffId } = deviceOf(world, PHONES.first);
  const clock = { now: 1000 };
  // Every reading moves the clock on by one, so two stamps are never equal. The store notices a
  // change by comparing stamps and would miss an equal one.
  const stamps = new ChangeStamps(() => ++clock.now);
  const alert = vi.fn();
  // The fixed "use" is the operation that must come back in each trackResult call.
  const usage = { trackUse: vi.fn(), trackResultUse: vi.fn(() => "use"), trackResult: vi.fn() };
  // Without a request function of its own, the store starts on the bound tab and can mark
  // colleagues.
  const tab = new CustomersTabStore(undefined, { now: () => clock.now, stamps, alert, usage });
  onTestFinished(() => tab.dispose());
  const { sections } = tab;

  const keys = () => sections.rows.map(customerRowKey);
  // How many list requests earlier calls of asked have already reported.
  let read = 0;
  /** Waits until nothing loads, and names the sections asked for since the last time. */
  async function asked(): Promise<string[]> {
    // Tries again every 2 ms until all three checks pass, and fails with the last error after 4
    // seconds.
    await vi.waitFor(
      () => {
        expect(sections.refreshState).not.toBe(RefreshState.HeaderRefreshing);
        expect([sections.friends.isBusy, sections.groups.isBusy]).toEqual([false, false]);
        expect(keys().filter((key) => key.includes("loading"))).toEqual([]);
      },
      { interval: 2, timeout: 4000 },
    );
    const bodies = server.requests.filter(({ path }) => path === LIST).map(({ body }) => body);
    const fresh = bodies.slice(read) as CustomersListRequest[];
    read = bodies.length;
    // A supplier request is named by its label and the rest by their filter, so 面料 and "unbound"
    // can stand in one list.
    return fresh.map((one) => (one.tab === "group" ? "groups" : (one.identityLabel ?? one.filter)));
  }

  // focus returns the function that ends its reaction to binds; away needs it to leave the tab.
  let blur = tab.focus();
  // The first load has to end here, or the switch would overtake it and its requests would count
  // as part of the opening.
  await asked();
  // Switching to "bound" sends nothing, since that tab is already chosen.
  tab.switchTab(first);
  const opening = await asked();
  return {
    ...{ server, world, staffId, clock, stamps, alert, usage, tab, sections, keys, asked, opening },
    /** Leaves the tab, lets something happen, and comes back. */
    away(meanwhile: () => void = () => {}) {
      // The reaction ends before anything happens, so the store learns of the change from the next
      // focus and not at once.
      blur();
      meanwhile();
      blur = tab.focus();
      return asked();
    },
    // Changes the server's world and also sets the stamp: the first makes later answers agree, the
    // second tells the store.
    bindElsewhere({ wxContactId = "", contactType }: ContactIdentity = {}) {
      const contact = findContact(world, wxContactId) as Contact;
      bind(world, contact, addCustomer(world, { staffId, name: "新店" }));
      stamps.setBindChanged(wxContactId, true, contactType);
    },
    // Sets the keyword on the friends directly, because tab.type would already start a search for
    // an empty text.
    search(keyword: string) {
      sections.friends.setSearchKeyword(keyword);
      tab.search();
      return asked();
    },
  };
}

describe("loading", () => {
  it("asks for suppliers and peers after the friends, and only when open and not empty", async () => {
    const { tab, opening, asked, keys } = await openTab("unbound");
    expect(opening).toEqual(UNBOUND_REFRESH);
    expect(keys()).toContain("state:supplier-empty:物流");

    // Both are closed before the sort changes, so the reload skips them. Opening them again then
    // asks for each, as their contacts belong to the old order.
    tab.toggle({ section: "supplier", label: "面料" });
    tab.toggle({ section: "peer" });
    tab.toggleSort();
    expect(await asked()).toEqual(["unbound", "groups", "colleague", "辅料", "加工厂"]);
    tab.toggle({ section: "supplier", label: "面料" });
    tab.toggle({ section: "peer" });
    expect(await asked()).toEqual(["面料", "peer"]);
  });

  it("alerts when the friends fail; a failed section waits for its own retry", async () => {
    const { server, tab, sections, asked, keys, alert } = await openTab("unbound");
    // One refusal each for the friends, the groups and the colleagues. No supplier or peer request
    // follows, because the friends failed.
    for (let n = 0; n < 3; n += 1) server.fault(LIST, REFUSAL);
    expect(await tab.refreshAll()).toBe(false);
    expect(await asked()).toEqual(["unbound", "groups", "colleague"]);
    // Three sections failed, but only the friends raise an alert; the others show it in their
    // header or a row.
    expect(alert.mock.calls).toEqual([["系统繁忙"]]);
    expect(sections.rows[0]).toMatchObject({ failed: true });
    expect(keys()).toContain("state:colleague-error");

    await sections.retry({ section: "colleague" });
    await sections.retry({ section: "group" });
    expect(await asked()).toEqual(["colleague", "groups"]);
    expect(keys()).not.toContain("state:colleague-error");
    expect(sections.rows[0]).toMatchObject({ failed: false });
  });

  it("a failed pull keeps the friends, and a failed search can be tried again", async () => {
    const { server, tab, sections, keys, search } = await openTab();
    const before = keys();
    // A lasting fault refuses every list request until end is called.
    const failure = server.fault(LIST, { ...REFUSAL, lasting: true });
    await tab.refreshAll();
    expect(keys()).toEqual(before);
    // Unlike a failed pull, a failed search has no rows that fit the new query, so the error takes
    // their place.
    await search("芳");
    expect(keys().at(-1)).toBe("state:friend-error");

    failure.end();
    await sections.retry({ section: "friend" });
    expect(keys().at(-1)).toMatch(/^friend:/);
  });

  it("loads a section's next page when its row is seen, and retries just that page", async () => {
    const { server, world, staffId, tab, sections, asked, keys } = await openTab("unbound");
    // With 20 contacts to a page, 45 peers need at least three pages: one to fail and be retried,
    // and one more for the end of the test.
    for (let n = 0; n < 45; n += 1)
      addContact(world, { staffId, nickname: "同行", identityKind: "PEER" });
    tab.toggleSort();
    await asked();
    server.fault(LIST, REFUSAL);
    const inView = sections.rows.slice(-3);
    // The same rows are reported twice, yet only one request may go out.
    sections.showViewable(inView);
    sections.showViewable(inView);
    expect([await asked(), keys().at(-1)]).toEqual([["peer"], "state:peer-error"]);
    await sections.retry({ section: "peer" });
    expect(keys().filter((key) => key.startsWith("peer:")).length).toBeGreaterThan(25);
    expect(await asked()).toEqual(["peer"]);

    const end = sections.rows.slice(-1);
    // The row is seen, leaves and is seen again while its page is still loading, which must not
    // ask for that page twice.
    for (const seen of [end, [], end]) sections.showViewable(seen);
    expect(await asked()).toEqual(["peer"]);
  });

  it("loads nothing at the list's end for friends that nobody sees", async () => {
    const { server, tab, sections, asked, search, alert } = await openTab();
    // Closes the friends, so reaching the end of the list has nothing to load.
    tab.toggle({ section: "friend" });
    await sections.loadAtEnd();
    expect(await asked()).toEqual([]);

    tab.toggle({ section: "friend" });
    server.fault(LIST, REFUSAL);
    await sections.loadAtEnd();
    expect([sections.refreshState, alert.mock.calls]).toEqual([
      RefreshState.Failure,
      [["系统繁忙"]],
    ]);

    // A search without a match has no next page, and reaching its end also clears the earlier
    // failure.
    await search("没有这个人");
    await sections.loadAtEnd();
    expect([await asked(), sections.refreshState]).toEqual([[], RefreshState.Idle]);
  });

  it("an emptied search field gives the whole list back", async () => {
    const { tab, sections, asked, search } = await openTab();
    const all = sections.friends.total;
    await search("没有这个人");
    expect(sections.friends.total).toBe(0);
    // Goes through type, which starts the search by itself once the text is empty.
    tab.type("");
    await asked();
    expect(sections.friends.total).toBe(all);
  });

  it("a search opens the groups that it finds, until the user closes them", async () => {
    const { tab, sections, search, asked } = await openTab("unbound");
    // The first row is the header of the groups, so a second row of that section means that it is
    // open.
    const isOpen = () => sections.rows[1]?.section === "group";
    expect(isOpen()).toBe(false);
    await search("新款群");
    expect(isOpen()).toBe(true);
    tab.toggle({ section: "group" });
    // Another sort reloads the same search and must not reopen what the user closed. Only a new
    // search does, as the next steps show.
    tab.toggleSort();
    await asked();
    expect(isOpen()).toBe(false);
    await search("");
    await search("新款群");
    expect(isOpen()).toBe(true);

    tab.switchTab("bound");
    await asked();
    expect([isOpen(), sections.friends.searchKeyword]).toEqual([false, ""]);
  });

  it("reports usage for what changes the list, and an overtaken load as failed", async () => {
    const { tab, usage, search } = await openTab();
    // The keyword is unchanged, so nothing is sent and no usage is reported.
    expect(await search("")).toEqual([]);
    // Not awaited, so the search overtakes this load. Its result is the false one, between the
    // first visit and the search.
    tab.switchTab("unbound");
    await search("芳");
    await vi.waitFor(() => expect(usage.trackResult).toHaveBeenCalledTimes(3));
    expect(usage.trackUse.mock.calls).toEqual([[UsageFeature.CUSTOMER_SECTION]]);
    expect(usage.trackResult.mock.calls).toEqual([
      [UsageFeature.CUSTOMER_TAB, "use", true],
      [UsageFeature.CUSTOMER_TAB, "use", false],
      [UsageFeature.CUSTOMER_SEARCH, "use", true],
    ]);
  });
});

describe("coming back", () => {
  it("reloads after more than a minute, but not on the way back from a contact", async () => {
    const { tab, sections, clock, away } = await openTab();
    // Exactly 60,000 ms is not yet old, because the store asks for more than the limit; one more
    // makes it so.
    clock.now += 60_000;
    expect(await away()).toEqual([]);
    clock.now += 1;
    // Opening a contact excuses only the next return. The visit after that finds the same old list
    // and reloads it.
    tab.openDetail(sections.friends.listData[0] as ContactIdentity, undefined);
    expect(await away()).toEqual([]);
    expect(await away()).toEqual(["bound", "groups"]);
    // The phone's clock is set back.
    clock.now -= 60_001;
    // The age is taken without its sign, so a last load that lies 60,001 ms in the future counts
    // as old too.
    expect(await away()).toEqual(["bound", "groups"]);
  });

  it("applies a single bind without a reload, also while the tab is open", async () => {
    const { sections, away, asked, bindElsewhere } = await openTab("unbound");
    const { friends, groups } = sections;
    const { boundCount, unboundCount, listData } = friends;
    // The first bind is found on coming back, the second by the reaction while the tab has focus.
    // Both are patched in without a request.
    expect(await away(() => bindElsewhere(listData[0]))).toEqual([]);
    bindElsewhere(listData[1]);
    expect(await asked()).toEqual([]);
    expect(friends.listData).toEqual(listData.slice(2));
    // Each bind moves one friend from one count to the other, hence 2 up and 2 down.
    expect(friends).toMatchObject({ boundCount: boundCount + 2, unboundCount: unboundCount - 2 });

    const { total } = groups;
    // The contact's type decides which list is patched, so here only the groups shrink.
    expect(await away(() => bindElsewhere(groups.listData[0]))).toEqual([]);
    expect(groups.total).toBe(total - 1);
  });

  it("reloads what it can't patch", async () => {
    const { sections, stamps, away, bindElsewhere } = await openTab("unbound");
    const [first, second] = sections.friends.listData;
    // Only the last change is known. Its previous time is that of the first bind and not the one
    // the store has seen, so the store has to reload.
    const bindBoth = () => [first, second].forEach(bindElsewhere);
    expect(await away(bindBoth)).toEqual(UNBOUND_REFRESH);
    // This friend has already left the unbound list, so there is no row to patch.
    expect(await away(() => bindElsewhere(first))).toEqual(UNBOUND_REFRESH);
    expect(await away(() => stamps.setLastBindUpdateTime())).toEqual(UNBOUND_REFRESH);
    expect(await away(() => stamps.setLastColleagueUpdateTime())).toEqual(UNBOUND_REFRESH);
    // An unknown contact of type 2 is a group, so only the groups are loaded again.
    expect(await away(() => stamps.setBindChanged(1, false, 2))).toEqual(["groups"]);
  });
});

describe("a reload that nobody asked for", () => {
  it("keeps the rows and loads as many pages as each section shows", async () => {
    const { world, staffId, tab, sections, stamps, clock, keys, asked, away } =
      await openTab("unbound");
    // Enough for a second page of friends and of peers, which the loop below then loads.
    for (let n = 0; n < 25; n += 1) {
      addContact(world, { staffId, nickname: "新朋友" });
      addContact(world, { staffId, nickname: "同行", identityKind: "PEER" });
    }
    await tab.refreshAll();
    await asked();
    for (const section of ["friend", "peer"] as const) await sections.loadNextPage({ section });
    const { length } = keys();
    const seen: string[][] = [];
    // Records the rows after every change, so that even a brief loss of rows during a reload shows
    // up in the minimum below.
    onTestFinished(autorun(() => seen.push(keys())));

    // Index 30 lies on the second page, which a reload of the first page alone would drop.
    const friend = sections.friends.listData[30] as ContactIdentity;
    await tab.colleagueDecisions.decide(friend, "MARK");
    await asked();
    expect(keys()).toContain(`colleague:${friend.wxContactId}`);
    await away(() => stamps.setLastBindUpdateTime());
    clock.now += 60_001;
    await away();
    expect(sections.friends.listData).toHaveLength(40);
    expect(Math.min(...seen.map((rows) => rows.length))).toBe(length);
    // This section was read to its end, so a row for its load would move those below.
    expect(seen.flat()).not.toContain("state:colleague-loading");

    // A pull by the user doesn't keep the place: two pages of 20 go back to one.
    await tab.refreshAll();
    expect(sections.friends.listData).toHaveLength(20);
  });

  it("has no friend under 未绑定好友 who was bound before it or is bound while it runs", async () => {
    const { server, sections, clock, asked, away, bindElsewhere } = await openTab("unbound");
    const [first, second] = sections.friends.listData;
    // Holds the answers back, so that the test can act while the reload is running.
    const slow = server.fault(LIST, { hold: true, lasting: true });
    // Not awaited, as it ends only after the answers. Leaving, binding and coming back still
    // happen at once, so the next check sees the patched list.
    const isBack = away(() => {
      bindElsewhere(first);
      clock.now += 60_001;
    });
    expect(sections.friends.listData).not.toContain(first);
    // The second friend must be bound after the reload has been sent, when its answer can no
    // longer be counted on to know of it.
    await vi.waitFor(() => expect(slow.hits).toBeGreaterThan(0));
    bindElsewhere(second);
    expect(sections.friends.listData).not.toContain(second);
    slow.end();
    slow.release();
    await isBack;
    await asked();
    // Compares by value, because contacts from a reload are new objects and a check by identity
    // would miss them.
    for (const friend of [first, second])
      expect(sections.friends.listData).not.toContainEqual(friend);
  });

  it("keeps the rows also when it fails, and a section can be tried again", async () => {
    const { server, tab, sections, keys, alert } = await openTab("unbound");
    const before = keys();
    const friend = sections.friends.listData[3] as ContactIdentity;
    const failure = server.fault(LIST, { ...REFUSAL, lasting: true });
    await tab.colleagueDecisions.decide(friend, "MARK");
    // Only the list requests fail. The mark itself succeeds and says so, while the reload after it
    // raises the alert.
    expect([toast.current?.text, alert.mock.calls]).toEqual(["已标记为同事", [["系统繁忙"]]]);
    // Every earlier row must remain, but more may appear, such as the colleagues' error row.
    expect(keys()).toEqual(expect.arrayContaining(before));

    failure.end();
    expect(keys()).toContain("state:colleague-error");
    await sections.retry({ section: "colleague" });
    expect(keys()).toContain(`colleague:${friend.wxContactId}`);
    expect(keys()).not.toContain("state:colleague-error");
  });
});

describe("marking a colleague", () => {
  it("is sent once, ends the bindings and reloads once", async () => {
    const { server, world, tab, sections, usage, asked, away } = await openTab();
    const friend = sections.friends.listData[0] as ContactIdentity;
    // The second call comes while the first is still being sent, and must not reach the server.
    await Promise.all([1, 2].map(() => tab.colleagueDecisions.decide(friend, "MARK")));
    // Every operation that was started has also been reported as finished.
    expect(usage.trackResultUse.mock.calls).toHaveLength(usage.trackResult.mock.calls.length);
    expect(server.requests.filter(({ path }) => path === DECISION)).toHaveLength(1);
    expect(bindingsOf(world, findContact(world, friend.wxContactId ?? "") as Contact)).toEqual([]);
    expect(toast.current?.text).toBe("已标记为同事");
    // The reload after the mark notes the new stamp as seen, so the next visit has no reason for
    // another.
    expect([await asked(), await away()]).toEqual([["bound", "groups"], []]);
  });

  // After a refusal the store knows that nothing changed. With the answer cut off it can't tell,
  // so it sets the colleague stamp, and the next visit reloads.
  it.each([
    ["a refusal changes nothing", REFUSAL, []],
    ["a lost answer reloads at the next visit", { cut: "after" as const }, ["bound", "groups"]],
  ])("%s", async (_name, fault, reloads) => {
    const { server, tab, sections, away } = await openTab();
    const friend = sections.friends.listData[0] as ContactIdentity;
    server.fault(DECISION, fault);
    await tab.colleagueDecisions.decide(friend, "MARK");
    expect(toast.current?.kind).toBe("text");
    // The friend must be free again after a failure, or the row would stay busy.
    expect(tab.colleagueDecisions.isSubmitting(friend)).toBe(false);
    expect(await away()).toEqual(reloads);
  });
});
