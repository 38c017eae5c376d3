import { refused, refusedByCode } from "@/core/log/failure";
import { isRecord } from "@/core/reading/answer";
import { endpoint, readFrom, writeOnce } from "../request";

// The customers tab and the binding of WeChat contacts to customers.

export const getMyCustomers = endpoint(readFrom, "tab/customers/list");
export const getCustomerDetail = endpoint(readFrom, "customer/detail");
export const decideWxFriendColleague = endpoint(writeOnce, "wx-friend/colleague-decision");
/** Returns the binding's id in `customerWxBindId`. */
export const bindCustomer = endpoint(writeOnce, "contact-bind/create");
export const unbindCustomer = endpoint(writeOnce, "contact-bind/unbind");

/** A customer of the Pelmar business system. */
export interface PelmarCustomer {
  customerId: string | number;
  customerName: string;
  customerPhone: string;
  categoryLine: string;
}

export async function queryPelmarEmployeeCustomers(
  customerPhones: string[],
  sessionId?: string,
): Promise<PelmarCustomer[]> {
  const { code, msg, data } = await readFrom("/api/workphone/customer/pelmar/list", {
    customerPhones,
    sessionId,
  });
  const unavailable = "Pelmar客户查询暂不可用，请稍后重试";
  if (code !== 0) throw refusedByCode(code, new Error(msg || unavailable));
  if (!isRecord(data) || !Array.isArray(data.items)) throw refused("items", new Error(unavailable));
  return data.items;
}
