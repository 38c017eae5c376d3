import { addReview } from "../../server/world/staff/reviews";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  ReviewRecordListScreen(world, staffId) {
    const review = { staffId, content: "今天先问需求再拿样衣", submittedAt: world.now() };
    return { shows: addReview(world, review).content };
  },
  AddReviewScreen: () => ({ shows: "抄送给" }),
  ResignationListScreen: (world) => ({
    shows: first(world.staff.filter(({ hasLeft }) => hasLeft)).name,
  }),
};
