/*
 * Opens the screens about staff: task progress, missed standards, reviews and leavers. Most
 * expected texts are read from records in the world.
 */
import { viewOf } from "../../server/world/crm/select";
import { staffOf } from "../../server/world/people";
import { addReview } from "../../server/world/staff/reviews";
import { missesOf, STANDARD } from "../../server/world/staff/standards";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  TaskProgressScreen: (world, staffId) => ({
    params: { taskRuleId: 2 },
    shows: staffOf(world, staffId).name,
  }),
  ProblemTableScreen: (world, staffId) => {
    const team = viewOf(world, staffOf(world, staffId));
    // Name and day count come from the same miss, so the screen opens on the days under which this
    // person is listed.
    const { staff, days } = first(missesOf(world, STANDARD.own, team));
    return { params: { standardType: 2, dayType: days }, shows: staff.name };
  },
  TaskFinishTableScreen: (world, staffId) => ({ shows: staffOf(world, staffId).name }),
  ReviewRecordListScreen(world, staffId) {
    const review = { staffId, content: "今天先问需求再拿样衣", submittedAt: world.now() };
    return { shows: addReview(world, review).content };
  },
  AddReviewScreen: () => ({ shows: "抄送给" }),
  // The list holds former staff, so the name must be that of someone who has left.
  ResignationListScreen: (world) => ({
    shows: first(world.staff.filter(({ hasLeft }) => hasLeft)).name,
  }),
};
