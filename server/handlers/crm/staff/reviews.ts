/*
 * Lets staff write reviews of their work, and lets colleagues read, comment on and urge them. A
 * review is pending until `submit` fills it in, and that happens once: comments need a submitted
 * review, urging a pending one. Requests that name a review by id get it from `named`, which
 * checks that the caller may read it, and then add their own conditions. Changes are made directly
 * on the review objects held by the world, so the lists show them at the next request.
 */
import { dateTimeOf, dayOf } from "../../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  isFields,
  jsonParam,
  list,
  Malformed,
  Refusal,
  text,
} from "../../../call";
import { chosenId, chosenPeriod, isIn, membersOf, whoseOf } from "../../../world/crm/select";
import { staffOf } from "../../../world/people";
import {
  addReview,
  isPending,
  type Review,
  reviewsOf,
  titleOf,
} from "../../../world/staff/reviews";
import type { World } from "../../../world/world";
import { pageOf } from "../listQuery";
import { codeIn } from "./choices";

function rowOf(world: World, review: Review) {
  const { id, staffId, kind, submittedAt, content, comments } = review;
  // A pending review goes out without `submitDate` and `content`; spreading `false` adds no keys.
  return {
    id,
    staffId,
    staffName: staffOf(world, staffId).name,
    reviewType: kind,
    title: titleOf(review),
    submitStatus: isPending(review) ? 0 : 1,
    ...(submittedAt !== undefined && { submitDate: dateTimeOf(submittedAt), content }),
    commentList: comments.map((one) => ({
      id: one.id,
      staffName: staffOf(world, one.staffId).name,
      content: one.content,
    })),
  };
}

/**
 * `toSorted` copies, so the world's list keeps its order. Pending reviews count as time 0 and come
 * last, by falling id among themselves.
 */
const newestFirst = (reviews: Review[]) =>
  reviews.toSorted(
    (one, other) => (other.submittedAt ?? 0) - (one.submittedAt ?? 0) || other.id - one.id,
  );

function scopeOf(call: Call, fields: Fields): (review: Review) => boolean {
  const me = call.session.staff.staffId;
  const team = whoseOf(call);
  // The codes are compared strictly and their types are mixed: the text "3" and the number 4 are
  // accepted, but "4" and 3 are refused.
  switch (codeIn(fields, "statusType", ["1", "2", "3", 4] as const)) {
    case "1":
      return (one) => !isPending(one) && one.staffId === me;
    case "2":
      return (one) => one.copiedTo.includes(me);
    case "3":
      return (one) => !isPending(one) && team.has(one.staffId);
    case 4:
      return (one) => isPending(one) && team.has(one.staffId);
  }
}

function reviewList(call: Call) {
  const { world } = call;
  const fields = jsonParam(call);
  const kind = codeIn(fields, "reviewType", ["", "1", "2", "4"]);
  const period = chosenPeriod(fields, "dateBegin", "dateEnd");
  const [depId, staffId] = [chosenId(fields, "depId"), chosenId(fields, "staffId")];
  // Without a department `members` stays undefined, and the `?? true` below then lets every review
  // pass. `has` itself returns a boolean, so its `false` isn't overridden.
  const members = depId === undefined ? undefined : membersOf(world, depId);
  const found = reviewsOf(world)
    .filter(scopeOf(call, fields))
    .filter((one) => kind === "" || one.kind === Number(kind))
    .filter((one) => !period || isIn(period, one.submittedAt ? dayOf(one.submittedAt) : one.day))
    .filter((one) => members?.has(one.staffId) ?? true)
    .filter((one) => staffId === undefined || one.staffId === staffId);
  return pageOf(newestFirst(found), fields, (one) => rowOf(world, one));
}

/** The review that a request names, if the caller may read it. */
function named(call: Call): Review {
  // A missing id, an unknown one and a review the caller may not read all end in the same refusal.
  const id = chosenId(jsonParam(call), "id");
  const review = reviewsOf(call.world).find((one) => one.id === id);
  const isCopied = review?.copiedTo.includes(call.session.staff.staffId);
  if (!review || !(isCopied || whoseOf(call).has(review.staffId))) throw new Refusal("复盘不存在");
  return review;
}

function copiedStaff(world: World, fields: Fields): number[] {
  if (fields.ccUserList === undefined) return [];
  return list(fields, "ccUserList").map((entry) => {
    const staffId = isFields(entry) ? chosenId(entry, "staffId") : undefined;
    const colleague = world.staff.find((one) => one.staffId === staffId);
    // One unknown entry rejects the whole submission instead of being dropped from the list.
    if (!colleague) throw new Malformed("ccUserList: staff expected");
    return colleague.staffId;
  });
}

function submit(call: Call) {
  const { world } = call;
  const { staffId } = call.session.staff;
  const fields = jsonParam(call);
  // Content and colleagues are checked before `addReview` runs, so a malformed request doesn't
  // leave an empty review behind.
  const written = { content: text(fields, "content"), copiedTo: copiedStaff(world, fields) };
  const review = fields.id === undefined ? addReview(world, { staffId }) : named(call);
  // `named` also lets through managers and copied colleagues, who may read the review but not fill
  // it in.
  if (review.staffId !== staffId) throw new Refusal("只能填写自己的复盘");
  if (!isPending(review)) throw new Refusal("该复盘已提交，请勿重复提交");
  Object.assign(review, written, { submittedAt: world.now() });
  return {};
}

function comment(call: Call) {
  const content = text(jsonParam(call), "commentContent");
  const review = named(call);
  if (isPending(review)) throw new Refusal("该复盘尚未提交");
  const { staffId } = call.session.staff;
  // Numbering by length keeps ids unique within a review as long as no comment is removed.
  review.comments.push({ id: review.comments.length + 1, staffId, at: call.world.now(), content });
  return {};
}

function urge(call: Call) {
  const review = named(call);
  if (!isPending(review)) throw new Refusal("该复盘已提交，无需催办");
  review.urgedBy.push(call.session.staff.staffId);
  return {};
}

/** The review that the caller still has to write, else the last one they wrote. */
function reviewToShow(call: Call) {
  jsonParam(call);
  const { world, session } = call;
  const own = newestFirst(reviewsOf(world).filter((one) => one.staffId === session.staff.staffId));
  // Pending reviews sort last, so they must be searched for first; `own[0]` is the latest
  // submitted one only when none is pending. Someone without reviews gets an empty object.
  const shown = own.find(isPending) ?? own[0];
  return shown ? rowOf(world, shown) : {};
}

export const reviews: Handlers = {
  "tq-brivo-review-getReviewList": reviewList,
  "tq-brivo-review-getDetail": (call) => rowOf(call.world, named(call)),
  "tq-brivo-staffStandard-review-submitReview": submit,
  "tq-brivo-staffStandard-review-addComment": comment,
  "tq-brivo-staffStandard-review-pressReview": urge,
  "tq-brivo-staffStandard-review-getStaffShowReview": reviewToShow,
};
