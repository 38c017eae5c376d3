import { workPhone } from "./workPhone.web";

export async function copyText(text: string): Promise<unknown> {
  const answer = await workPhone.call("Clipboard", "setString", [text]);
  // A page without focus may not write to the browser's clipboard; the simulated phone's clipboard
  // has the text anyway.
  await globalThis.navigator?.clipboard?.writeText(text).catch(() => {});
  return answer;
}
