/*
 * Sends staff-management requests through a gateway caller, as people in different roles, and
 * checks the answers against each other. The earlier tests compare two views of the same records,
 * such as a card with its table or a count with its list, so they hold no fixed totals. The later
 * ones follow reviews through submission, reading and commenting. Each test calls `setUp` for its
 * own backend and may therefore write to the world freely.
 */
import { expect, test } from "vitest";
import { createBackend } from "../../../backend";
import type { Fields } from "../../../call";
import { gatewayCaller } from "../../../gatewayCaller";
import { addFollowUp } from "../../../world/crm/facts";
import { monthOf } from "../../../world/crm/goals";
import { sumOf } from "../../../world/crm/select";
import { deviceOf, PHONES } from "../../../world/sessions";
import { crmTasksOf } from "../../../world/staff/crmTasks";
import { daysAgo } from "../../../world/staff/standards";

const REVIEW = "staffStandard-review-";

/**
 * `as` gives a caller for one of the known phones, with shortcuts bound to it. Two people made
 * from the same `setUp` share one world, so what one submits the other can read.
 */
function setUp() {
  const backend = createBackend();
  const as = (phone: keyof typeof PHONES) => {
    const call = gatewayCaller(backend, PHONES[phone]);
    const rows = async (method: string, fields?: Fields) =>
      (await call<{ rows: Fields[] }>(method, fields)).rows;
    // The large page size keeps the reviews on one page, so searching and counting aren't cut
    // short by paging.
    const reviews = (statusType: string | number, reviewType = "") =>
      rows("review-getReviewList", { statusType, reviewType, pageSize: 500 });
    return { call, rows, reviews, staffId: deviceOf(backend.world, PHONES[phone]).staffId };
  };
  return { world: backend.world, manager: as("first"), seller: as("seller"), as };
}

/**
 * The fields are untyped, hence the conversion. A missing field becomes NaN, which makes the
 * comparison fail instead of counting as zero.
 */
const sum = (rows: Fields[], field: string) => sumOf(rows, (row) => Number(row[field]));

test("a rule card is the sum of its table, an urge is recorded, and a rest day is empty", async () => {
  const { world, manager } = setUp();
  const taskDate = daysAgo(world, 0);
  const cards = await manager.rows("task-getDeptTaskStat", { taskDate });
  // Other cards may be present too; these four rules must be among them.
  expect(cards.map((card) => card.taskRuleId)).toEqual(expect.arrayContaining([1, 2, 6, 11]));
  const open: Fields[] = [];
  for (const { taskRuleId, itemNum, finishItemNum } of cards) {
    const rows = await manager.rows("task-getDeptStaffTaskStat", { taskDate, taskRuleId });
    expect([sum(rows, "finishItemNum"), sum(rows, "itemNum")]).toEqual([finishItemNum, itemNum]);
    // Unfinished tasks are gathered across all the cards, since a single rule may have none left
    // to urge.
    open.push(...rows.filter((row) => !row.taskStatus));
  }
  const taskId = open[0]?.taskId;
  await manager.call("task-pressFinish", { taskId });
  // The exact match also shows that one request records one urge, under the id of the person who
  // sent it.
  expect(crmTasksOf(world).urges).toEqual([{ taskId, urgedBy: manager.staffId }]);
  const [restDay] = crmTasksOf(world).restDays;
  expect(await manager.rows("task-getDeptTaskStat", { taskDate: restDay })).toEqual([]);
});

test("老客回访 counts the services that the dashboard counts", async () => {
  const { world, manager, seller } = setUp();
  const day = daysAgo(world, 0);
  // The follow-up is added before either side is read, so both the task table and the dashboard
  // have to deal with it.
  addFollowUp(world, { staffId: seller.staffId, customerId: world.customers[0]?.customerId });
  const tasks = await manager.rows("task-getDeptStaffTaskStat", { taskDate: day, taskRuleId: 10 });
  const units = await manager.rows("daily-coreIndex-depFormal", { startDate: day, endDate: day });
  const services = units.map((unit) => unit.formalStat as Fields);
  // One side adds up staff and the other units, so the totals agree only if both count the same
  // services.
  expect(sum(tasks, "finishItemNum")).toBe(sum(services, "serveNum"));
});

test.each([
  { contactFlag: 1, followOrder: 1 },
  { contactFlag: 0, followOrder: 3, createdDateEnd: "2099-01-01", followDateBegin: "2099-01-01" },
])("a state card is the sum of its table under %j", async (filter) => {
  const { manager } = setUp();
  const cards = await manager.rows("stat-customerStateList", filter);
  // Without this, a filter that matches nothing would pass with zeros on both sides.
  expect(sum(cards, "potentialCount")).toBeGreaterThan(0);
  for (const { groupId, potentialCount, followPotentialCount } of cards) {
    const asked = { ...filter, groupId: String(groupId) };
    const rows = await manager.rows("stat-followGroupSimpleStat", asked);
    expect(sum(rows, "potentialCount")).toBe(potentialCount);
    // The card gives the followed and the table the unfollowed: 12 potential with 5 unfollowed in
    // the table must show 7 on the card.
    expect(Number(potentialCount) - sum(rows, "unfollowPotentialCount")).toBe(followPotentialCount);
  }
});

