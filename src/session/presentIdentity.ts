import { useMemo } from "react";
import { CommonStore } from "./commonStore";
import { isSameTaskIdentity, type TaskIdentity, taskIdentity } from "./identity";

export const presentIdentity = (): TaskIdentity =>
  taskIdentity(CommonStore.user, CommonStore.phoneSn);

/** Whether what was begun under this identity may go on. */
export const isCurrentIdentity = (identity: TaskIdentity): boolean =>
  isSameTaskIdentity(identity, presentIdentity());

/**
 * For an observer: the same object for as long as session, staff and serial number stay the same,
 * although the user is a new one after every return to the front.
 */
export function usePresentIdentity(): TaskIdentity {
  const { sessionId, phoneSn, staffId } = presentIdentity();
  return useMemo(() => ({ sessionId, phoneSn, staffId }), [sessionId, phoneSn, staffId]);
}
