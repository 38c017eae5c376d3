/** The n-th of a few choices, round and round: variety in sample data without chance. */
export function pick<T>(choices: readonly T[], n: number): T {
  const choice = choices[n % choices.length];
  if (choice === undefined) throw new Error("Nothing to pick from");
  return choice;
}
