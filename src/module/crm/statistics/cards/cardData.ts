/*
 * Describes how the answers behind the statistics cards are read, and derives the cards' types
 * from those readers. A field added to a reader therefore appears in its type as well.
 */
import { asFigure, type Figure } from "@/core/numbers/figure";
import { toPercentage } from "@/core/numbers/percent";
import {
  asDate,
  asId,
  asNumber,
  asNumberOrZero,
  asRecord,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  required,
} from "@/core/reading/answer";

/**
 * The four counts may stay undefined, which the panel shows as a placeholder; a class without an
 * amount counts as zero.
 */
export const asComposition = asRecord({
  performanceClassList: asRows({
    performanceClassName: asTextOrEmpty,
    performance: asNumberOrZero,
  }),
  wholesaleNewCustomerNum: asNumber,
  retailNewCustomerNum: asNumber,
  firstPurchase: asNumber,
  renew: asNumber,
});
export type Composition = Checked<typeof asComposition>;

/**
 * The id is required because pressing the state's counter filters by it.
 */
const asStates = asRows({
  stateId: required(asId),
  stateName: asTextOrEmpty,
  potentialNum: asNumberOrZero,
});

export const asOpportunityOverview = asRecord({
  potentialNum: asNumber,
  /** An answer without them leaves the card's counters as they were. */
  states: (value: unknown) => (Array.isArray(value) ? asStates(value) : undefined),
  noContactNum: asNumber,
});
export type OpportunityOverview = Checked<typeof asOpportunityOverview>;

export const asBoard = asRecord({
  staffName: asText,
  depRank: asFigure,
  depName: asText,
  enterDate: asDate,
  monthTarget: asFigure,
  proPerf: asFigure,
  proPerfCompleteRate: asFigure,
  payPerf: asFigure,
  payPerfCompleteRate: asFigure,
  competePerf: asFigure,
  competePerfCompleteRate: asFigure,
});
export type Board = Checked<typeof asBoard>;

/** The server writes a completion rate as a percentage, as a fraction, or as "/" for no target. */
export function rateText(rate: Figure | undefined): string {
  // "45%" is returned as it is and 0.45 goes through toPercentage. A missing rate or "/" yields no
  // number and ends as "/".
  if (typeof rate === "string" && rate.includes("%")) return rate;
  const fraction = asNumber(rate);
  return fraction === undefined ? "/" : toPercentage(fraction);
}
