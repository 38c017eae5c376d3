/*
 * Builds the readers that check Pelmar's answers, and derives the matching types from them, so
 * that a field is declared once for both. The store runs each answer through one of these before
 * using it.
 */
import {
  asId,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  record,
  required,
} from "@/core/reading/answer";
import { givenList, pelmarCustomerFields, pelmarPage } from "@/session/api/pelmarCustomers";

export const readCustomer = record({ customerId: asId, ...pelmarCustomerFields, createDt: asText });
export type Customer = Checked<typeof readCustomer>;

/**
 * Shared by the rows of the list and the single order, which is why routeOf accepts either.
 */
const orderFields = {
  customerId: asId,
  startCity: asTextOrEmpty,
  endCity: asTextOrEmpty,
  orderNumber: asTextOrEmpty,
  orderStatusStr: asTextOrEmpty,
};

/**
 * billId is marked as required because openOrder can't ask for an order without it.
 */
export const readOrders = pelmarPage(asRows({ billId: required(asId), ...orderFields }));
export type OrderRow = Checked<typeof readOrders>["items"][number];

export const readOrder = record({ ...orderFields, createdDt: asText });
export type Order = Checked<typeof readOrder>;

/** Amounts are in yuan, and shown as they came. */
const schemes = asRows({
  schemeId: asId,
  insuranceAmount: asText,
  feeDetails: asRecord({
    quotePrice: asText,
    transport: asText,
    pickupDelivery: asText,
    delivery: asText,
    insurance: asText,
    systemPrice: asText,
    systemPriceWithTax: asText,
    quotePriceWithTax: asText,
  }),
});

export const readQuote = record({ quoteId: asText, schemes: givenList(schemes) });
export type Quote = Checked<typeof readQuote>;
