import {
  asFlag,
  asId,
  asRows,
  asText,
  type Check,
  type Checked,
  mismatch,
  record,
  required,
  withDefault,
} from "@/core/reading/answer";

// Pelmar's customers, as the test page, the binding screen and the bindings card all read them.

/** Malformed rows are left out, but a missing list is an error, not an empty list. */
export const givenList =
  <Row>(rows: Check<Row[]>): Check<Row[]> =>
  (value) =>
    Array.isArray(value) ? rows(value) : mismatch();

export const pelmarPage = <Row>(rows: Check<Row[]>): Check<{ items: Row[]; hasNext: boolean }> => {
  const read = record({ items: givenList<unknown>(rows), hasNext: withDefault(asFlag, false) });
  return read as Check<{ items: Row[]; hasNext: boolean }>;
};

export const pelmarCustomerFields = {
  customerName: (value: unknown) => asText(value) || "未命名客户",
  customerPhone: asText,
  /** The route that the customer asks about, such as "深圳市－北京市". */
  categoryLine: asText,
};

/** The answer of a search, and that of a friend's bindings. */
export const readPelmarCustomers = pelmarPage(
  asRows({ customerId: required(asId), ...pelmarCustomerFields }),
);

export type PelmarCustomer = Checked<typeof readPelmarCustomers>["items"][number];

/** Eleven digits are a phone number; everything else is a name. */
export const pelmarCustomerQuery = (keyword: string) =>
  /^\d{11}$/.test(keyword) ? { customerPhone: keyword } : { customerName: keyword };
