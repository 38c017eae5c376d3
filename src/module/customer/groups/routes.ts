/*
 * Ties the route name of the related groups to its parameters and to a screen whose code is
 * imported when `load` is called.
 */
import { RELATED_GROUPS_SCREEN } from "@/core/navigation/routeNames";
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    RelatedGroupsScreen: { wxContactId: Id };
  }
}

export const relatedGroupsRoute: RouteEntry = {
  name: RELATED_GROUPS_SCREEN,
  load: () => import("./RelatedGroupsScreen").then((file) => file.RelatedGroupsScreen),
  // As strings, the ids 7 and "7" mean the same screen.
  getId: ({ params }) => String(params?.wxContactId),
};
