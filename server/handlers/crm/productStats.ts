/*
 * Breaks down sales, recommendations and customers by product, unit and city for the dashboard's
 * period. The two sales tables get their records from `salesBehind` and turn them into a row with
 * `figuresOf`, which takes the row's own sales and the whole they are a share of. What serves as
 * that whole differs between the two tables. The other two statistics count records directly and
 * leave out products or cities that have none.
 */
import { type Call, type Handlers, jsonParam } from "../../call";
import { dealsOf } from "../../world/crm/deals";
import { factsOf, recommendationsOf } from "../../world/crm/facts";
import { countWhere } from "../../world/crm/opportunityFigures";
import {
  type Dimension,
  dimensionOf,
  dimensionsOf,
  salesBehind,
} from "../../world/crm/productSales";
import { fractionOf, inTenThousands, percentOf } from "../../world/crm/rates";
import { ALWAYS, chosenId, select, sumOf, whoseOf } from "../../world/crm/select";
import { unitsBelow } from "../../world/crm/units";
import { cities, productSystems, products } from "../../world/dictionaries";
import { dashboardPeriod } from "./coreIndex";

/**
 * A tuple read by position throughout: first purchases, add-ons, renewals due, renewals made.
 * Changing the order in `salesBehind` would swap figures here without a type error if the records
 * have the same type.
 */
type Sales = ReturnType<typeof salesBehind>;

const yuanOf = (records: { amount: number }[]) => sumOf(records, ({ amount }) => amount);
/**
 * The skipped third entry is money still due, not income: with 300 from first purchases, 100 from
 * add-ons, 100 renewed and 400 due, the income is 500.
 */
const incomeOf = ([first, addOns, , renewed]: Sales) => yuanOf([...first, ...addOns, ...renewed]);

/**
 * A customer counts once per product and seller, however often it bought: so products add up to
 * their product line, and staff to their department.
 */
const buyersOf = (records: Sales[number]) =>
  new Set(records.map((one) => `${one.customerId} ${one.product.devType} ${one.staffId}`)).size;

/** `contributeRatio` is the share of `whole`; the other ratios are within `sales`. */
function figuresOf(sales: Sales, whole: Sales) {
  // Renewals are measured against what was due, while the first-purchase and add-on ratios are
  // measured against income.
  const [first, addOns, due, renewed] = sales;
  return {
    newCustomerMoney: inTenThousands(yuanOf(first)),
    newCustomerCount: buyersOf(first),
    newCustomerMoneyRatio: percentOf(yuanOf(first), incomeOf(sales)),
    oldCustomerMoney: inTenThousands(yuanOf(addOns)),
    oldCustomerCount: buyersOf(addOns),
    oldCustomerMoneyRatio: percentOf(yuanOf(addOns), incomeOf(sales)),
    shouldRenewMoney: inTenThousands(yuanOf(due)),
    shouldRenewCount: buyersOf(due),
    shouldRenewDeviceCount: sumOf(due, ({ devices }) => devices),
    alreadyRenewMoney: inTenThousands(yuanOf(renewed)),
    alreadyRenewCount: buyersOf(renewed),
    alreadyRenewRatio: percentOf(yuanOf(renewed), yuanOf(due)),
    contributeRatio: percentOf(incomeOf(sales), incomeOf(whole)),
  };
}

/** The last row is the total. */
function productSales(call: Call) {
  const fields = jsonParam(call);
  // Here the request's `staffId` goes to `whoseOf` as `viewerId`, not as `staffId` like in the
  // staff handlers, so the two choices aren't interchangeable.
  const choice = { depId: chosenId(fields, "depId"), viewerId: chosenId(fields, "staffId") };
  const selection = { period: dashboardPeriod(call), whose: whoseOf(call, choice) };
  const whole = salesBehind(call.world, selection);
  const rowOf = (dimension: Dimension) => ({
    statDimensionId: dimension.id,
    statDimensionName: dimension.name,
    ...figuresOf(salesBehind(call.world, selection, dimension), whole),
  });
  // The total is worked out from the undivided sales instead of adding up the rows, and is
  // compared with itself for its contribution.
  const total = { statDimensionName: "合计", ...figuresOf(whole, whole) };
  return { rows: [...dimensionsOf(fields).map(rowOf), total] };
}

function salesByUnit(call: Call) {
  const period = dashboardPeriod(call);
  const dimension = dimensionOf(jsonParam(call));
  // The whole is limited to the same dimension as the rows, so a unit's contribution is its share
  // of the chosen product's income, not of all income.
  const whole = salesBehind(call.world, { period, whose: whoseOf(call) }, dimension);
  const rows = unitsBelow(call).map(({ id, name, isDepartment, whose }) => ({
    orgId: id,
    orgName: name,
    orgType: isDepartment ? 1 : 0,
    ...figuresOf(salesBehind(call.world, { period, whose }, dimension), whole),
  }));
  return { rows };
}

function recommendedProducts(call: Call) {
  const selection = { period: dashboardPeriod(call), whose: whoseOf(call) };
  const all = select(recommendationsOf(call.world), selection);
  const rows = products.flatMap(({ sysTypeBit, devType, shortName }) => {
    const made = all.filter(({ product }) => product.devType === devType);
    const formalNum = countWhere(made, ({ isBought }) => isBought);
    // The two counts add up to `customerNum`: 8 recommendations of which 3 were bought give 3 and
    // 5.
    const row = {
      productLineId: sysTypeBit,
      productId: devType,
      name: shortName,
      customerNum: made.length,
      formalNum,
      notFormalNum: made.length - formalNum,
      formalRate: fractionOf(formalNum, made.length),
    };
    return made.length > 0 ? [row] : [];
  });
  return { rows };
}

/** Customers count under the product line they bought first. Totals run up to the period's end. */
function customersByCity(call: Call) {
  const { world } = call;
  const period = dashboardPeriod(call);
  const firstOrders = factsOf(world).orders.filter(({ kind }) => kind === "first");
  // The line is looked up among first orders of any date and any seller, so the caller's selection
  // can't move a customer to another line.
  const lineOf = new Map(firstOrders.map((one) => [one.customerId, one.product.sysTypeBit]));
  // With May as the period, 40 deals up to 31 May, 6 of them made in May, give a total of 40 and 6
  // new ones.
  const soFar = { start: ALWAYS.start, end: period.end };
  const deals = select(dealsOf(world), { period: soFar, whose: whoseOf(call) });
  const rows = cities().flatMap(({ codeName, codeValue }) => {
    const here = deals.filter(({ customer }) => customer.cityId === codeValue);
    const productCustomerStats = productSystems().map(({ sysTypeBit, sysTypeName }) => {
      // A customer without a first order counts under the line whose `sysTypeBit` is 1, so they
      // still appear in the city's totals.
      const all = here.filter(
        ({ customer }) => (lineOf.get(customer.customerId) ?? 1) === sysTypeBit,
      );
      return {
        sysType: sysTypeBit,
        sysName: sysTypeName,
        newCustomerNum: select(all, { period }).length,
        totalCustomerNum: all.length,
      };
    });
    return here.length > 0 ? [{ cityId: codeValue, city: codeName, productCustomerStats }] : [];
  });
  return { rows };
}

export const productStats: Handlers = {
  "tq-brivo-daily-findProductLineSaleList": productSales,
  "tq-brivo-daily-findOrgProductLineSaleList": salesByUnit,
  "tq-brivo-customer-recommend-recommendProdStat": recommendedProducts,
  "tq-brivo-daily-findCustomerCityStat": customersByCity,
};
