import { workPhone } from "./workPhone.web";

export async function copyText(text: string): Promise<unknown> {
  const answer = await workPhone.call("Clipboard", "setString", [text]);
  // A page that isn't in front may not write there; the simulated phone has its text all the same.
  await globalThis.navigator?.clipboard?.writeText(text).catch(() => {});
  return answer;
}
