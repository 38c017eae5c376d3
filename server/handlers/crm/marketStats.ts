/*
 * Builds one row of figures per market, with the market holding the most new opportunities first.
 * Opportunities and deals are fetched once, in the caller's scope and up to the end of the period;
 * `figuresOf` then splits them by market and narrows them again for the "new" figures. A market
 * without records still gets a row of zeros.
 */
import { type Call, type Handlers, jsonParam } from "../../call";
import { dealsOf } from "../../world/crm/deals";
import { newOpportunities } from "../../world/crm/goals";
import { ALWAYS, chosenId, select, whoseOf } from "../../world/crm/select";
import { cities, markets, NO_COMPETITOR } from "../../world/dictionaries";
import { dashboardPeriod } from "./coreIndex";

/** Every market of the chosen city, or of all cities. Totals count everything up to `endDate`. */
function marketDynamics(call: Call) {
  const { world } = call;
  const period = dashboardPeriod(call);
  const cityId = chosenId(jsonParam(call), "cityId");
  const whose = whoseOf(call);
  const soFar = { start: ALWAYS.start, end: period.end };
  const opportunities = newOpportunities(world, soFar, whose);
  const deals = select(dealsOf(world), { period: soFar, whose });
  // Takes neither the caller's scope nor the requested dates, so `stallNum` is the same for every
  // caller.
  const stalls = newOpportunities(world, ALWAYS);
  const marketsOf = markets();

  function figuresOf(id: number) {
    const isHere = ({ marketId }: { marketId: number }) => marketId === id;
    // Holds everything up to the end date. With a period of 1 to 31 May, an opportunity of 20
    // April counts in `totalPotentialNum` but not in `newPotentialNum`.
    const made = opportunities.filter(isHere);
    const closed = deals.filter(isHere);
    const replaced = closed.filter(({ replacedCompetitor }) => replacedCompetitor);
    const taken = made.filter(({ customerStatusId }) => customerStatusId !== NO_COMPETITOR);
    return {
      stallNum: stalls.filter(isHere).length,
      newPotentialNum: select(made, { period }).length,
      totalPotentialNum: made.length,
      newFormalNum: select(closed, { period }).length,
      totalFormalNum: closed.length,
      competitorReplaceNum: select(replaced, { period }).length,
      totalCompetitorReplaceNum: replaced.length,
      competitorNum: select(taken, { period }).length,
      totalCompetitorNum: taken.length,
    };
  }

  // An unknown `cityId` leaves no city and so no rows; a city without an entry in `marketsOf` adds
  // none.
  const rows = cities()
    .filter(({ codeValue }) => cityId === undefined || codeValue === cityId)
    .flatMap((city) =>
      (marketsOf[city.codeValue] ?? []).map(({ codeName, codeValue }) => ({
        marketId: codeValue,
        marketName: codeName,
        cityId: city.codeValue,
        cityName: city.codeName,
        ...figuresOf(codeValue),
      })),
    )
    .sort((one, other) => other.newPotentialNum - one.newPotentialNum);
  return { rows };
}

export const marketStats: Handlers = { "tq-brivo-daily-marketDynamic-list": marketDynamics };
