import { logFailure } from "../log/failure";
import { toast } from "../look/toast";
import { canOpenUrl, openUrl } from "../platform/system";

/** Hands a number to the phone's own dialler, where the employee places the call. */
export async function callPhoneNumber(number: string): Promise<void> {
  const link = `tel:${number}`;
  try {
    if (await canOpenUrl(link)) await openUrl(link);
    else toast.show("该号未正常使用，请检查号码是否正确", 2);
  } catch (error) {
    // The employee sees that no dialler opened. Android's words quote the address.
    logFailure("dialler", String(error).replace(number, "***"));
  }
}
