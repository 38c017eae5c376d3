import { createHash } from "node:crypto";

/** The version of a card's completion items is a digest: two versions don't show which is later. */
export const completionVersionAfter = (earlier: unknown): string =>
  createHash("sha256").update(String(earlier)).digest("hex");
