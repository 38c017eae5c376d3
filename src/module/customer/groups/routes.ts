import type { Id } from "@/core/answer";
import { RELATED_GROUPS_SCREEN } from "@/core/routeNames";
import type { RouteEntry } from "@/core/routeTable";

declare module "@/core/routeTable" {
  interface RouteParams {
    RelatedGroupsScreen: { wxContactId: Id };
  }
}

export const relatedGroupsRoute: RouteEntry = {
  name: RELATED_GROUPS_SCREEN,
  load: () => import("./RelatedGroupsScreen").then((file) => file.RelatedGroupsScreen),
  getId: ({ params }) => String(params?.wxContactId),
};
