import type { ComponentType } from "react";

/** The phone shows the app and nothing else. */
export function developmentRoot(): ComponentType | undefined {
  return undefined;
}
