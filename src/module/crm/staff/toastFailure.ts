import { failureText } from "@/core/failureText";
import { toast } from "@/core/toast";

export const toastFailure = (error: unknown): void => toast.show(failureText(error));
