/*
 * Makes transport quotes with a price for each scheme and keeps them in the shared `quotes` list.
 * `quote` hands `quoteRequests` a function that makes the quote; `schemesFor` checks the body and
 * works out the fees before anything is stored, so a bad body adds no quote.
 */
import { type Fields, isFields, list, Malformed, Refusal, text } from "../call";
import type { Pelmar } from "../world/pelmar";
import { choice } from "./contactFields";

const TAX = 1.09;

function fieldsOf(value: unknown, name: string): Fields {
  if (!isFields(value)) throw new Malformed(`${name}: object expected`);
  return value;
}

/**
 * Uses the first two digits of the city code: "330100" gives 33. The city's name doesn't affect
 * the price.
 */
function provinceOf(body: Fields, name: string): number {
  const city = fieldsOf(body[name], name);
  text(city, "cityName");
  const code = text(city, "cityCode");
  if (!/^\d{6}$/.test(code)) throw new Malformed(`${name}.cityCode: six digits expected`);
  return Number(code.slice(0, 2));
}

/** Made-up prices that depend on the route, the vehicle and the transport plan. */
function schemesFor(body: Fields) {
  // The difference of the two province numbers stands in for distance: 33 and 11 give 22, and a
  // route within one province gives 0.
  const distance = Math.abs(provinceOf(body, "origin") - provinceOf(body, "destination"));
  const vehicle = fieldsOf(body.vehicle, "vehicle");
  const insuranceAmount = Math.round(Number(text(vehicle, "vehicleValue")) * 10_000);
  if (Number.isNaN(insuranceAmount)) throw new Malformed("vehicleValue: number expected");
  const isNew = choice(vehicle, "modelStatus", ["1", "2"]) === "1";
  const drives = choice(vehicle, "drivingStatus", ["1", "2"]) === "1";
  const plan = fieldsOf(list(body, "transportPlans")[0], "transportPlans[0]");
  const hasDriver = choice(plan, "transportMode", ["CARRIER", "CARRIER_DRIVER"]) !== "CARRIER";
  if (body.transportDate !== undefined && !/^\d{4}-\d\d-\d\d$/.test(text(body, "transportDate"))) {
    throw new Refusal("计划托运日期格式不正确");
  }
  return Object.entries({ STANDARD: 50, EXPRESS: 70 }).map(([schemeId, rate]) => {
    // For distance 22, a new vehicle that drives, `vehicleValue` "10" and no driver, STANDARD
    // costs 800 + 22 * 50 = 1900 plus 100000 / 2500 = 40 for insurance. That makes 1940, or 2240
    // as `quotePrice`; with tax 2115 and 2442.
    const fees = {
      transport: 800 + distance * rate + (drives ? 0 : 600),
      pickupDelivery: hasDriver ? 200 : 0,
      ...(hasDriver && { delivery: 200 }),
      insurance: Math.ceil(insuranceAmount / (isNew ? 2500 : 2000)),
    };
    // Sums whatever `fees` holds, so an entry added there also raises the price.
    const systemPrice = Object.values(fees).reduce((sum, fee) => sum + fee);
    const quotePrice = systemPrice + 300;
    const withTax = {
      systemPriceWithTax: Math.round(systemPrice * TAX),
      quotePriceWithTax: Math.round(quotePrice * TAX),
    };
    return {
      schemeId,
      insuranceAmount,
      feeDetails: { ...fees, systemPrice, quotePrice, ...withTax },
    };
  });
}

/** One quote for each request id, however often it arrives. */
export function quote({ quotes, quoteRequests }: Pelmar, body: Fields) {
  const make = () => {
    // The number follows from the length of `quotes`, so that list may only grow; removing a quote
    // would let an id be given twice.
    const made = { quoteId: `BJ${26_000_001 + quotes.length}`, schemes: schemesFor(body) };
    quotes.push(made);
    return made;
  };
  return quoteRequests.run(text(body, "quoteRequestId"), make, { content: body });
}
