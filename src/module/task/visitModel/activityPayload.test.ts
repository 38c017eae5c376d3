/*
 * Runs drafts through `activityPayload`, mostly with one shared customer and a fixed record key,
 * and checks the payload, the message that refuses it, or the draft restored from it. `draft`
 * fills in values that pass, so a case states just what it changes, and `payloadOf` adds the
 * shared stages. The last block puts changed copies of one valid value through
 * `isPurchaseFollowup`.
 */
import { describe, expect, it } from "vitest";
import {
  type ActivityDraft,
  initialActivityDraft,
  requirementKey,
  restoreActivityDraft,
} from "./activityDraft";
import { activityPayload, type CorrectedRecord } from "./activityPayload";
import { isPurchaseFollowup, type PurchaseFollowupNode } from "./purchaseFollowup";

const node = (planTaskRef: string, more = {}): PurchaseFollowupNode => ({
  planTaskRef,
  expectedRevision: "3",
  opportunityVersion: "0",
  title: `阶段${planTaskRef}`,
  requirements: [{ requirementRef: "r", text: "确认到货" }],
  materialRequirements: [],
  ...more,
});

/**
 * The revision "03" isn't accepted as a version. Versions are checked for involved stages only, so
 * "odd" can stay in the list without disturbing the cases that don't choose it.
 */
const NODES = [node("a"), node("b"), node("odd", { expectedRevision: "03" })];
const CUSTOMER = { wxContactId: "5", customerId: "9" };
/**
 * Unless changed, the first stage "a" is involved and nothing is reached or covered. 16:00 UTC on
 * 31 December is midnight of 1 January in UTC+8.
 */
const draft = (change: Partial<ActivityDraft> = {}): ActivityDraft => ({
  ...initialActivityDraft(NODES, Date.parse("2023-12-31T16:00:00Z")),
  contactResult: "COMMUNICATED",
  content: " 聊过了 ",
  ...change,
});
const payloadOf = (change: Partial<ActivityDraft>, correction?: CorrectedRecord) =>
  activityPayload(NODES, draft(change), correction, () => "new-record", CUSTOMER);

