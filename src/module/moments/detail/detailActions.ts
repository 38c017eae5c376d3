/*
 * Decides which buttons stand below a material. The role gives a fixed list, and the server's
 * allowed actions then thin it out without changing its order. Each entry carries its route and
 * parameters, so the screen only has to push the target.
 */
import type { RouteTarget } from "@/core/navigation/routeTable";
import type { MomentsAllowedAction } from "@/core/share/momentsEnums";
import type { MomentsDetailResponse } from "../contract";
import { MOMENTS_ROUTES } from "../routeNames";

interface DetailAction {
  action: MomentsAllowedAction;
  /**
   * Also the key of the button on the detail screen, so it must be unique within one list.
   */
  label: string;
  primary?: boolean;
  target: RouteTarget;
}

/**
 * Every role other than CREATOR takes the receiver's path. It gets an empty list without a
 * delivery, even if the server allows USE.
 */
function actionsOfRole(detail: MomentsDetailResponse, deliveryId?: string): DetailAction[] {
  if (detail.accessRole === "CREATOR") {
    const { materialId } = detail.material;
    return [
      {
        action: "REDISPATCH",
        label: "再次派发",
        target: [MOMENTS_ROUTES.audience, { mode: "REDISPATCH", materialId }],
      },
      {
        action: "COPY_EDIT",
        label: "复制后编辑",
        target: [MOMENTS_ROUTES.create, { copySource: detail }],
      },
    ];
  }
  // A share has to be reported for a delivery.
  if (!deliveryId) return [];
  const target: RouteTarget = [MOMENTS_ROUTES.useEditor, { source: detail, deliveryId }];
  return [{ action: "USE", label: "使用这条素材", primary: true, target }];
}

/** What fits the viewer's role and the server allows, from left to right. */
export const detailActions = (detail: MomentsDetailResponse, deliveryId?: string) =>
  actionsOfRole(detail, deliveryId).filter(({ action }) => detail.allowedActions.includes(action));
