/*
 * Keeps the staff's reviews of their days in one list for each world. sampleReviews fills it with
 * plain reviews and with those owed for missed standards, and addReview appends to the same list.
 * Both go through `add`, which gives the id and the defaults. A review without `submittedAt` is
 * pending, and no other field marks that state.
 */
import { DAY, dayOf, dayStart } from "../../businessTime";
import type { Comment } from "../crm/records";
import { frontStaff } from "../crm/units";
import { worldPart } from "../part";
import { LEVEL } from "../people";
import { pick } from "../pick";
import type { World } from "../world";
import { daysAgo, missedOn } from "./standards";

export const REVIEW_KIND = { plain: 1, own: 2, deep: 4 } as const;

type Kind = (typeof REVIEW_KIND)[keyof typeof REVIEW_KIND];

export interface Review {
  id: number;
  staffId: number;
  kind: number;
  /** The day that it looks back on. */
  day: string;
  /** None while it is pending. */
  submittedAt?: number;
  content: string;
  copiedTo: number[];
  comments: Comment[];
  /** Who has sent a reminder about it, one entry for each time. */
  urgedBy: number[];
}

/**
 * Plain reviews have no entry, so their title gives no reason.
 */
const KIND_NAMES: Record<number, string> = {
  [REVIEW_KIND.own]: "商机未达标",
  [REVIEW_KIND.deep]: "跟进未达标",
};

/**
 * Number drops the leading zeros: a review of 2026-03-05 is titled `3月5日复盘` if plain and
 * `3月5日商机未达标复盘` if of kind `own`.
 */
export const titleOf = ({ day, kind }: Review): string =>
  `${Number(day.slice(5, 7))}月${Number(day.slice(8))}日${KIND_NAMES[kind] ?? ""}复盘`;

/** Sample texts for each kind of review, and comments on them. */
const WORDS: Record<Kind, { texts: string[]; comments: string[] }> = {
  [REVIEW_KIND.plain]: {
    texts: [
      "今天有三位老客户来问升级，两位当场下了单，另一位嫌月费高，约好过两天再谈。回头看，演示花的时间太多，没有先问清对方店里几个人收银。明天起先问需求再演示，谈完当天把要点记下来，晚上统一回访一遍，有意向的第二天上午发报价。",
      "按计划完成，明天继续走东门服装城二楼。",
      "本周新加的好友不少，真正聊起来的不多。\n一是开场白太像群发；\n二是没有看对方朋友圈就发报价；\n三是跟进隔得太久。\n下周每天挑五位重点客户，先了解店铺再约演示。",
    ],
    comments: ["不错，明天接着来。", "辛苦了。"],
  },
  [REVIEW_KIND.own]: {
    texts: [
      "上午都在老客户店里装打印机，没顾上拜访新店。明天先去市场转一圈，再回来处理售后。",
      "问了七八家，都说先用手写单，没有一家留下联系方式。明天换一个市场，带上演示机去。",
    ],
    comments: ["明天看结果。", "有困难随时找我。"],
  },
  [REVIEW_KIND.deep]: {
    texts: [
      "报价回得太慢，客户已经定了别家。以后半小时内必须回复。",
      "加了微信就没有再约，两家都冷下来了。明天上午先打电话，约好时间上门演示。",
    ],
    comments: ["明天看结果。", "有困难随时找我。"],
  },
};
const SAMPLE_DAYS = 8;
/**
 * 20:00, as an offset from the start of the day.
 */
const EVENING = (20 / 24) * DAY;

type NewReview = Pick<Review, "staffId"> & Partial<Review>;

/**
 * The id follows from the length of the list, starting at 310001, so it stays unique only while no
 * review is removed. `fields` is spread last and can replace any default.
 */
function add(reviews: Review[], day: string, fields: NewReview): Review {
  const added: Review = {
    id: 310_001 + reviews.length,
    kind: REVIEW_KIND.plain,
    day,
    content: "",
    copiedTo: [],
    comments: [],
    urgedBy: [],
    ...fields,
  };
  reviews.push(added);
  return added;
}

/** Whoever missed a standard owes a review of that day; most of yesterday's are still pending. */
function sampleReviews(world: World): Review[] {
  const reviews: Review[] = [];
  const people = frontStaff(world).filter(({ hasLeft }) => !hasLeft);
  const everybody = new Set(people.map(({ staffId }) => staffId));
  const boss = world.staff.find(({ level }) => level === LEVEL.boss);

  const write = (day: string, staffId: number, kind: Kind) => {
    const n = reviews.length;
    // Moves a person on to the next text with each review of the same kind, so they don't hand in
    // the same words twice running.
    const earlier = reviews.filter((one) => one.staffId === staffId && one.kind === kind).length;
    // Spreads the times from 20:00 to 21:29; with 95 reviews before it, one is submitted at 20:05.
    const at = dayStart(day) + EVENING + (n % 90) * 60_000;
    const { texts, comments } = WORDS[kind];
    // In each run of four reviews, two have no comment, one has one and one has two.
    const said = comments.slice(0, pick([0, 1, 0, 2], n));
    const colleague = pick(
      people.filter((one) => one.staffId !== staffId),
      n,
    );
    // The colleague gets the copy. The first comment comes from the boss if there is one, the
    // second from the colleague, one and two minutes after submission.
    add(reviews, day, {
      staffId,
      kind,
      submittedAt: at,
      content: pick(texts, staffId + earlier),
      copiedTo: [colleague.staffId],
      comments: said.map((content, place) => ({
        id: place + 1,
        staffId: (place === 0 && boss ? boss : colleague).staffId,
        at: at + (place + 1) * 60_000,
        content,
      })),
    });
  };

  // Counts down to yesterday, which puts the oldest reviews first in the list.
  for (let ago = SAMPLE_DAYS; ago >= 1; ago -= 1) {
    const day = daysAgo(world, ago);
    for (const { staffId } of people) {
      // Gives each person a plain review every third day: staffId 7 writes 8, 5 and 2 days ago.
      if ((staffId + ago) % 3 === 0) write(day, staffId, REVIEW_KIND.plain);
    }
    for (const standard of ["own", "deep"] as const) {
      const kind = REVIEW_KIND[standard];
      missedOn(world, standard, day, everybody).forEach(({ staffId }, n) => {
        // Of those who missed a standard yesterday, only the second, fifth and so on have written.
        // The count starts again for each standard.
        if (ago === 1 && n % 3 !== 1) add(reviews, day, { staffId, kind });
        else write(day, staffId, kind);
      });
    }
  }
  return reviews;
}

/** The oldest first. */
export const reviewsOf = worldPart(sampleReviews);

/** By default a plain one of today; without `submittedAt` it is pending. */
export const addReview = (world: World, fields: NewReview): Review =>
  add(reviewsOf(world), dayOf(world.now()), fields);

export const isPending = (review: Review): boolean => review.submittedAt === undefined;
