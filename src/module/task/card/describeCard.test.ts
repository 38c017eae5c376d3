/*
 * Checks the whole description of a card through describeCard, from raw task records to header,
 * tags, title, links and button label. Shared fragments of tasks are spread over a verified friend
 * and a neutral setting, so each case states only what differs. The last test feeds odd values
 * into the fields one at a time to show that a card survives them.
 */
import { describe, expect, it } from "vitest";
import type { AiTask } from "../aiTask";
import { readCard } from "./cardFields";
import type { CardSetting } from "./cardTraits";
import { completionLabel, describeCard } from "./describeCard";

/**
 * Contact 7 and user "42" make a verified friend. The spaces in the WeChat nickname are there to
 * show that it is passed on untrimmed.
 */
const FRIEND = { wxContactId: 7, wxUserId: "42", nickname: "芳姐", wechatNickname: " 阿芳 " };
/**
 * This mode is neither the legacy nor the unified one, so both of those flags are off unless a
 * case changes it.
 */
const SETTING = {
  mode: "GOVERNED_MVR",
  renka: false,
  planVariant: false,
  providerType: "MVR",
} as const;

/**
 * The task comes last in the spread, so even an explicit `wxUserId: undefined` replaces the
 * friend's id.
 */
const card = (task: AiTask, setting: Partial<CardSetting> = {}) =>
  describeCard({ ...FRIEND, ...task }, { ...SETTING, ...setting });

const NEWER = { employeeContactActionsVersion: 1 };
const BOSS = { taskType: "boss_assigned_followup" };
const ARRANGED = { ...BOSS, bizData: { arrangementId: "a" } };
const BIG = {
  taskType: "repurchase",
  subType: "大客复购",
  tagText: " 大客户 ",
  taskTitle: " 回头 ",
};
const POST_SALE = { taskType: "customer_service_followup", subType: "拿货后回访" };
const UNIFIED = { mode: "UNIFIED_V1" } as const;

/**
 * `more` is spread into bizData beside the evidence. The filled requestedAt matters: without it
 * the first demand couldn't win over the preferred one on a Renka purchase card.
 */
const order = (anchors: string[], preferred?: string, more = {}) => ({
  taskType: "customer_purchase_order",
  bizData: {
    purchaseOrderEvidence: {
      defaultAnchorMessageId: preferred,
      demands: anchors.map((anchorMessageId) => ({ anchorMessageId, requestedAt: "2024-05-03" })),
    },
    ...more,
  },
});
const at = (anchorMessageId: string, anchorLabel: string) => ({
  params: expect.objectContaining({ wxContactId: 7, anchorMessageId, anchorLabel }),
});
/**
 * It has no anchor keys, which is how a link says that the chat opens at its newest message.
 */
const NEWEST = { params: { wxContactId: 7, nickname: "芳姐", avatar: "", wxAccount: "" } };

describe("a guarded card", () => {
  // The ids fail for different reasons: text instead of a number, a number past the safe integers,
  // a leading zero, one more than the largest signed 64-bit integer, and no id.
  it.each([
    { wxContactId: "7" },
    { wxContactId: 2 ** 53 },
    { wxUserId: "0123" },
    { wxUserId: "9223372036854775808" },
    { wxUserId: undefined },
  ])("leads nowhere in WeChat with %o", (ids) => {
    // The newer contact actions make the card guarded, so an unverified contact bars it. The phone
    // number stays, since it is dropped only when a barred card also has a Renka kind.
    const view = card({ ...ids, avatar: "a.png", mobile: "138", bizData: NEWER });
    expect(view.header).toMatchObject({ avatar: "", detailId: undefined, mobile: "138" });
    expect(view.header.search?.reason).toBe("尚未添加客户微信");
    expect(view.source?.reason).toBe("尚未添加客户微信");
    expect(view.taggedContact).toBeUndefined();
  });

  it("searches for the nickname as it is written, and not without one", () => {
    // A numeric user id verifies a friend as well as a string one. The account is empty because
    // guarded cards offer the search in its place.
    expect(card({ ...ARRANGED, wxUserId: 42, wxAccount: "fang" }).header).toMatchObject({
      search: { name: " 阿芳 ", reason: undefined },
      wxAccount: "",
    });
    expect(card({ ...ARRANGED, wechatNickname: " " }).header.search?.reason).toBe(
      "未取得这位好友的微信昵称",
    );
  });

  it("names a Renka customer without WeChat as the business system does, and can't call", () => {
    const task = { ...POST_SALE, wxUserId: null, mobile: "138" };
    // `more` overrides the null user id of the task, so passing FRIEND makes the customer verified
    // again and brings back nickname and phone number.
    const header = (customer_name: string, more = {}) =>
      card({ ...task, ...more, bizData: { customer_name } }, { renka: true }).header;
    expect(header(" 芳芳女装 ")).toMatchObject({ name: "芳芳女装", mobile: "" });
    expect(header(" ").name).toBe("芳姐");
    expect(header("芳芳女装", FRIEND)).toMatchObject({ name: "芳姐", mobile: "138" });
  });
});

