import { currentLogin } from "./currentLogin";

/** The user's id for requests: the number, or the string if the login has only that. */
export const ownStaffId = () => currentLogin.user?.staffId ?? currentLogin.user?.staffIdText;
