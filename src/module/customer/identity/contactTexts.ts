/** Several facts about a contact in one line; those that are empty are left out. */
export const metaLine = (...parts: (string | false | null | undefined)[]): string =>
  parts.filter(Boolean).join(" · ");
