/*
 * Turns the fields of a request into tests on customer profiles, and a profile into the basic list
 * row. A filter that the request doesn't choose gives undefined in place of a test, and the
 * builders here keep to that rule so that an empty filter doesn't narrow a list. Product filters
 * are built once and then applied to what a customer bought, didn't buy or was recommended. The
 * callers run the tests and may add their own tests and row fields.
 */
import type { Fields } from "../../call";
import { recommendationsOf } from "../../world/crm/facts";
import type { Profile } from "../../world/crm/profiles";
import type { Recommendation } from "../../world/crm/records";
import { chosenId } from "../../world/crm/select";
import { bizTypes, industries, nameIn, type Product } from "../../world/dictionaries";
import { staffOf } from "../../world/people";
import type { World } from "../../world/world";
import { filtersOf, passing, type Test } from "./listQuery";

// The filters and the row fields that all lists of customers share.

/** A product line, one of its device types, or both. */
function chosenProduct(fields: Fields, line: string, device: string): Test<Product> {
  const [bit, devType] = [chosenId(fields, line), chosenId(fields, device)];
  // With neither half chosen there is no test at all. A function that accepts everything would
  // count as a chosen filter in `recommended` and `customerTests`.
  if (bit === undefined && devType === undefined) return undefined;
  return (one) =>
    one.sysTypeBit === (bit ?? one.sysTypeBit) && one.devType === (devType ?? one.devType);
}

/**
 * The tests run on the recommendations, and the customers follow from those that pass. So product,
 * date and outcome have to match in the same recommendation: one of product A in May and one of
 * product B in June don't add up to product A in June.
 */
function recommended(world: World, fields: Fields): Test<Profile> {
  const { within, is } = filtersOf<Recommendation>(fields);
  const isProduct = chosenProduct(fields, "recommendSysTypeBit", "recommendDevType");
  const tests: Test<Recommendation>[] = [
    isProduct && ((one) => isProduct(one.product)),
    within("recommendDateBegin", "recommendDateEnd", (one) => one.day),
    is("recommendFormalFlag", (one) => one.isBought),
  ];
  // Without this exit all recommendations would pass, and the set below would still drop the
  // customers who were never recommended anything.
  if (!tests.some(Boolean)) return undefined;
  // The set is made once per query, so testing a customer is a mere lookup.
  const ids = new Set(passing(recommendationsOf(world), tests).map((one) => one.customerId));
  return (one) => ids.has(one.id);
}

export function customerTests(world: World, fields: Fields): Test<Profile>[] {
  const { within, is, contains, among, followed, ifChosen } = filtersOf<Profile>(fields);
  const bought = chosenProduct(fields, "sysTypeBit", "devType");
  const notBought = chosenProduct(fields, "excludeSysTypeBit", "excludeDevType");
  // The product tests need the `&&` because `some` can't be called with undefined. Both device
  // limits include their own value: from 3 to 5 finds customers with 3, 4 or 5 devices.
  return [
    within("formalDateStart", "formalDateEnd", (one) => one.day),
    followed(
      "lastServeDateBegin",
      "lastServeDateEnd",
      "includeNotServe",
      (one) => one.lastService?.day,
    ),
    among("formalUserIds", (one) => one.id),
    contains("mobile", (one) => one.customer.mobile),
    contains("sn", (one) => one.sn),
    contains("address", (one) => one.detailAddress),
    is("sourceId", (one) => one.sourceId),
    // The industry 0 is "不限".
    ifChosen("industryId", (one, id) => id === 0 || one.customer.industryId === id),
    is("bizTypeId", (one) => one.bizTypeId),
    is("cityId", (one) => one.customer.cityId),
    is("marketId", (one) => one.marketId),
    bought && ((one) => one.products.some(bought)),
    notBought && ((one) => !one.products.some(notBought)),
    recommended(world, fields),
    ifChosen("deviceNumMin", (one, least) => one.deviceNum >= least),
    ifChosen("deviceNumMax", (one, most) => one.deviceNum <= most),
    is("isActive", (one) => one.activeDeviceNum > 0),
    among("revenueLevels", (one) => one.revenueLevel),
    among("receiptActiveLevels", (one) => one.receiptActiveLevel),
    is("owingGoods", (one) => one.owingGoods),
  ];
}

/** For the screens that put the city in front of the name. */
export const nameWithoutCity = ({ customer, city }: Profile): string =>
  customer.name.replace(city, "");

export function customerRow(world: World, one: Profile) {
  // Several products can belong to one line, so the set drops repeated names and keeps them in the
  // order of their first product.
  const sysTypeNames = [...new Set(one.products.map(({ sysTypeName }) => sysTypeName))];
  // The active names are the first `activeDeviceNum` of all names: with two names and one active
  // device the first is shown, with none the list is empty, and with five both are.
  return {
    id: one.id,
    name: one.customer.name,
    belongStaffName: staffOf(world, one.staffId).name,
    sysTypeNames,
    activeSysTypeNames: sysTypeNames.slice(0, one.activeDeviceNum),
    bizTypeName: nameIn(bizTypes, one.bizTypeId),
    industryNames: [nameIn(industries, one.customer.industryId)],
    deviceNum: one.deviceNum,
    activeDeviceNum: one.activeDeviceNum,
  };
}
