/*
 * Keeps the listeners of each event in a map for the whole module and calls them directly when the
 * event is emitted. Adding or removing stores a new array and leaves the old one unchanged, so an
 * emit under way isn't disturbed. An event that has no listener at that moment is dropped, not
 * kept for later ones.
 */
import { logFailure } from "../log/failure";

/** App-wide events between screens, mostly "your data changed elsewhere". */
export const EventTypes = {
  REFRESH_BUSINESS_LIST: "refresh_business_list",
  BUSINESS_LIST_DELETE: "business_list_delete",
  BUSINESS_LIST_REPLACE: "business_list_replace",
  REFRESH_BUSINESS_DETAIL: "refresh_business_detail",
  REFRESH_HOME_DATA: "refresh_home_data",
  lockToLandscapeLeft: "lockToLandscapeLeft",
  BUSINESS_FILTER_CITY: "business_filter_city",
  REFRESH_FORMAL_LIST: "refresh_formal_list",
  FORMAL_LIST_DELETE: "formal_list_delete",
  FORMAL_LIST_REPLACE: "formal_list_replace",
  REFRESH_FORMAL_DETAIL: "refresh_formal_detail",
  BUSINESS_EMPLOYEE_FOLLOW_DELETE: "business_employee_follow_delete",
  SEARCH_STALL_SELECT: "search_stall_select",
  REFRESH_STALL_LIST: "refresh_stall_list",
  STALL_APPROVE_CHANGE: "stall_approve_change",
  BIND_BUSINESS_REFRESH: "bind_business_refresh",
  STALL_BIND_REPLACE: "stall_bind_replace",
  REFRESH_MY_TASK: "refresh_my_task",
  FORM_LIST_REFRESH: "form_list_refresh",
  FORM_LIST_DELETE: "form_list_delete",
  UPDATE_TASK_PROGRESS_LIST: "update_task_progress_list",
  FORMAL_MAKE_PHONE_FOLLOW_COMPLETE: "formal_make_phone_follow_complete",
  REFRESH_LAST_REVIEW_CONTENT: "refresh_last_review_content",
  REFRESH_RESIGNATION_LIST: "refresh_resignation_list",
  H5_UPDATE_FORMAL_INFO: "h5_notify_update_formal_info",
  ASSET_AUDIT_LIST_REFRESH: "asset_audit_list_refresh",
  CALL_RECORD_LIST_REPLACE: "call_record_list_replace",
  PRIVATE_LIST_UPDATA: "private_list_updata",
  METRIC_SUMMARY_UPDATED: "metric_summary_updated",
  /** Each tag section, on whichever screen, then reads its contact's tags again. */
  CRM_TAGS_CHANGED: "crm_tags_changed",
  CARD_VISIT_SAVED: "card_visit_saved",
} as const;

/**
 * With `never` as its parameter, a listener for whatever payload type fits. The compiler therefore
 * doesn't compare payloads, and sender and listener have to agree on them.
 */
type Listener = (payload: never) => void;

const listeners = new Map<string, Listener[]>();

export const EventBus = {
  addListener,
  on: addListener,
  /** Removes one registration of that function. */
  removeListener(event: string, listener: Listener): void {
    const own = listeners.get(event) ?? [];
    // Only the first match goes, so a function that was registered twice is still called once. An
    // unknown function gives -1 and changes nothing.
    const index = own.indexOf(listener);
    if (index >= 0)
      listeners.set(
        event,
        own.filter((_, at) => at !== index),
      );
  },
  /** Calls the listeners in the order of registration; one that fails doesn't stop the others. */
  emit(event: string, payload?: unknown): void {
    // The loop keeps the array it began with: a listener added meanwhile is first called by the
    // next emit, and one removed meanwhile may still be called in this one.
    for (const listener of listeners.get(event) ?? []) {
      try {
        listener(payload as never);
      } catch (error) {
        logFailure(`event ${event}`, error);
      }
    }
  },
};

/** Returns the function that removes the listener. */
function addListener(event: string, listener: Listener): () => void {
  listeners.set(event, [...(listeners.get(event) ?? []), listener]);
  // Listeners are found by identity, so for a function written inline, which the caller has no
  // name for, this is the way to remove it.
  return () => EventBus.removeListener(event, listener);
}
