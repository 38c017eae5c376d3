/*
 * Validates the session of a work phone: the serial number in the query must belong to a known
 * device, and the session found for it is signed in and returned. The reply is one flat object
 * joined from the session, its device, its employee and the company, with several ids given both
 * as a number and as text.
 */
import { type OpenCall, type OpenHandlers, Refusal, sessionInvalid } from "../call";
import { company } from "../world/people";
import { deviceOf, type Session, sessionOf } from "../world/sessions";
import type { World } from "../world/world";

/** The session as the V1 contract describes it. */
export function sessionData(world: World, session: Session) {
  // `regId` is derived from the device id by adding 1000, so device 12 gets 1012.
  const device = deviceOf(world, session.phoneSn);
  const { staff } = session;
  return {
    sessionId: session.id,
    businessContractVersion: 1,
    providerType: device.providerType,
    providerName: device.providerName,
    capabilities: device.capabilities,
    businessSessionStatus: device.businessSessionStatus,
    staffId: staff.staffId,
    staffIdText: String(staff.staffId),
    customerId: company.customerId,
    customerIdText: String(company.customerId),
    regId: device.deviceId + 1000,
    regIdText: String(device.deviceId + 1000),
    deviceId: device.deviceId,
    deviceIdText: String(device.deviceId),
    cid: company.cid,
    staffName: staff.name,
    mobile: staff.mobile,
    level: staff.level,
    depId: staff.depId,
    phoneSn: device.phoneSn,
  };
}

function validateSession({ world, query, signIn }: OpenCall) {
  const phoneSn = query.phoneSn;
  if (!world.devices.some((one) => one.phoneSn === phoneSn)) {
    throw new Refusal("工作机未登记", { code: -404 });
  }
  const session = sessionOf(world, phoneSn ?? "");
  if (!session) throw sessionInvalid();
  // Comes after both refusals, so a request that is refused signs nobody in.
  signIn(session);
  return sessionData(world, session);
}

export const session: OpenHandlers = {
  "/api/workphone/validateSession": validateSession,
};
