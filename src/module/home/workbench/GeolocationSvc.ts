/*
 * Asks for permission, reads the phone's position, converts it and lets the server look up the
 * address, which is then kept in CommonStore. Each step needs the one before it; a refusal or
 * error on the way ends in the same rejection, with nothing stored.
 */
import gcoord from "gcoord";
import { deviceInfo } from "@/core/platform/device";
import { currentPosition } from "@/core/platform/location";
import { requestAndroidPermissions, requestIosPermission } from "@/core/platform/permissions";
import type { Position } from "@/core/platform/types";
import { asOptionalRecord } from "@/core/reading/answer";
import { loginCount } from "@/core/storage/login";
import { getLocationByIp } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";

type Address = typeof CommonStore.locateInformation;

/** Android refuses to ask for the fine location without the coarse one. */
async function mayLocate(): Promise<boolean> {
  // Only the first outcome counts: on Android that is the fine location, so a coarse grant alone
  // isn't enough.
  const [outcome] =
    deviceInfo().os === "android"
      ? await requestAndroidPermissions(["ACCESS_FINE_LOCATION", "ACCESS_COARSE_LOCATION"])
      : [await requestIosPermission("locationWhenInUse")];
  return outcome === "granted";
}

const inWgs84 = ({ longitude, latitude, system }: Position): [lng: number, lat: number] =>
  system === "GCJ-02"
    ? gcoord.transform([longitude, latitude], gcoord.GCJ02, gcoord.WGS84)
    : [longitude, latitude];

export const GeolocationSvc = {
  /** Finds the phone's address and keeps it. Rejects with an empty message: nothing is shown. */
  async getPositions(): Promise<Address> {
    // Remembered before the first await, so that an address asked for under one login isn't stored
    // under the next.
    const login = loginCount();
    const address = await findAddress(() => login === loginCount()).catch(() => undefined);
    if (!address || login !== loginCount()) throw new Error();
    CommonStore.locateInformation = address;
    return address;
  },
};

async function findAddress(isSameLogin: () => boolean): Promise<Address | undefined> {
  if (!(await mayLocate())) return undefined;
  const [lng, lat] = inWgs84(await currentPosition());
  // Finding the position can take a while; after a change of login it isn't sent at all.
  if (!isSameLogin()) return undefined;
  const answer = await getLocationByIp({ lng, lat, coordType: "wgs84ll" });
  return withData(asOptionalRecord({}))(answer).data as Address | undefined;
}
