import {
  asRecord,
  asRows,
  type Checked,
  filledText,
  isCount,
  isRecord,
  map,
} from "@/core/reading/answer";

const toNonNegativeInteger = (value: unknown): number => (isCount(value) ? value : 0);
const isTrue = (value: unknown): boolean => value === true;

/** A label goes back to the server as it came, blanks included. */
const readLabels = map(asRows({ label: filledText, count: toNonNegativeInteger }), (labels) =>
  labels.filter(({ label }, n) => labels.findIndex((one) => one.label === label) === n),
);

const readGroups = asRecord({
  supplier: asRecord({ configured: isTrue, total: toNonNegativeInteger, labels: readLabels }),
  peer: asRecord({ configured: isTrue, total: toNonNegativeInteger }),
});

/** Which sections of suppliers and peers the company has set up, and how many each holds. */
export type CustomerIdentityGroups = Checked<typeof readGroups>;

export const normalizeIdentityGroups = (raw: unknown): CustomerIdentityGroups | null =>
  isRecord(raw) ? readGroups(raw) : null;
