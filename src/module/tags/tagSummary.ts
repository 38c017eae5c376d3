const NAMED_TAGS = 2;
const NAME_LENGTH = 8;

function shortened(name: string): string {
  const characters = [...name];
  return characters.length > NAME_LENGTH ? `${characters.slice(0, NAME_LENGTH).join("")}…` : name;
}

/** Tags in one short line: the first ones by name, the others by their number. */
export function tagSummary(tags: readonly { name: string }[]) {
  const named = tags.slice(0, NAMED_TAGS).map(({ name }) => shortened(name));
  const others = tags.length - named.length;
  return { names: named.join(" · "), others: others > 0 ? ` +${others}` : "" };
}
