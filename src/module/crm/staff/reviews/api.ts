/*
 * Sends the review requests through the gateway and unwraps their answers: the list is read by
 * readReviews, while the other calls go through `accepted`.
 */
import {
  asDate,
  asId,
  asPage,
  asRows,
  asTextOrEmpty,
  type Checked,
  type Id,
  required,
} from "@/core/reading/answer";
import * as gateway from "@/session/api/gateway";
import { accepted, withData } from "@/session/api/request";

/**
 * Only the id is required: it is the row's key, and comments, urging and filling in all refer to
 * it.
 */
const readReviews = asPage({
  id: required(asId),
  staffId: asId,
  staffName: asTextOrEmpty,
  title: asTextOrEmpty,
  submitDate: asDate,
  content: asTextOrEmpty,
  commentList: asRows({ id: asId, staffName: asTextOrEmpty, content: asTextOrEmpty }),
});

export type Review = Checked<typeof readReviews>["rows"][number];

export interface Submission {
  /** The pending review that is filled in; a new one has none. */
  id?: Id | undefined;
  content: string;
  /**
   * The form sends this even when nobody is chosen, as an empty list; the sheet of the list screen
   * leaves it out.
   */
  ccUserList?: { staffName: string; staffId: Id }[];
}

export const fetchReviews = (request: object) =>
  gateway.fetchReviewList(request).then(withData(readReviews));

export const submitReview = (review: Submission) => gateway.submitReview(review).then(accepted);

export const addComment = (id: Id, commentContent: string) =>
  gateway.addReviewComment({ id, commentContent }).then(accepted);

export const urgeReview = (id: Id) => gateway.urgeReview({ id }).then(accepted);

/**
 * Hands on the answer's data without a reader of its own.
 */
export const fetchReviewDetail = (id: Id) =>
  gateway.getReviewDetail({ id }).then((answer) => accepted(answer).data);
