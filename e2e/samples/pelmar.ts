/*
 * Opens the tab, and the screen bound to the customer of the first order, recognised by that
 * order's number.
 */
import { pelmarOf } from "../../server/world/pelmar";
import { first, type Samples } from "../samples";

/**
 * Read by `allSamples`, which attaches it to both samples.
 */
export const settings = { PELMAR_TEST_BUILD: true };

export const samples: Samples = {
  TabPelmar: () => ({ shows: "客户与托运单" }),
  PelmarScreen(world) {
    const { customerId, orderNumber } = first(pelmarOf(world).orders);
    return { params: { boundCustomerId: customerId }, shows: orderNumber };
  },
};
