/*
 * Drives the position lookup with a simulated phone and a local server: what is sent, what is kept
 * after success, and that a failure leaves the stored address alone. Each test starts with the
 * permission granted and a position found, then changes the answer it is about.
 */
import { beforeEach, expect, it } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { raiseLoginCount } from "@/core/storage/login";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import type { Backend } from "../../../../server/backend";
import { GeolocationSvc } from "./GeolocationSvc";

const ADDRESS = "tq-brivo-position-getIPPositionAddress";
const PLACE = { longitude: 116.404, latitude: 39.915, system: "GCJ-02" };

let server: Backend;
beforeEach(async () => {
  server = await startLocalApp();
  workPhone.answer("Permissions", "request", "granted");
  workPhone.answer("Location", "position", PLACE);
});

// The first position is converted and moves by about 0.006 degrees of longitude; the second is
// WGS-84 already and goes out unchanged.
it.each([
  ["GCJ-02", 116.39776, 39.9136],
  ["WGS-84", 116.404, 39.915],
])("sends a position in %s as WGS-84 and keeps its address", async (system, lng, lat) => {
  workPhone.answer("Location", "position", { ...PLACE, system });
  const address = await GeolocationSvc.getPositions();
  expect(server.requests.at(-1)?.body).toMatchObject({
    jsonParam: { lng: expect.closeTo(lng, 4), lat: expect.closeTo(lat, 4), coordType: "wgs84ll" },
  });
  expect(address.city).toBe("广州");
  expect(CommonStore.locateInformation).toBe(address);
});

// Each case breaks a different step; toBe then checks that the stored address is still the same
// object.
it.each<[string, () => unknown]>([
  [
    "only the coarse location is allowed",
    () =>
      workPhone.answer("Permissions", "request", (name: string) =>
        name === "ACCESS_COARSE_LOCATION" ? "granted" : "denied",
      ),
  ],
  ["the phone finds no position", () => workPhone.answer("Location", "position", new Error("off"))],
  ["the server refuses", () => server.fault(ADDRESS, { envelope: { code: -5, msg: "服务繁忙" } })],
])("fails with an empty message and keeps the address when %s", async (_case, prepare) => {
  const before = CommonStore.locateInformation;
  prepare();
  await expect(GeolocationSvc.getPositions()).rejects.toHaveProperty("message", "");
  expect(CommonStore.locateInformation).toBe(before);
});

it("drops the address if another login has begun meanwhile", async () => {
  const before = CommonStore.locateInformation;
  const slow = server.fault(ADDRESS, { hold: true });
  const asked = GeolocationSvc.getPositions();
  // Waits until the request has reached the server. A login raised earlier could stop the lookup
  // before the request and leave the check after it untested.
  await expect.poll(() => slow.hits).toBe(1);
  raiseLoginCount();
  slow.release();
  await expect(asked).rejects.toThrow();
  expect(CommonStore.locateInformation).toBe(before);
});
