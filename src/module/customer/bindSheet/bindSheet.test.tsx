/*
 * Tests the parts of the bind sheet one by one: the list store, the reading of a target, the
 * binding, the role chooser and the contact card. The list tests hold the server's answers back
 * and release them by hand, so that loads can overlap in a known order. The app's alert is mocked,
 * and a dialog is answered by calling the onPress of the button that was passed to it.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import { afterEach, describe, expect, it, vi } from "vitest";
import { alert } from "@/component/alert/AppAlert";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import type { Envelope } from "@/core/http/jxFetch";
import { RefreshState } from "@/core/list/refreshState";
import { toast } from "@/core/look/toast";
import { CommonStore } from "@/session/commonStore";
import { EPageType, ETabType } from "@/session/enums/contacts";
import { answerCalls } from "@/testing/answerCalls";
import { heldCall } from "@/testing/heldCall";
import { ChooseRoleModal } from "./ChooseRoleModal";
import { UnboundContactsStore } from "./UnboundContactsStore";
import { EPageMode, WeChatContactsCard } from "./WeChatContactsCard";
import { bindTargetOf, WxBinding } from "./WxBinding";

vi.mock("@/component/alert/AppAlert");
// Runs after a failed test too, so fake timers do not leak into the next one.
afterEach(() => void vi.useRealTimers());

describe("the list", () => {
  // The total is given apart from the ids, so an answer can promise more rows than it carries.
  const page = (ids: number[], total: number) => ({
    code: 0,
    data: { rows: ids.map((id) => ({ id })), total },
  });
  // The list opens for an opportunity, which puts customerType 0 into its requests.
  function shown() {
    const server = heldCall<object | undefined, Envelope<never>>();
    const list = new UnboundContactsStore(server.call);
    list.show(true);
    return { server, list, answer: (answer: object) => server.answer(answer as Envelope<never>) };
  }

  it("searches for the first letter at once, then for the latest text, and not once hidden", () => {
    vi.useFakeTimers();
    const { server, list } = shown();
    // The second text is replaced by the third within the pause, so it must not appear among the
    // requests.
    for (const text of ["小", "小鹿", "小鹿女"]) list.type(text);
    vi.advanceTimersByTime(500);
    // Still waiting for its pause when the list is hidden, so this text must not be sent either.
    list.type("小鹿女装");
    list.hide();
    vi.advanceTimersByTime(500);
    // Shown again for a customer, the list asks with an empty keyword and without a customerType.
    list.show(false);
    const query = { pageNo: 1, pageSize: 20 };
    expect(server.requests).toEqual([
      ...["", "小", "小鹿女"].map((keyword) => ({ ...query, keyword, customerType: 0 })),
      { ...query, keyword: "" },
    ]);
    list.hide();
  });

  it("takes only the newest answer, and keeps its rows through a failure", async () => {
    const { server, list, answer } = shown();
    // Starts a second load while the first is open. The answer with id 1 belongs to the overtaken
    // load and must leave the rows empty.
    list.type("小");
    await answer(page([1], 1));
    expect(list.rows).toEqual([]);
    // One row out of 2 leaves a next page to ask for.
    await answer(page([2], 2));
    void list.loadMore();
    // The second page fails, but the row of the first stays, hence Idle and not Failure.
    await server.fail();
    expect([toast.current?.text, list.refreshState]).toEqual(["网络异常", RefreshState.Idle]);
    void list.loadMore();
    // The 99 is ignored: the total of 2 from the first page stands, so two rows complete the list.
    await answer(page([3], 99));
    expect([list.rows.length, list.refreshState]).toEqual([2, RefreshState.NoMoreData]);
  });
});

// Columns are the record, the page type and the expected result. The first two rows show that a
// record which is no object is tolerated, and that the page type alone can decide.
it.each([
  [null, undefined, false],
  ["客户", EPageType.POTENTIAL, true],
  [{ scSourceId: 3 }, undefined, true],
  [{ customerInfo: { scSourceId: 3 } }, undefined, true],
  [{ customerInfo: { id: 4 } }, undefined, false],
])("%j on a page of type %s is an opportunity: %s", (record, pageType, is) => {
  expect(bindTargetOf(record, pageType).isOpportunity).toBe(is);
});

it("binding with a role first asks, naming the contact's customers; without one it is sent at once", async () => {
  const rows = [{ customerInfo: { name: "甲" } }, { customerInfo: { name: "乙" } }];
  const sent = answerCalls({ code: 0, data: { rows } }, { code: 0, data: "done" });
  const sheet = { target: bindTargetOf({ id: 4 }), close: vi.fn(), onBound: vi.fn() };
  await new WxBinding().bindWithRole({ id: 7 }, "老板", sheet);
  const [, question, buttons] = vi.mocked(alert).mock.lastCall ?? [];
  // Only the lookup has been sent while the question is open.
  expect([question?.includes("[甲,乙]"), sent.length]).toEqual([true, 1]);

  // Button 1 is 是, which sends the bind; button 0 cancels.
  await buttons?.[1]?.onPress?.();
  expect(sent[1]?.body).toMatchObject({
    apiKey: "tq-brivo-customer-bindContact",
    jsonParam: { contactId: 7, bindTag: "老板", formalUserId: 4 },
  });
  expect(sheet.onBound).toHaveBeenCalledWith("done");

  // The id 5 in customerInfo must win over the record's own 4.
  const target = bindTargetOf({ id: 4, customerInfo: { id: 5 } });
  await new WxBinding().bind({ id: 7, wxUserId: "8" }, { ...sheet, target });
  expect(sent[2]?.body).toMatchObject({ wxUserId: "8", customerId: 5 });
});

it("the role chooser begins at the first role and confirms the chosen one", async () => {
  // The index serves as code, so 老板 is 0 and 采购 is 1.
  const roles = ["老板", "采购"].map((codeName, codeValue) => ({ codeName, codeValue }));
  vi.spyOn(CommonStore, "loadPopData").mockResolvedValue(roles);
  const onConfirm = vi.fn();
  render(<OverlayHost />);
  render(<ChooseRoleModal visible onClose={() => {}} onConfirm={onConfirm} />);
  // Waits until the roles have loaded, when 老板 is already chosen.
  const second = await screen.findByText("采购");
  fireEvent.click(screen.getByText("确认绑定"));
  fireEvent.click(second);
  fireEvent.click(screen.getByText("确认绑定"));
  // The first confirmation gives the preselected role and the second the tapped one, which
  // together are the roles in order.
  expect(onConfirm.mock.calls.flat()).toEqual(roles);
});

it("a card takes its date and its controls from its mode", () => {
  // Neither a name nor a contactDate stands on the contact itself, so the bare card below has only
  // 未联系 to show.
  const contact = {
    wxUserInfo: { nickName: "阿芳", lastMessageDate: "2024-05-01 10:00:00" },
    customerInfo: { lastServeDate: "2024-04-02 10:00:00", tags: [["女装", "月结"]] },
  };
  const onPressBind = vi.fn();
  const { container, rerender } = render(<WeChatContactsCard contact={contact} />);
  expect(container.textContent).toBe("上次跟进：24-05-01女装、月结");

  // There is no lastFollowDate, so the date falls back to lastServeDate.
  rerender(<WeChatContactsCard {...{ contact, onPressBind }} currentTabKey={ETabType.NoRelated} />);
  expect(container.textContent).toContain("24-04-02");
  fireEvent.click(screen.getByText("关联"));
  expect(onPressBind).toHaveBeenCalled();

  rerender(<WeChatContactsCard contact={contact} pageMode={EPageMode.BIND_WX} />);
  expect([container.textContent, screen.queryByRole("button")]).toEqual(["上次跟进：未联系", null]);
});
