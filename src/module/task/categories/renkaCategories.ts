// The categories of companies whose tasks come under the profile "RENKA_V1".

export const RENKA_SERVICE_TYPE = "customer_service_followup";

/** No task has the two sub-types in underscores: they exist only as filters. */
const FILTERS = {
  rkRevisit: { type: RENKA_SERVICE_TYPE, subType: "__renka_revisit__" },
  rkA: { type: RENKA_SERVICE_TYPE, subType: "A类客户回访" },
  rkB: { type: RENKA_SERVICE_TYPE, subType: "B类客户回访" },
  rkC: { type: RENKA_SERVICE_TYPE, subType: "拿货后回访" },
  rkDormant: { type: RENKA_SERVICE_TYPE, subType: "沉睡客户激活" },
  rkNew: { type: "new_customer_profile" },
  rkPurchase: { type: "customer_purchase_order", subType: "__renka_purchase__" },
};

/**
 * Taken from the table, so a row below with a key that has no filter does not compile.
 */
export type RenkaKey = keyof typeof FILTERS;

/**
 * The wider value type makes `subType` readable for all keys, also for "rkNew", which has none.
 */
export const RENKA_FILTERS: Record<RenkaKey, { type: string; subType?: string }> = FILTERS;

type Row = readonly [key: RenkaKey, title: string, countField: string];

export const PRIMARY: readonly Row[] = [
  ["rkRevisit", "客户回访", "revisit"],
  ["rkDormant", "沉睡激活", "dormant"],
  ["rkNew", "新客挖需", "newCustomer"],
  ["rkPurchase", "拿货开单", "purchase"],
];

/** The tiers of the revisits. */
export const TIERS: readonly Row[] = [
  ["rkA", "A 类回访", "A"],
  ["rkB", "B 类回访", "B"],
  ["rkC", "C 类拿货后回访", "C"],
];

/**
 * Looks at own keys only, so an inherited name such as "toString" is refused. A true result lets
 * the caller index `RENKA_FILTERS` with the key.
 */
export const hasRenkaFilter = (key: string): key is RenkaKey => Object.hasOwn(RENKA_FILTERS, key);

/**
 * The way back from a task's type to its key. Both parts must be equal, so a missing sub-type
 * matches "rkNew" alone, and whatever has no filter falls to "all".
 */
export function renkaKey(type: string | undefined, subType?: string): RenkaKey | "all" {
  const keys = Object.keys(RENKA_FILTERS) as RenkaKey[];
  const matches = (key: RenkaKey) =>
    RENKA_FILTERS[key].type === type && RENKA_FILTERS[key].subType === subType;
  return keys.find(matches) ?? "all";
}
