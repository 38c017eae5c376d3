import type { Locator, Page } from "@playwright/test";

// Controls by their exact name, on the page or in a part of it.

export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("button", { name, exact: true });
export const tab = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("tab", { name, exact: true });
