/*
 * Checks that an id's length picks the store: 19 digits give the newer address, 10 the older one.
 */
import { expect, it } from "vitest";
import { getHttpImgUrl } from "./documentUrl";

it("finds documents in the older and in the newer store", () => {
  // The thumbnail flag changes nothing in the newer store's address.
  const url = getHttpImgUrl("1234567890123456789", true);
  expect(url).toMatch(/\/doc\/stream\/1234567890123456789$/);
  expect(getHttpImgUrl("1234567890", true)).toMatch(
    /[^/]\/workphone\/readFile\.do\?fileid=1234567890&thumbflag=1$/,
  );
  expect(getHttpImgUrl("")).toBe("");
});
