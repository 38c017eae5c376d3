/** The n-th of a few choices, round and round: variety in sample data without chance. */
export function pick<T>(choices: readonly T[], n: number): T {
  const choice = choices[n % choices.length];
  if (choice === undefined) throw new Error("Nothing to pick from");
  return choice;
}

/** Takes the first that fits out of the rest. */
export function take<T>(rest: T[], fits: (one: T) => boolean): T | undefined {
  const place = rest.findIndex(fits);
  return place < 0 ? undefined : rest.splice(place, 1)[0];
}
