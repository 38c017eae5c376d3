import { openOutside } from "@/core/links/openOutside";

/** True leaves the address to the system. */
export type LinkHandler = (address: string) => boolean;

export function followLink(address: string, handler: LinkHandler): void {
  if (handler(address)) openOutside(address);
}

/** Of a link or picture whose address is still arriving, only the words. */
export const withoutOpenAddress = (answer: string): string =>
  answer.replace(/!?\[([^[\]\n]*)\]\([^()\n]*$/, "$1");
