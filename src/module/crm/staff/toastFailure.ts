/*
 * Shows a caught error's text to the user as a toast.
 */
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";

export const toastFailure = (error: unknown): void => toast.show(failureText(error));
