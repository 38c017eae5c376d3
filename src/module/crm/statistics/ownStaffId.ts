import { currentLogin } from "@/session/currentLogin";

/** The user's id for a request. Some logins have it only as a text. */
export const ownStaffId = () => currentLogin.user?.staffId ?? currentLogin.user?.staffIdText;
