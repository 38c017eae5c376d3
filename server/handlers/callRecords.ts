/*
 * Serves the call log of one phone, named by its serial number. Calls are filtered, sorted and cut
 * to a page before customers are looked up, so that search runs for the rows sent and not for the
 * whole log.
 */
import { dateTimeOf } from "../businessTime";
import { type Call, count, type Handlers, page, text } from "../call";

/** The calls of a work phone, the latest first, with the customer behind each known number. */
function list({ world, body }: Call) {
  const phoneSn = text(body, "phoneSn");
  // An empty or missing value sets no filter, and neither does callType 0. Number lets "2" match
  // the stored 2.
  const { callType, searchKey } = body;
  const found = world.calls
    .filter((one) => one.phoneSn === phoneSn)
    .filter((one) => !callType || one.callType === Number(callType))
    .filter((one) => !searchKey || one.phoneNumber.includes(String(searchKey)))
    .sort((a, b) => b.at - a.at);
  const rows = page(found, count(body, "pageNo", 1), count(body, "pageSize", 20));
  return {
    total: found.length,
    sum: null,
    rows: rows.map(({ id, phoneNumber, callType: kind, at, duration, phoneLocation }) => {
      const customer = world.customers.find(({ mobile }) => mobile === phoneNumber);
      // Stays undefined for an unknown number, and spreading undefined below leaves the
      // customerInfo key out.
      const customerInfo = customer && { name: customer.name, tags: customer.tags };
      const record = { id, phoneNumber, callType: kind, callDate: dateTimeOf(at), duration };
      return { ...record, phoneLocation, ...(customerInfo && { customerInfo }) };
    }),
  };
}

export const callRecords: Handlers = { "/api/workphone/callRecord/list": list };
