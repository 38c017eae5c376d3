/*
 * Renders the task card with small made-up tasks and checks the text it shows, which buttons it
 * offers and what a press leads to. The card tests go through `draw`, which fills in contact ids
 * and a completion handler. Effects are read from outside the card: from the current toast, a spy
 * on navigation or a mock handler. The last table skips the card and calls `searchInWechat`
 * directly, after setting the phone's answers it depends on.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import type { ComponentProps } from "react";
import { expect, it, vi } from "vitest";
import { Text } from "@/component/Text";
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { workPhone } from "@/core/platform/workPhone.web";
import type { AiTask } from "../aiTask";
import { AiTaskCard } from "./AiTaskCard";
import { searchInWechat } from "./cardActions";

type Props = Partial<ComponentProps<typeof AiTaskCard>>;

/**
 * In the table below, this field alone is enough to put 查看原文 on the card.
 */
const NEWER = { bizData: { employeeContactActionsVersion: 1 } };
const ARRANGED = { taskType: "boss_assigned_followup", bizData: { arrangementId: "a" } };
const UNREPLIED = { taskType: "unreplied_reminder" };
const COUPON = { couponName: "回馈券", amount: 50, validDays: 7 };
const PLAN = { planActions: <Text>计划</Text> };
const LEGACY = { mode: "LEGACY_QNDA" } as const;

/**
 * The case's task is spread after the default ids, so a case can replace one, as `wxUserId: null`
 * does further down. The same holds for the props.
 */
const draw = (task: AiTask, props: Props = {}) =>
  render(
    <AiTaskCard task={{ wxContactId: 7, wxUserId: 8, ...task }} onComplete={() => {}} {...props} />,
  );

// `textContent` joins the texts without separators, so one string fixes both what is shown and its
// order: 回馈券, ¥50, 有效期：7 天 and 标记完成 for the coupon. The rows with `PLAN` show that the host's
// actions take the place of 标记完成.
it.each<[AiTask, Props, string]>([
  [{}, {}, "标记完成"],
  [{ bizData: { couponTemplate: COUPON } }, {}, "回馈券¥50有效期：7 天标记完成"],
  [UNREPLIED, {}, "去回复标记完成"],
  [UNREPLIED, PLAN, "计划"],
  [ARRANGED, PLAN, "老板安排聊天记录计划"],
  [NEWER, PLAN, "查看原文计划"],
  [{ ...UNREPLIED, bizData: { suggestedReply: "您好" } }, LEGACY, "AI建议标记完成复制您好"],
  [{}, { ...LEGACY, ...PLAN }, "AI建议计划"],
  [NEWER, LEGACY, "AI建议查看原文标记完成"],
])("shows the actions of %j in their order (case %#)", (task, props, texts) => {
  expect(draw(task, props).container.textContent).toBe(texts);
});

it("a rule's card is never completed by the card's own button", () => {
  // Without the rule mode, the same task and props show both AI建议 and 标记完成, as the last row of the
  // table above has it.
  draw({ generationMode: "RULE", ...NEWER }, LEGACY);
  expect(screen.queryByTestId("ai-task-complete-button")).toBeNull();
  expect(screen.queryByText("AI建议")).toBeNull();
  // `getByRole` throws when nothing matches, so this line is a check by itself.
  screen.getByRole("button", { name: "查看原文" });
});

it("an action that can't be used says why, and its press doesn't reach the order's card", () => {
  const purchaseOrderEvidence = { demands: [{ anchorMessageId: "11" }] };
  const bizData = { ...NEWER.bizData, purchaseOrderEvidence };
  draw({ taskType: "customer_purchase_order", wxUserId: null, bizData });
  fireEvent.click(screen.getByRole("button", { name: "复制微信昵称并搜索不可用，查看原因" }));
  expect(toast.current?.text).toBe("尚未添加客户微信");
  // A press elsewhere on the card sets a different toast. Had the first press also reached the
  // card, the earlier expectation would have failed.
  fireEvent.click(screen.getByText("1个拿货需求"));
  expect(toast.current?.text).toBe("拿货原文暂不可定位");
});

it("a demand opens the chat at its own message", () => {
  const navigate = vi.spyOn(NavigationService, "navigate");
  const demands = [{ anchorMessageId: "11" }, { anchorMessageId: "12", requestedAt: "昨天" }];
  draw({ taskType: "customer_purchase_order", bizData: { purchaseOrderEvidence: { demands } } });
  fireEvent.click(screen.getByRole("button", { name: "查看第2条拿货明细，昨天" }));
  // The list must hold exactly one call, so a second navigation from the same press would fail
  // here. The spoken label and `anchorLabel` count from 1, hence 2 for the second demand.
  expect(navigate.mock.calls).toMatchObject([
    ["ChatRecordModal", { wxContactId: 7, anchorMessageId: "12", anchorLabel: "拿货原文 2" }],
  ]);
});

// The done step b has no button. With `isCompleting` the buttons are there but disabled; without a
// handler there are none, which is why they are looked up with `queryAllByText`.
it.each<[Props, string[][]]>([
  [
    {},
    [
      ["a", "both"],
      ["c", "done"],
    ],
  ],
  [{ isCompleting: true }, []],
  [{ onCompletionItemAction: undefined }, []],
])("with the props %o, the buttons of the completion items confirm %j", (props, confirmed) => {
  const onCompletionItemAction = vi.fn();
  const businessItems = [{ itemRef: "b", label: "登记", done: true }, { itemRef: "c" }];
  const completionItems = [{ itemRef: "a", actions: ["both"], businessItems }];
  // The row's props come last, so an explicit `undefined` removes the mock handler.
  draw({ bizData: { completionItems } }, { onCompletionItemAction, ...props });
  screen.getByText("已办理 · 登记");
  for (const button of screen.queryAllByText(/调货和补单都需要|确认办完/)) fireEvent.click(button);
  expect(onCompletionItemAction.mock.calls).toEqual(confirmed);
});

const BROKEN = new Error("broken");

// The link's answer matters for the unrecognised search answer "odd": true asks the user to tap
// search, false reports that WeChat did not open. A failed copy is reported as such even though
// the other two answers are true.
it.each([
  [true, true, true, "微信昵称已复制"],
  [true, "not_installed", true, "昵称已复制，未安装微信"],
  [true, "wechat_opened", false, "昵称已复制，请在微信中点搜索"],
  [true, "unavailable", true, "昵称已复制，微信未能打开"],
  [true, BROKEN, true, "昵称已复制，微信未能打开"],
  [true, "odd", true, "昵称已复制，请在微信中点搜索"],
  [true, "odd", false, "昵称已复制，微信未能打开"],
  [BROKEN, true, true, "微信昵称复制失败，请重试"],
])("clipboard %s, search %s, link %s: %s", async (copied, searched, opened, text) => {
  workPhone.answer("Clipboard", "setString", copied);
  workPhone.answer("WechatSearch", "open", searched);
  workPhone.answer("System", "openUrl", opened);
  await searchInWechat("阿芳");
  expect(toast.current?.text).toBe(text);
});