test.each([1, 2, 3])("the buckets of standard %i count their rows", async (standardType) => {
  const boss = setUp().as("boss");
  const counts = await boss.call("staffStandard-unReachStat", { standardType });
  // The day types are asked for in the order of the three counts compared below, so the lengths
  // line up by position.
  const lists = await Promise.all(
    [1, 2, 3].map((dayType) =>
      boss.rows("staffStandard-unReachStaffList", { standardType, dayType }),
    ),
  );
  const { oneDayNum, twoDayNum, manyDayNum, allNum } = counts;
  expect(lists.map((rows) => rows.length)).toEqual([oneDayNum, twoDayNum, manyDayNum]);
  expect(allNum).toBeGreaterThan(0);
});

test.each([
  ["daily-coreIndex-potential", 2],
  ["daily-coreIndex-follow", 3],
])("the completion table lists those whom %s counts", async (method, unReachType) => {
  const { world, manager } = setUp();
  // The index and the table get the same month, as they can agree only over equal periods.
  const { start, end } = monthOf(daysAgo(world, 0));
  const { unReachNum } = await manager.call(method, { startDate: start, endDate: end });
  const asked = { unReachType, dateBegin: start, dateEnd: end };
  expect(await manager.rows("staffStandard-stat-list", asked)).toHaveLength(Number(unReachNum));
});

test("only the writer, the copied colleague and the manager see a new review", async () => {
  const { manager, seller, as } = setUp();
  const [copied, other] = [as("operator"), as("secondSeller")];
  const content = "先问需求，再拿样衣";
  await seller.call(`${REVIEW}submitReview`, {
    content,
    ccUserList: [{ staffId: copied.staffId }],
  });
  // The order matters: the results are compared by position, and the first list also supplies the
  // review's id. The other seller asks for the team's reviews and must not find this one.
  const lists = [
    seller.reviews("1"),
    copied.reviews("2"),
    manager.reviews("3"),
    other.reviews("3"),
  ];
  const found = (await Promise.all(lists)).map((rows) =>
    rows.find((row) => row.content === content),
  );
  expect(found.map(Boolean)).toEqual([true, true, true, false]);
  const comment = { id: found[0]?.id, commentContent: "好" };
  // Someone who can't read the review is told that it doesn't exist, even with the right id.
  await expect(other.call(`${REVIEW}addComment`, comment)).rejects.toThrow("复盘不存在");
  await copied.call(`${REVIEW}addComment`, comment);
  // The review was submitted a moment ago, so it comes first in the writer's newest-first list.
  expect((await seller.reviews("1"))[0]?.commentList).toMatchObject([{ content: "好" }]);
});

test("a pending review is filled in once, only by its owner, who then counts as having reviewed", async () => {
  const { manager, seller } = setUp();
  // Day type 0 asks for all buckets at once. Comparing with a one-element array also checks that
  // the seller has exactly one miss of this standard.
  const status = async () =>
    (await seller.rows("staffStandard-unReachStaffList", { standardType: 3, dayType: 0 })).map(
      (row) => row.reviewStatus,
    );
  const [pending] = await seller.reviews(4, "4");
  const filled = { id: pending?.id, content: "明天多跑两家" };
  expect(await status()).toEqual([0]);
  // The manager can see this review, so the refusal comes from the ownership check and not from a
  // failed lookup.
  await expect(manager.call(`${REVIEW}submitReview`, filled)).rejects.toThrow("只能填写自己的复盘");
  await seller.call(`${REVIEW}submitReview`, filled);
  await expect(seller.call(`${REVIEW}submitReview`, filled)).rejects.toThrow("已提交");
  // The empty list shows that the submission filled in the existing review and left nothing
  // pending of that kind.
  expect(await seller.reviews(4, "4")).toEqual([]);
  expect(await status()).toEqual([1]);
});

test("the manager's team has more than a page of reviews, of every kind, and some pending", async () => {
  const { manager } = setUp();
  const team = await manager.reviews("3");
  expect(team.length).toBeGreaterThan(20);
  expect(new Set(team.map((row) => row.reviewType))).toEqual(new Set([1, 2, 4]));
  // Reviews of kind 1 occur among the submitted ones but not among the pending.
  expect(new Set((await manager.reviews(4)).map((row) => row.reviewType))).toEqual(new Set([2, 4]));
});
