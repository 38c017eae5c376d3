import { failureText } from "../reading/failureText";
import { toast } from "./toast";

/** Says why something failed, in the failure's own words or the usual ones. */
export const toastFailure = (error: unknown): void => toast.show(failureText(error));
