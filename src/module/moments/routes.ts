/*
 * Tells the navigator which Moments screens exist, which parameters they take and how to load
 * them. Each screen's module is imported only when its `load` is called, so the table itself stays
 * cheap to import.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { MomentsDetailLocator } from "./api";
import type { AudienceParams, DispatchOutcome } from "./audience/MomentsAudienceStore";
import type { MomentsDetailResponse } from "./contract";
import { MOMENTS_ROUTES } from "./routeNames";

/**
 * Merges these screens into the app's shared parameter types. The keys must equal the values in
 * `MOMENTS_ROUTES`.
 */
declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    MomentsDetailScreen: MomentsDetailLocator;
    MomentsCreateScreen: { copySource?: MomentsDetailResponse } | undefined;
    MomentsUseEditorScreen: { source: MomentsDetailResponse; deliveryId: string };
    MomentsAudienceScreen: AudienceParams;
    MomentsDispatchSuccessScreen: DispatchOutcome;
  }
}

export const momentsRoutes: RouteEntry[] = [
  {
    name: MOMENTS_ROUTES.detail,
    load: () => import("./detail/MomentsDetailScreen").then((file) => file.MomentsDetailScreen),
    // Tells detail screens of one name apart by their material and delivery. With only a delivery
    // id 5, as from a notification, the id is "undefined/5".
    getId: ({ params }) => `${params?.materialId}/${params?.deliveryId}`,
  },
  {
    name: MOMENTS_ROUTES.create,
    load: () => import("./create/MomentsCreateScreen").then((file) => file.MomentsCreateScreen),
  },
  {
    name: MOMENTS_ROUTES.useEditor,
    load: () => import("./use/MomentsUseEditorScreen").then((file) => file.MomentsUseEditorScreen),
  },
  {
    name: MOMENTS_ROUTES.audience,
    load: () =>
      import("./audience/MomentsAudienceScreen").then((file) => file.MomentsAudienceScreen),
  },
  {
    name: MOMENTS_ROUTES.dispatchSuccess,
    load: () =>
      import("./audience/MomentsDispatchSuccessScreen").then(
        (file) => file.MomentsDispatchSuccessScreen,
      ),
    options: { gestureEnabled: false },
  },
];
