import { type Call, type Handlers, jsonParam, Malformed, text } from "../call";

/** Milliseconds until the business system has recorded a call. */
const RECORDED_MS = 3000;

/** The record id of a customer's latest call; null until the call is recorded. */
function lastCallLog(call: Call) {
  const fields = jsonParam(call);
  const customer = call.world.customers.find(
    (one) => one.customerId === Number(fields.formalUserId),
  );
  const begun = Date.parse(`${text(fields, "createdDateBegin").replace(" ", "T")}+08:00`);
  if (!customer || Number.isNaN(begun)) throw new Malformed("formalUserId or createdDateBegin");
  const isRecorded = call.world.now() - begun >= RECORDED_MS;
  return { val: isRecorded ? 9_000_000 + customer.customerId : null };
}

function staffByIds(call: Call) {
  const ids = text(jsonParam(call), "staffId").split(",");
  const found = call.world.staff.filter((one) => ids.includes(String(one.staffId)));
  return { rows: found.map(({ staffId, name }) => ({ staffId, staffName: name })) };
}

/** What the app looks up for the company's web pages. */
export const webPages: Handlers = {
  "tq-brivo-customer-serve-log-getLastIncompleteCallLogId": lastCallLog,
  "tq-brivo-staff-getStaffById": staffByIds,
};
