/*
 * Names the identity kinds of a contact, preferring the labels or title that came with it and
 * falling back to the fixed name of the kind.
 */
import { isFilledText } from "@/core/reading/answer";
import type { IdentityKind } from "@/session/api/bff/friends";

export const IDENTITY_KIND_LABELS: Record<IdentityKind, string> = {
  COLLEAGUE: "同事",
  SUPPLIER: "供应商",
  PEER: "同行",
};

/** The company sets these kinds elsewhere: here they are neither bound nor marked as colleagues. */
export const isReadonlyIdentityKind = (kind: unknown): kind is "SUPPLIER" | "PEER" =>
  kind === "SUPPLIER" || kind === "PEER";

export function buildIdentityLabelText(kind: IdentityKind, labels?: readonly unknown[]): string {
  const named = (labels ?? []).filter(isFilledText).map((label) => label.trim());
  // Without a usable label the join gives "", which is falsy, so the kind's name steps in.
  return named.join("/") || IDENTITY_KIND_LABELS[kind];
}

export const buildIdentityDetailTitle = (kind: IdentityKind, title?: string): string =>
  `${title?.trim() || IDENTITY_KIND_LABELS[kind]}详情`;
