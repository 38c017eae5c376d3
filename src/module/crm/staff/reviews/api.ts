import {
  asDate,
  asId,
  asPage,
  asRows,
  asText,
  type Checked,
  type Id,
  required,
  withDefault,
} from "@/core/answer";
import * as gateway from "@/session/api/gateway";
import { confirmed, reading } from "../answers";

const words = withDefault(asText, "");

const readReviews = asPage({
  id: required(asId),
  staffId: asId,
  staffName: words,
  title: words,
  submitDate: asDate,
  content: words,
  commentList: asRows({ id: asId, staffName: words, content: words }),
});

export type Review = Checked<typeof readReviews>["rows"][number];

export interface Submission {
  /** The pending review that is filled in; a new one has none. */
  id?: Id | undefined;
  content: string;
  ccUserList?: { staffName: string; staffId: Id }[];
}

export const fetchReviews = (request: object) =>
  gateway.fetchReviewList(request).then(reading(readReviews));

export const submitReview = (review: Submission) => gateway.submitReview(review).then(confirmed);

export const addComment = (id: Id, commentContent: string) =>
  gateway.addReviewComment({ id, commentContent }).then(confirmed);

export const urgeReview = (id: Id) => gateway.urgeReview({ id }).then(confirmed);

export const fetchReviewDetail = (id: Id) =>
  gateway.getReviewDetail({ id }).then((answer) => confirmed(answer).data);
