import { EventBus } from "@/core/async/events";

const CRM_TAGS_CHANGED = "crm-tags-changed";

/** Every tag section, on whichever screen, reads its contact's tags again. */
export const announceTagChange = (): void => EventBus.emit(CRM_TAGS_CHANGED);

/** Returns the function that removes the listener. */
export function onTagChange(listener: () => void): () => void {
  EventBus.addListener(CRM_TAGS_CHANGED, listener);
  return () => EventBus.removeListener(CRM_TAGS_CHANGED, listener);
}
