/**
 * Holds the Moments screen names, as literal types, for routes and navigation.
 */
export const MOMENTS_ROUTES = {
  detail: "MomentsDetailScreen",
  create: "MomentsCreateScreen",
  useEditor: "MomentsUseEditorScreen",
  audience: "MomentsAudienceScreen",
  dispatchSuccess: "MomentsDispatchSuccessScreen",
} as const;
