/*
 * Turns the unknown data of an answer into a CrmTagSnapshot, or throws what invalidTagData makes.
 * Small checkers are combined into one for a whole supported snapshot, including a rule that spans
 * two fields. parseCrmTagSnapshot chooses between that and a constant for answers without tag
 * support.
 */
import {
  type Checked,
  count,
  filledText,
  flag,
  isRecord,
  list,
  oneOf,
  parse,
  record,
  rule,
  text,
  where,
} from "@/core/reading/answer";
import { invalidTagData } from "./CrmTagError";

/** Names the company's set of tags. The server issues it, and gets it back unchanged with a save. */
export const isCrmTagScopeRef = (value: unknown): value is string =>
  typeof value === "string" && /^crm-tag-scope-v1:[0-9a-f]{64}$/.test(value);

/**
 * Above 2 ** 53 - 1, neighbouring integers can become equal, and so could two different versions.
 */
const version = where(count, Number.isSafeInteger);
const tag = record({ id: where(text, (id) => id !== ""), name: filledText, version });
export type CrmTag = Checked<typeof tag>;

/** A contact's tags and all that may be chosen, as they stood at one moment. */
export interface CrmTagSnapshot {
  readonly supported: boolean;
  readonly canEdit: boolean;
  readonly crmTags: readonly CrmTag[];
  readonly catalog: readonly CrmTag[];
  readonly version: number;
  readonly catalogVersion: number;
  readonly tagScopeRef: string | null;
}

const idsOf = (tags: readonly CrmTag[]) => new Set(tags.map(({ id }) => id));
/**
 * Two tags with one id make the set smaller than the list, and the whole answer fails.
 */
const tags = where(list(tag), (all) => idsOf(all).size === all.length);

const supportedSnapshot = where(
  record({
    supported: oneOf([true]),
    canEdit: flag,
    tagScopeRef: rule(isCrmTagScopeRef),
    catalog: tags,
    crmTags: tags,
    version,
    catalogVersion: version,
  }),
  ({ catalog, crmTags }) => {
    // A contact can't carry a tag that the catalog lacks.
    const known = idsOf(catalog);
    return crmTags.every(({ id }) => known.has(id));
  },
);

/**
 * One object shared by all unsupported results, so callers must not change it.
 */
const UNSUPPORTED: CrmTagSnapshot = {
  supported: false,
  canEdit: false,
  crmTags: [],
  catalog: [],
  version: 0,
  catalogVersion: 0,
  tagScopeRef: null,
};

export function parseCrmTagSnapshot(data: unknown): CrmTagSnapshot {
  // The three marks must agree: with supported false but another mark off, the answer fails in the
  // full check.
  const isUnsupported =
    isRecord(data) &&
    data.supported === false &&
    data.canEdit === false &&
    data.tagScopeRef === null;
  return isUnsupported ? UNSUPPORTED : parse(supportedSnapshot, data, invalidTagData);
}

export const isEditable = ({ supported, canEdit }: CrmTagSnapshot): boolean => supported && canEdit;
