import { createHash } from "node:crypto";

/** The version of a card's completion items is a digest: one can't tell which of two is later. */
export const completionVersionAfter = (earlier: unknown): string =>
  createHash("sha256").update(String(earlier)).digest("hex");
