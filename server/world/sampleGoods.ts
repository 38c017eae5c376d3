import { boundCustomers } from "./bindings";
import type { Contact } from "./contacts";
import { industries, nameIn } from "./dictionaries";
import { pick } from "./pick";
import type { Records } from "./records";

/** What a shop of each trade asks for. */
const GOODS = {
  童装: ["儿童卫衣", "童裤"],
  牛仔: ["直筒牛仔裤", "牛仔外套"],
  男装: ["男款夹克", "休闲长裤"],
  针织: ["针织开衫", "打底衫"],
  外套: ["短款外套", "风衣"],
  女装: ["碎花连衣裙", "通勤衬衫", "阔腿裤", "半身裙"],
} as const;

export type Trade = keyof typeof GOODS;

/** The trade of the friend's shops or in the friend's name, by default 女装. */
export function tradeOf(world: Records, friend: Contact): Trade {
  const shops = boundCustomers(world, friend).map((one) => nameIn(industries, one.industryId));
  const words = [...shops, friend.alias, friend.nickname].join();
  return (Object.keys(GOODS) as Trade[]).find((trade) => words.includes(trade)) ?? "女装";
}

/** Always the same for one friend. */
export const goodsFor = (world: Records, friend: Contact): string =>
  pick(GOODS[tradeOf(world, friend)], Number(friend.wxContactId.slice(-4)));

/** In the texts of the samples "*" stands for what the friend asks for. */
export const withGoods = (text: string, world: Records, friend: Contact): string =>
  text.replaceAll("*", goodsFor(world, friend));
