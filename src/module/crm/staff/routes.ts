import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";
import type {
  EDayType,
  EReviewStatusType,
  EReviewTabState,
  EStandardType,
} from "@/session/enums/staffReview";
import type { IDateTabItem } from "../statistics/period/dateOptions";

/** The department and the member of staff that a screen starts on. */
export interface StaffPreset {
  depId?: Id | undefined;
  depName?: string | undefined;
  staffId?: Id | undefined;
  staffName?: string | undefined;
}

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    TaskProgressScreen: { taskRuleId?: Id } | undefined;
    ProblemTableScreen:
      | { standardType?: EStandardType; dayType?: EDayType; filterData?: StaffPreset }
      | undefined;
    TaskFinishTableScreen:
      | {
          dateItem?: IDateTabItem;
          /** Sent as it is: `unReachType`, a department or a member of staff, and whatever else. */
          filterData?: object;
        }
      | undefined;
    ReviewRecordListScreen:
      | {
          statusType?: EReviewStatusType;
          tabState?: EReviewTabState;
          filterData?: StaffPreset;
          /** Called when a pending review was submitted from its card. */
          onCommentCallback?: () => void;
        }
      | undefined;
    /** With an `id` it fills in that pending review; without one it writes a new one. */
    AddReviewScreen: { id?: Id; submitCallback?: () => void } | undefined;
    ResignationListScreen: undefined;
  }
}

export const reviewListRoute: RouteEntry = {
  name: "ReviewRecordListScreen",
  load: () =>
    import("./reviews/ReviewRecordListScreen").then((file) => file.ReviewRecordListScreen),
};

export const addReviewRoute: RouteEntry<"AddReviewScreen"> = {
  name: "AddReviewScreen",
  load: () => import("./reviews/AddReviewScreen").then((file) => file.AddReviewScreen),
  getId: ({ params }) => String(params?.id ?? "new"),
};

export const resignationRoute: RouteEntry = {
  name: "ResignationListScreen",
  load: () =>
    import("./resignation/ResignationListScreen").then((file) => file.ResignationListScreen),
};

export const taskProgressRoute: RouteEntry = {
  name: "TaskProgressScreen",
  load: () => import("./taskProgress/TaskProgressScreen").then((file) => file.TaskProgressScreen),
  beginsAnewDaily: true,
};

export const problemTableRoute: RouteEntry = {
  name: "ProblemTableScreen",
  load: () => import("./standards/ProblemTableScreen").then((file) => file.ProblemTableScreen),
  beginsAnewDaily: true,
};

export const taskFinishRoute: RouteEntry = {
  name: "TaskFinishTableScreen",
  load: () =>
    import("./standards/TaskFinishTableScreen").then((file) => file.TaskFinishTableScreen),
  beginsAnewDaily: true,
};
