import { openOutside } from "@/core/links/openOutside";

/** True leaves the address to the system. */
export type LinkHandler = (address: string) => boolean;

export function followLink(address: string, handler: LinkHandler): void {
  if (handler(address)) openOutside(address);
}

/** Reduces a link or picture whose address is still arriving to its text. Other brackets stay. */
export const withoutOpenAddress = (answer: string): string =>
  answer.replace(/!?\[([^[\]\n]*)\]\((?:[a-z]*|(?:<|[a-z]+:)[^()\n]*)$/i, "$1");
