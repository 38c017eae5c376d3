/*
 * Signs employees in by captcha, by staff code or through the demo, and tells the demo page which
 * accounts it can use. Each login first finds an employee and checks the credential, then renews
 * the session of a phone and hands it to the call's own `signIn`. The first two take the phone
 * from the request and share one answer; the demo finds the phone through the employee and answers
 * with `sessionData`.
 */
import { type Fields, type OpenCall, type OpenHandlers, Refusal, text } from "../call";
import { company, presentStaff, type Staff } from "../world/people";
import { deviceOf, renewSession } from "../world/sessions";
import type { World } from "../world/world";
import { sessionData } from "./session";

/** Every account of the sample data has this password, and every text message this code. */
export const PASSWORD = "yunhe2026";
export const CAPTCHA = "246810";

/**
 * Gives one message for an unknown employee and for a wrong credential, so the answer does not
 * tell which of the two failed.
 */
function found(staff: Staff | undefined, allowed: boolean, msg: string): Staff {
  if (!staff || !allowed) throw new Refusal(msg);
  return staff;
}

const byMobile = (world: World, fields: Fields) =>
  presentStaff(world).find(({ mobile }) => mobile === text(fields, "mobile"));

/** Logins by captcha or staff code get the older form of answer, with numeric ids only. */
function signIn({ world, body, signIn }: OpenCall, staff: Staff) {
  // The device is looked up first, as its serial number decides which session is renewed and its
  // id goes into the answer.
  const { phoneSn, deviceId } = deviceOf(world, text(body, "phoneSn"));
  const session = renewSession(world, phoneSn, staff);
  // This is the callback from the call, which hides the function of the same name inside this
  // body. It is no recursion.
  signIn(session);
  return {
    sessionId: session.id,
    staffId: staff.staffId,
    customerId: company.customerId,
    regId: deviceId + 1000,
    deviceId,
    userName: staff.name,
    level: staff.level,
    depId: staff.depId,
    extProps: { cid: company.cid },
  };
}

function sendCaptcha({ world, body }: OpenCall) {
  // Called for its check alone; the value is not used. No message is sent here, and the accepted
  // code is a constant.
  text(body, "phoneSn");
  found(byMobile(world, body), true, "该手机号未登记");
  return null;
}

function login(call: OpenCall) {
  const right = text(call.body, "captcha") === CAPTCHA;
  return signIn(call, found(byMobile(call.world, call.body), right, "验证码错误"));
}

function staffLogin(call: OpenCall) {
  const code = text(call.body, "staffCode");
  const staff = presentStaff(call.world).find(({ staffCode }) => staffCode === code);
  return signIn(call, found(staff, call.body.password === PASSWORD, "工号或密码错误"));
}

/** The demo's accounts are the people who have a work phone. */
const accounts = (world: World) =>
  world.devices.flatMap(({ staffId }) => {
    // An employee with several devices is listed once for each, and a device whose employee is not
    // found adds no account.
    const staff = world.staff.find((one) => one.staffId === staffId);
    return staff ? [{ name: staff.name, mobile: staff.mobile, password: PASSWORD }] : [];
  });

/**
 * The first account is also spread into the top level, as `name`, `mobile` and `password`. With no
 * accounts, spreading undefined adds nothing.
 */
const demoConfig = ({ world }: OpenCall) => ({
  workphoneUrl: `${world.origin}/workphone/`,
  ...accounts(world)[0],
  accounts: accounts(world),
});

function demoLogin({ world, body, signIn }: OpenCall) {
  // An empty or missing password has its own message, so it is tested before the employee is
  // looked up.
  if (!body.password) throw new Refusal("authc_cred_pass_null");
  const staff = found(byMobile(world, body), body.password === PASSWORD, "账号或密码错误");
  // The request names no phone here. The first device assigned to the employee is used, and an
  // employee without one cannot enter the demo.
  const device = world.devices.find(({ staffId }) => staffId === staff.staffId);
  if (!device) throw new Refusal("demo_login_mobile_not_allowed");
  const session = renewSession(world, device.phoneSn);
  // The mark has to be on the session before `sessionData` reads it. The friend detail handlers
  // also use it to show portraits of unbound buyers.
  session.isDemo = true;
  signIn(session);
  return sessionData(world, session);
}

export const logins: OpenHandlers = {
  "/api/workphone/sendCaptcha": sendCaptcha,
  "/api/workphone/login": login,
  "/api/workphone/staffLogin": staffLogin,
  "/api/workphone/demoLogin": demoLogin,
  "tq-oa-workphone-demoConfig": demoConfig,
};
