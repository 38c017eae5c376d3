/*
 * Sends the star's new state, not a toggle: true adds it, false cancels it.
 */
import type { Id } from "@/core/reading/answer";
import { addCollect, cancelCollect } from "@/session/api/gateway";
import { accepted } from "@/session/api/request";

const CUSTOMER = 1;

export const sendStar = (id: Id, isCollected: boolean) =>
  (isCollected ? addCollect : cancelCollect)({ bizType: CUSTOMER, bizId: id }).then(accepted);
