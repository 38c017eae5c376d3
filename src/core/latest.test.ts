/*
 * Takes one `LatestLoads` through begin, join, login and dispose, each step acting on loads from
 * earlier ones.
 */
import { expect, it } from "vitest";
import { LatestLoads } from "./latest";
import { countLogin } from "./login";

it("makes a load late by a newer one, by the owner's end and by another login", () => {
  const loads = new LatestLoads();
  const first = loads.begin();
  const nextPage = loads.join();
  expect([first.late, nextPage.late]).toEqual([false, false]);

  const second = loads.begin();
  expect([first.late, nextPage.late, second.late]).toEqual([true, true, false]);
  countLogin();
  expect(second.late).toBe(true);

  // Begun after the login, so only `dispose` can make it late.
  const third = loads.begin();
  loads.dispose();
  expect(third.late).toBe(true);
});
