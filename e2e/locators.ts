import type { Locator, Page } from "@playwright/test";

// Controls by their exact name, on the page or in a part of it.

export const button = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("button", { name, exact: true });
export const tab = (within: Page | Locator, name: string | RegExp) =>
  within.getByRole("tab", { name, exact: true });

/** What a touch on the control would press as soon as the page shows the text, or no longer does. */
export const pressedOnce = (control: Locator, text: string, shows: boolean) =>
  control.evaluate(
    async (element, [text, shows]) => {
      const { x, y } = element.getBoundingClientRect();
      while (document.body.textContent.includes(text) !== shows)
        await new Promise(requestAnimationFrame);
      return document.elementFromPoint(x + 20, y + 20)?.closest("button")?.textContent;
    },
    [text, shows] as const,
  );
