/** The n-th choice, starting over after the last: varied sample data without randomness. */
export function pick<T>(choices: readonly T[], n: number): T {
  const choice = choices[n % choices.length];
  if (choice === undefined) throw new Error("Nothing to pick from");
  return choice;
}

/** Removes the first item that fits from `rest`, and returns it. */
export function take<T>(rest: T[], fits: (one: T) => boolean): T | undefined {
  const place = rest.findIndex(fits);
  return place < 0 ? undefined : rest.splice(place, 1)[0];
}
