/*
 * Sends the given fields through searchFormalList and reads its answer as customer rows.
 */
import { asPage } from "@/core/reading/answer";
import { searchFormalList } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { CUSTOMER_FIELDS } from "./rows";

export const fetchCustomers = (fields: object) =>
  searchFormalList(fields).then(withData(asPage(CUSTOMER_FIELDS)));
