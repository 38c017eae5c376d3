import { useMemo } from "react";
import { CommonStore } from "./commonStore";
import { isSameTaskIdentity, type TaskIdentity, taskIdentity } from "./identity";

export const presentIdentity = (): TaskIdentity =>
  taskIdentity(CommonStore.user, CommonStore.phoneSn);

/** Whether work that was begun under this identity may go on. */
export const isCurrentIdentity = (identity: TaskIdentity): boolean =>
  isSameTaskIdentity(identity, presentIdentity());

/**
 * For observer components: the same object for as long as session, staff and serial number stay the
 * same, although `user` is a new object after every return to the foreground.
 */
export function usePresentIdentity(): TaskIdentity {
  const { sessionId, phoneSn, staffId } = presentIdentity();
  return useMemo(() => ({ sessionId, phoneSn, staffId }), [sessionId, phoneSn, staffId]);
}
