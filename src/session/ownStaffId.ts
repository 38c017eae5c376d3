import { currentLogin } from "./currentLogin";

/** The user's id as a request wants it: the number, which some logins have only as a text. */
export const ownStaffId = () => currentLogin.user?.staffId ?? currentLogin.user?.staffIdText;