describe("a visit's payload", () => {
  it("carries what was ticked, and gives the same draft back", () => {
    const ticked = { involved: ["b", "a"], reached: ["b"], covered: [requirementKey("a", "r")] };
    const payload = payloadOf({ ...ticked, problem: " 少了两件 ", customerFeedback: " " });
    const versions = { expectedRevision: "3", opportunityVersion: "0" };
    // The strict comparison also fails on a key that is present but undefined, so it proves that
    // the blank feedback is left out. "b" leads because it was chosen first, not because of its
    // place in `NODES`.
    expect(payload).toStrictEqual({
      planTaskRef: "b",
      ...CUSTOMER,
      recordRef: "new-record",
      contactChannel: "PHONE",
      contactTime: "2024-01-01T00:00:00.000+08:00",
      contactResult: "COMMUNICATED",
      content: "聊过了",
      taskRefs: [
        { planTaskRef: "b", ...versions },
        { planTaskRef: "a", ...versions },
      ],
      reachedTaskRefs: ["b"],
      requirementResults: [{ planTaskRef: "a", requirementRef: "r", coverageResult: "CONFIRMED" }],
      problem: { summary: "少了两件" },
    });
    expect(restoreActivityDraft(payload)).toEqual(
      draft({ ...ticked, content: "聊过了", problem: "少了两件" }),
    );
  });

  it("accepts a record whose time the server lists in another zone", () => {
    const { contactTime: _, ...listed } = payloadOf({});
    const restored = restoreActivityDraft({ ...listed, contactTime: "2024-02-01T02:00:00Z" });
    expect(payloadOf(restored).contactTime).toBe("2024-02-01T10:00:00.000+08:00");
  });

  // The first row breaks two rules and shows that texts are checked before the result. Feedback is
  // counted untrimmed: 4000 characters and a space make 4001. 30 February has the right shape but
  // is no real day.
  it.each<[Partial<ActivityDraft>, string]>([
    [{ content: " \n　", contactResult: "" }, "不能只输入空白"],
    [{ content: "字".repeat(10_001) }, "不能超过10000字"],
    [{ customerFeedback: `${"字".repeat(4000)} ` }, "客户反馈不能超过4000字"],
    [{ problem: "字".repeat(2001) }, "待跟踪问题不能超过2000字"],
    [{ contactResult: "" }, "请选择本次联系结果"],
    [{ contactResult: "ATTEMPTED" }, "请选择实际联系渠道和结果"],
    [{ contactTime: "2024-02-30T10:00:00+08:00" }, "请选择有效的联系时间"],
    [{ contactTime: "2024-02-01T10:00:00Z" }, "请选择有效的联系时间"],
    [{ involved: ["a", "a"] }, "请选择本次涉及的消费回访节点"],
    [{ involved: ["gone"] }, "请选择本次涉及的消费回访节点"],
    [{ reached: ["b"] }, "触达节点必须属于本次涉及节点"],
    [{ covered: [requirementKey("b", "r")] }, "回访事项已变化，请重新核对"],
    [{ involved: ["odd"] }, "节点状态待核实"],
  ])("is refused: %#", (change, message) => expect(() => payloadOf(change)).toThrow(message));

  // 10,000 emoji have a `length` of 20,000, yet pass the limit of 10,000. Without contact, stale
  // ticks such as "x" are dropped instead of refused.
  it("counts an emoji once, needs no stage for a customer, reaches none without contact", () => {
    expect(payloadOf({ content: "😀".repeat(10_000), involved: [] })).not.toHaveProperty(
      "planTaskRef",
    );
    expect(
      payloadOf({ contactResult: "NOT_REACHED", reached: ["b"], covered: ["x"] }),
    ).toMatchObject({
      reachedTaskRefs: [],
      requirementResults: [],
    });
  });

  it("limits only a new record to 32 stages", () => {
    const many = Array.from({ length: 33 }, (_, n) => node(`n${n}`));
    const all = draft({ involved: many.map((one) => one.planTaskRef) });
    expect(() => activityPayload(many, all)).toThrow("每次最多记录32个节点");
    expect(activityPayload(many, all, undefined, undefined, CUSTOMER, true).manualCompletion).toBe(
      true,
    );
  });

  // PHONE with COMMUNICATED is refused as a correction of a WECHAT record, but may replace an
  // OFFLINE one.
  it("corrects the root record, and keeps what WeChat has recorded", () => {
    const contact = { contactChannel: "WECHAT", contactResult: "REACHED_NO_REPLY" };
    const root = { rootRecordRef: "root", rootRecordRevision: "4" };
    const listed = { ...contact, recordRef: "listed", recordRevision: "1", ...root };
    expect(payloadOf(contact, listed)).toMatchObject({
      correctionOfRecordRef: "root",
      expectedRecordRevision: "4",
    });
    expect(() => payloadOf({}, listed)).toThrow("微信记录更正须保留原渠道与联系结果");
    expect(payloadOf({}, { ...listed, contactChannel: "OFFLINE" }).contactChannel).toBe("PHONE");
  });
});

describe("a rule card's `purchaseFollowup`", () => {
  const followup = { groupRef: "g", nodes: [node("a")], materials: [] };

  it.each([
    { materials: undefined },
    { nodes: [] },
    { nodes: [node("a"), node("a")] },
    { nodes: [null] },
    { nodes: [node("a", { opportunityVersion: 1 })] },
    { nodes: [node("a", { requirements: [{ requirementRef: "r", text: " " }] })] },
  ])("isn't valid with %o", (change) => {
    // The unchanged value is checked first, so that a refusal can come from the change alone.
    expect(isPurchaseFollowup(followup)).toBe(true);
    expect(isPurchaseFollowup({ ...followup, ...change })).toBe(false);
  });
});
