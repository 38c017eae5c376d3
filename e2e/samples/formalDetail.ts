/*
 * Opens the detail of the member's first customer, recognised by the mobile number.
 */
import { customersOf } from "../../server/world/customers";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  FormalDetailScreen(world, staffId) {
    const { customerId, mobile } = first(customersOf(world, staffId));
    return { params: { id: customerId }, shows: mobile };
  },
};
