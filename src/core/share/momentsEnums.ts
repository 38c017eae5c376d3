export const MATERIAL_TYPES = ["TEXT", "IMAGES", "VIDEO"] as const;
export const MEDIA_KINDS = ["IMAGE", "VIDEO"] as const;
/** Where uploaded media are stored. */
export const STORAGE_TYPES = ["DOC", "VOD"] as const;
export const FEED_SCOPES = ["RECEIVED", "CREATED"] as const;
/** To all work phones, or to chosen ones. */
export const AUDIENCE_SCOPES = ["ALL", "SELECTED"] as const;
/** Whether the viewer has received or created the material. */
export const ACCESS_ROLES = ["RECEIVER", "CREATOR"] as const;
export const ALLOWED_ACTIONS = ["USE", "REDISPATCH", "COPY_EDIT"] as const;
/** How a material reaches Moments; a pack saves the media to the album and copies the text. */
export const SHARE_ROUTES = [
  "DIRECT_TIMELINE",
  "OPEN_SDK",
  "SYSTEM_CHOOSER",
  "MATERIAL_PACK",
] as const;
export const SHARE_RESULTS = [
  "HANDOFF_REQUESTED",
  "HANDOFF_CALLBACK_OK",
  "FALLBACK_PREPARED",
  "CANCELLED",
  "FAILED_RECOVERABLE",
] as const;

export type MomentsMaterialType = (typeof MATERIAL_TYPES)[number];
export type MomentsMediaKind = (typeof MEDIA_KINDS)[number];
export type MomentsFeedScope = (typeof FEED_SCOPES)[number];
export type MomentsAudienceScope = (typeof AUDIENCE_SCOPES)[number];
export type MomentsAllowedAction = (typeof ALLOWED_ACTIONS)[number];
export type MomentsShareRoute = (typeof SHARE_ROUTES)[number];
export type MomentsShareResult = (typeof SHARE_RESULTS)[number];
