/*
 * Adds friends for the customer tab and for the binding screen, while the list of bound customers
 * is handed over whole in its params.
 */
import { bind } from "../../server/world/bindings";
import { addContact } from "../../server/world/contacts";
import { addCustomer } from "../../server/world/customers";
import type { Samples } from "../samples";

export const samples: Samples = {
  TabCustomers(world, staffId) {
    // A second ahead of the world's clock, so this friend comes later than contacts dated up to
    // now.
    const lastContactAt = world.now() + 1000;
    const friend = addContact(world, { staffId, nickname: "刚聊过的好友", lastContactAt });
    bind(world, friend, addCustomer(world, { staffId, name: "好友的店" }));
    return { shows: friend.nickname };
  },
  BindCustomerScreen(world, staffId) {
    const { wxContactId } = addContact(world, { staffId, nickname: "待绑定的好友" });
    return { params: { wxContactId, contactType: 1 }, shows: "****" };
  },
  BoundCustomersScreen: () => ({
    params: {
      wxContactId: 7_300_001,
      boundCustomers: [
        { customerWxBindId: 1, customerName: "常州小鹿女装店", totalAmount: 12_800 },
      ],
    },
    shows: "¥12,800",
  }),
};