// Details need only a contact id that isn't barred, whereas a chat link also needs it to be a
// number.
it("a card that isn't guarded opens the friend's details by a string id, but not the chat", () => {
  const view = card({ taskType: "unreplied_reminder", wxContactId: "7" });
  expect(view.header.detailId).toBe("7");
  expect(view.source).toMatchObject({ label: "去回复", link: { unavailable: "聊天记录暂不可用" } });
});

/**
 * The plan has no name, so the default "消费回访" counts as one of the card's titles, next to "第3天".
 */
const RULE = { generationMode: "RULE", purchaseFollowup: { nodes: [{ title: "第3天" }] } };

// An ordinary card may repeat a tag, a rule card or a boss's task may not. Zero elapsed days are
// shown, but 2.5 isn't whole, so that case falls back to tagText.
it.each<[AiTask, Partial<CardSetting>, string[]]>([
  [{ subType: "到货", tagText: "到货" }, {}, ["到货", "到货"]],
  [{ ...BOSS, subType: "清库存", tagText: "老板安排" }, {}, ["老板安排", ""]],
  [{ ...ARRANGED, subType: " 清库存 ", tagText: "老板安排" }, {}, ["清库存", ""]],
  [{ ...ARRANGED, subType: " ", tagText: "急" }, {}, ["老板安排", "急"]],
  [{ ...RULE, subType: "消费回访", tagText: " 第3天" }, {}, ["", ""]],
  [{ ...RULE, subType: "回访", tagText: "回访" }, {}, ["回访", ""]],
  [{ ...BIG, bizData: { elapsedDays: 0 } }, UNIFIED, ["大客复购", "距上次购买 0 天"]],
  [{ ...BIG, bizData: { elapsedDays: 2.5 } }, UNIFIED, ["大客复购", "大客户"]],
  [{ ...BIG, bizData: { elapsedDays: 9 } }, {}, ["大客复购", "大客户"]],
  [POST_SALE, { renka: true }, ["C类拿货后回访", ""]],
  [{ taskType: "customer_purchase_order", tagText: "急" }, {}, ["", "0个拿货需求"]],
])("the tags, case %#", (task, setting, tags) => {
  expect(card(task, setting).header.tags).toEqual(tags);
});

// A title keeps its spaces, while the text of the body is trimmed. On a unified card the title
// moves into the body, and only if there is no reason: " 超期 " wins over " 回头 ".
it.each<[AiTask, Partial<CardSetting>, string, string | undefined]>([
  [BIG, {}, " 回头 ", undefined],
  [BIG, { planVariant: true }, "", undefined],
  [BIG, UNIFIED, "", "回头"],
  [{ ...BIG, taskReason: " 超期 " }, UNIFIED, "", "超期"],
  [{ ...BOSS, taskTitle: "问", bizData: NEWER }, UNIFIED, "问", undefined],
  [{ ...BOSS, taskTitle: "问", bizData: NEWER }, { ...UNIFIED, providerType: "QNDA" }, "", "问"],
  [{ ...RULE, taskTitle: "问", taskReason: "因" }, {}, "", undefined],
])("title and reason, case %#", (task, setting, title, reason) => {
  const view = card(task, setting);
  expect([view.title, view.body?.text]).toEqual([title, reason]);
});

