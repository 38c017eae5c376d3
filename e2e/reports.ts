import type { Locator, Page } from "@playwright/test";
import type { Fields } from "../server/call";
import type { WorkPhoneServer } from "../server/server";
import { expect } from "./fixtures";
import { first } from "./samples";

// Shared by the journeys through the screens of figures.

export const BUSY = { envelope: { code: -5, msg: "服务繁忙" } };

export const header = (page: Page, label: string) =>
  page.getByRole("columnheader").filter({ hasText: label });
export const bodyRows = (page: Page) =>
  page.getByRole("row").filter({ has: page.getByRole("cell") });
export const cell = (page: Page, row: string, at: number) =>
  bodyRows(page).filter({ hasText: row }).getByRole("cell").nth(at);
export const chart = (page: Page, label: string) => page.frameLocator(`iframe[title="${label}"]`);

/** A cell's value without the lines under it. */
export const amountIn = async (place: Locator) => first((await place.innerText()).split("\n"));

/** The fields of each call of a gateway method so far. */
export const sent = ({ requests }: WorkPhoneServer, path: string) =>
  requests
    .filter((one) => one.path === path)
    .map(({ body }) => (body as { jsonParam: Fields }).jsonParam);

export async function scrollTo(page: Page, wanted: Locator) {
  await page.mouse.move(200, 600);
  await expect(async () => {
    await page.mouse.wheel(0, 3000);
    await expect(wanted).toBeVisible({ timeout: 300 });
  }).toPass();
}

/** Makes "本年" mean last year, which is full of samples on whatever day the journey runs. */
export const turnBackAYear = (page: Page) =>
  page.clock.setSystemTime(new Date(new Date().getFullYear() - 1, 11, 15));
