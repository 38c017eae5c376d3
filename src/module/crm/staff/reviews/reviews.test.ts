/*
 * Tests the three stores behind the review screens: the list with its scopes and filters, the
 * sheet that sends a text for a review, and the form for a new one. The list and the form run
 * against a local server started for the test, while the sheet gets a held call that ends only
 * when the test answers or fails it. That lets the tests act between a request and its answer,
 * where double sends, lost input and late answers have to be handled.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { alert } from "@/component/alert/AppAlert";
import { saveCopiedStaff } from "@/component/select/copiedStaff";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { appStorage, STORAGE_KEY } from "@/core/storage/appStorage";
import { raiseLoginCount } from "@/core/storage/login";
import { EReviewStatusType, EReviewTabState } from "@/session/enums/staffReview";
import { heldCall } from "@/testing/heldCall";
import { startLocalApp } from "@/testing/localApp";
import { PHONES } from "../../../../../server/world/sessions";
import { reviewsOf } from "../../../../../server/world/staff/reviews";
import { ReviewActions } from "./ReviewActions";
import { ReviewFormStore } from "./ReviewFormStore";
import { ReviewRecordListStore } from "./ReviewRecordListStore";
import { readScope } from "./scopes";

// Replaces `alert` by a mock that shows nothing and records its calls.
vi.mock("@/component/alert/AppAlert");

const { MY, RECEIVE, TEAM, NOT_SUBMIT } = EReviewStatusType;

afterEach(() => {
  // Clearing forgets the calls of the mocked `alert`, which two cases each expect exactly once;
  // restoring gives `getCurrentRouteKey` its real body back. The toast is shared by the tests too,
  // and some expect none to be showing.
  vi.clearAllMocks();
  vi.restoreAllMocks();
  toast.show("");
});

describe("the list", () => {
  test.each([
    ["first", TEAM, "我的 抄送 团队 未提交", ["时间", "时间部门员工", "时间部门员工"]],
    ["seller", MY, "我的 抄送 未提交", ["时间", "时间员工", "时间"]],
  ] as const)("what the %s phone starts on and is offered", async (phone, scope, tabs, filters) => {
    // Only a manager is offered 团队, so the tabs also show which role each phone has.
    await startLocalApp(undefined, PHONES[phone]);
    const store = new ReviewRecordListStore();
    expect(store.formData()).toEqual({ statusType: scope, reviewType: "" });
    expect(store.pageTabItems.map(({ item }) => item.title).join(" ")).toBe(tabs);
    const offered = [MY, RECEIVE, NOT_SUBMIT].map((one) => {
      store.setScope(one);
      return store.filterItems.map(({ title }) => title).join("");
    });
    expect(offered).toEqual(filters);
  });

  test("a scope drops the filters and the kind that it doesn't offer, but not at opening", async () => {
    await startLocalApp();
    const filterData = { staffId: 2, staffName: "陈志强", depId: 111, depName: "东门女装组" };
    const tabState = EReviewTabState.REVIEW;
    const store = new ReviewRecordListStore({ statusType: MY, tabState, filterData });
    // MY offers neither 部门 nor 员工, yet the opener's preset is kept here. Only a change of scope
    // drops such fields.
    expect(store.formData()).toEqual({ ...filterData, statusType: "1", reviewType: "1" });
    store.setScope(NOT_SUBMIT);
    // A manager may filter by department and staff in this scope, so these stay, while the kind 复盘
    // isn't offered for pending reviews and goes back to empty.
    expect(store.formData()).toEqual({ ...filterData, statusType: 4, reviewType: "" });
    store.setFilterData({ ...filterData, createDate: { start: "2026-01-01", end: "" } });
    store.setScope(MY);
    // Back in MY the department and the staff go, but the creation day stays, since 时间 is offered
    // in every scope.
    expect(store.filterData).toEqual({ dateBegin: "2026-01-01", dateEnd: "" });
    expect(store.catchFilterData).toEqual({});
  });

  test("a link's scope is converted to the server's code", () => {
    // The codes are of mixed types: "4" comes back as the number 4, "3" stays a string. An unknown
    // code and a missing one both match no scope.
    expect(["4", "3", "9", undefined].map(readScope)).toEqual([4, "3", undefined, undefined]);
  });
});

describe("the sheet", () => {
  // Gives a sheet whose text for review 7 is already on its way. The send isn't awaited, as it
  // can't end before the test lets `server` answer.
  function opened() {
    const server = heldCall<unknown, never>();
    const send = (...fields: unknown[]) => server.call(fields);
    const listeners = { refreshList: vi.fn(), reloadInPlace: vi.fn(), onFilledIn: vi.fn() };
    const writes = { addComment: send, submitReview: send, urgeReview: send, delete: vi.fn() };
    const actions = new ReviewActions(writes, listeners);
    actions.press(7, "write");
    actions.setText("明天多跑两家");
    void actions.send();
    return { server, actions, remove: writes.delete, ...listeners };
  }

  test("stays closed while its text is being sent, and keeps an unsent text for its review and action", async () => {
    const { server, actions, remove, reloadInPlace, onFilledIn } = opened();
    actions.press(8, "comment");
    expect(actions.sheet).toBeUndefined();
    // The failure releases the sheet for further presses, but the list has nothing new to load.
    await server.fail();
    expect(toast.current?.text).toBe("网络异常");
    expect(reloadInPlace).not.toHaveBeenCalled();

    const offered = (id: number, action: "comment" | "write") => {
      actions.press(id, action);
      return actions.text;
    };
    expect([offered(8, "write"), offered(7, "comment")]).toEqual(["", ""]);
    // Has to be the last press before sending again, because `send` takes the text of the sheet
    // that is open.
    expect(offered(7, "write")).toBe("明天多跑两家");
    void actions.send();
    await server.answer(undefined as never);
    // Both attempts carried the same text, but the list is reloaded, the opener told and the
    // pending review deleted just once.
    expect(server.requests).toEqual(Array(2).fill([7, "明天多跑两家"]));
    expect(offered(7, "write")).toBe("");
    expect(reloadInPlace).toHaveBeenCalledOnce();
    expect(onFilledIn).toHaveBeenCalledOnce();
    expect(remove).toHaveBeenCalledExactlyOnceWith(7);
  });

  test("a list that was left loads nothing, but still reports the review to its opener", async () => {
    const { server, actions, reloadInPlace, onFilledIn } = opened();
    actions.dispose();
    expect(toast.current).toBeNull();
    await server.answer(undefined as never);
    expect(reloadInPlace).not.toHaveBeenCalled();
    expect(onFilledIn).toHaveBeenCalledOnce();
  });
});

describe("the form", () => {
  const SUBMIT = "tq-brivo-staffStandard-review-submitReview";
  // The spaces around the text are deliberate: `sent` looks for exactly this string, so a trimmed
  // text wouldn't be found.
  const content = " 先问需求 ";
  const remembered = () => appStorage.load({ key: STORAGE_KEY.ccUserIds });

  async function opened() {
    const server = await startLocalApp();
    const [, last, chosen] = server.world.staff;
    // The second member is remembered from the start and the third is free to be chosen, so a test
    // can tell which of the two was sent or saved.
    await saveCopiedStaff(String(last?.staffId));
    const submitCallback = vi.fn();
    const form = new ReviewFormStore({ submitCallback });
    form.setContent(content);
    const sent = () => reviewsOf(server.world).filter((one) => one.content === content);
    return { server, form, last, chosen, submitCallback, sent };
  }

  test("is sent once, even if another screen keeps it open, and remembers who got a copy", async () => {
    const { form, last, chosen, submitCallback, sent } = await opened();
    await form.loadRemembered();
    // The second call comes while the first is still running. The choice made after them must
    // change neither the review on its way nor what is remembered.
    const submitting = [form.submit(), form.submit()];
    form.setCopied([chosen]);
    vi.spyOn(NavigationService, "getCurrentRouteKey").mockReturnValue("another screen");
    await Promise.all(submitting);
    form.setContent(content);
    // The form is still open under another route, but its review was accepted, so even new input
    // isn't sent.
    await form.submit();
    expect(sent()).toMatchObject([{ copiedTo: [last?.staffId] }]);
    expect(await remembered()).toEqual({ ccUserIds: String(last?.staffId) });
    expect(submitCallback).toHaveBeenCalledOnce();
  });

  test("the remembered staff don't replace a choice", async () => {
    const { form, chosen } = await opened();
    const loading = form.loadRemembered();
    // The choice falls between the start and the end of loading, so the remembered member arrives
    // late and must give way.
    form.setCopied([chosen]);
    await loading;
    expect(form.copied.map(({ name }) => name)).toEqual([chosen?.name]);
  });

  test("the remembered staff aren't added once 确定 was pressed", async () => {
    const { server, form } = await opened();
    server.fault(SUBMIT, { cut: "before" });
    await Promise.all([form.loadRemembered(), form.submit()]);
    expect(form.copied).toEqual([]);
  });

  // The last value is the number of reviews that reached the server: 1 if only the answer was
  // lost, 0 if the server refused.
  test.each([
    ["a lost answer", { cut: "after" }, 1],
    ["an answer that confirms nothing", { envelope: { code: 1, msg: "请先认证" } }, 0],
  ] as const)(
    "after %s the input stays and nothing is sent again",
    async (_case, fault, arrived) => {
      const { server, form, chosen, last, sent } = await opened();
      form.setCopied([chosen]);
      server.fault(SUBMIT, fault);
      await form.submit();
      expect(alert).toHaveBeenCalledOnce();
      expect([form.content, form.copied.length, form.canSubmit]).toEqual([content, 1, true]);
      expect(sent()).toHaveLength(arrived);
      // The chosen member was never confirmed as a recipient, so the earlier one is still
      // remembered.
      expect(await remembered()).toEqual({ ccUserIds: String(last?.staffId) });
    },
  );

  test("after another login a late answer shows nothing and saves nothing", async () => {
    const { server, form, last, submitCallback } = await opened();
    const answer = server.fault(SUBMIT, { hold: true });
    const submitting = form.submit();
    // The request must have reached the server before the login count rises; otherwise this
    // wouldn't test a late answer.
    await vi.waitFor(() => expect(answer.hits).toBe(1));
    raiseLoginCount();
    answer.release();
    await submitting;
    expect(toast.current).toBeNull();
    expect(submitCallback).not.toHaveBeenCalled();
    expect(await remembered()).toEqual({ ccUserIds: String(last?.staffId) });
  });
});
