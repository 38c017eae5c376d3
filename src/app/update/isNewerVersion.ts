/** Compares dotted versions number by number; what is missing counts as 0, and "3beta" as 3. */
export function isNewerVersion(offered: string, installed: string): boolean {
  const [theirs, ours] = [offered, installed].map((version) =>
    version.split(".").map((part) => Number.parseInt(part, 10) || 0),
  ) as [number[], number[]];
  const length = Math.max(theirs.length, ours.length);
  for (let at = 0; at < length; at += 1) {
    const difference = (theirs[at] ?? 0) - (ours[at] ?? 0);
    if (difference !== 0) return difference > 0;
  }
  return false;
}