// A preferred "3" is found at index 2 and labelled 3, while an unknown "9" falls back to the first
// demand. With renkaRequired true the first demand wins over a preferred "2". A null original
// message means no anchor, but a malformed one makes the link unavailable.
it.each<[AiTask, string, object, string?]>([
  [order(["1", "2", "3"], "3"), "最早原文", at("3", "拿货原文 3")],
  [order(["1", "2"], "9"), "最早原文", at("1", "拿货原文 1")],
  [order(["1", "2"], "2", { renkaRequired: true }), "最早原文", at("1", "拿货原文 1")],
  [order(["1", "2"], "2", { renkaRequired: "true" }), "最早原文", at("2", "拿货原文 2")],
  [order([]), "最早原文", { unavailable: "拿货原文暂不可定位" }],
  [order(["01"], "01", NEWER), "查看原文", expect.anything(), "没有可定位的拿货原消息"],
  [{ bizData: { ...NEWER, originalMessageId: "5" } }, "查看原文", at("5", "聊天原文")],
  [
    { bizData: { ...NEWER, originalMessageId: 5 } },
    "查看原文",
    expect.anything(),
    "聊天原文暂不可定位",
  ],
  [{ bizData: { ...NEWER, originalMessageId: null } }, "查看原文", NEWEST],
  [{ ...BOSS, bizData: { arrangementId: "a", originalMessageId: "5" } }, "聊天记录", NEWEST],
])("the source action, case %#", (task, text, link, reason = undefined) => {
  const { source } = card(task, { renka: true });
  expect([source?.text, source?.link, source?.reason]).toEqual([text, link, reason]);
});

it("a completion item leads to the customer's answer, else to its evidence", () => {
  // The last item has an answer but no evidence, and without valid evidence there is no link at
  // all. A malformed answer doesn't fall back to the evidence either.
  const completionItems = [
    { label: "甲", evidenceMessageId: "1" },
    { label: "乙", evidenceMessageId: "1", feedbackMessageId: "2" },
    { label: "丙", evidenceMessageId: "1", feedbackMessageId: "x" },
    { label: "丁", feedbackMessageId: "2" },
  ];
  expect(card({ bizData: { completionItems } }).completionItems.map(({ link }) => link)).toEqual([
    at("1", "甲"),
    at("2", "乙"),
    { unavailable: "聊天原文暂不可定位" },
    undefined,
  ]);
});

it("an MVR user gets the CRM tags, the others the preferences, but not on an order", () => {
  const task = { preferenceTags: [{ tag: "针织" }] };
  const tagsOf = (view: ReturnType<typeof card>) => [
    view.taggedContact,
    view.preferenceTags.length,
  ];
  expect(tagsOf(card(task))).toEqual([7, 0]);
  expect(tagsOf(card(task, { providerType: "QNDA" }))).toEqual([undefined, 1]);
  expect(tagsOf(card({ ...task, ...order([]) }, { providerType: "QNDA" }))).toEqual([undefined, 0]);
});

// A completed task ignores the submitting state, and a purchase order keeps its own word whether
// it is done or not.
it.each([
  [{}, false, "标记完成"],
  [{}, true, "提交中…"],
  [{ status: "completed" }, true, "已完成"],
  [order([]), false, "已开单"],
  [{ ...order([]), status: "completed" }, true, "已开单"],
])("the button of %j, completing: %s, says %s", (task, isCompleting, label) => {
  expect(completionLabel(card(task), isCompleting)).toBe(label);
});

it("a card copes with any value in any field", () => {
  const fields = Object.keys(readCard({}));
  // The two names are added by hand so that they are tried whatever keys an empty record yields. A
  // repeated name only repeats a case.
  const details = [...Object.keys(readCard({}).bizData), "order_stages", "newCustomerProfile"];
  const inside = { demands: [null, { orderItems: [3, {}] }], nodes: [null], fields: { area: 1 } };
  for (const odd of [null, 7, "文", true, [], [null, 1, {}], inside]) {
    const tasks = [
      ...fields.map((name) => ({ [name]: odd })),
      ...details.map((name) => ({ bizData: { [name]: odd } })),
    ];
    for (const kind of [BOSS, BIG, POST_SALE, RULE, order([])]) {
      for (const task of tasks) {
        // The odd value is spread last, so it replaces the kind's own field, and an odd bizData
        // replaces the whole evidence of an order.
        const { header } = card({ ...kind, ...task }, { ...UNIFIED, renka: true });
        // Looks for traces of a value turned into text by force, such as "[object Object]". An
        // exception thrown anywhere in describeCard fails the test too.
        expect([header.name, ...header.tags].join()).not.toMatch(/object|null|undefined/);
      }
    }
  }
});
