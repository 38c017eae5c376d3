import { refused } from "@/core/log/failure";
import { isFilledText, isRecord } from "@/core/reading/answer";
import type { CurrentUser, SessionUser } from "./user";

/**
 * The session contract. The server answers a session check in the V1 form, which names the business
 * system behind the session, or in an older form with numeric ids only, which means Mivra. Both
 * become one `SessionUser`; a record that breaks the contract is never used.
 */
export const CONTRACT_MODE_V1 = "V1";
export const CONTRACT_MODE_LEGACY_MVR = "LEGACY_MVR";

type Fields = Record<string, unknown>;

const LEGACY_DEFAULTS = {
  contractMode: CONTRACT_MODE_LEGACY_MVR,
  providerType: "MVR",
  providerName: "Mivra",
  businessSessionStatus: "UNKNOWN",
} as const;

const isOneOf =
  (...values: string[]) =>
  (value: unknown) =>
    values.includes(value as string);

const ID_TEXTS = {
  staffIdText: "staffId",
  customerIdText: "customerId",
  regIdText: "regId",
  deviceIdText: "deviceId",
} as const;
const idTexts = Object.keys(ID_TEXTS);

type FieldRules = Record<string, (value: unknown) => boolean>;
const ID_TEXT_FIELDS: FieldRules = Object.fromEntries(
  idTexts.map((field) => [field, isFilledText]),
);
const PROVIDER_FIELDS: FieldRules = {
  businessContractVersion: (value) => value === 1,
  providerType: isOneOf("MVR", "QNDA", "PELMAR"),
  providerName: isFilledText,
  capabilities: (value) => Array.isArray(value) && value.every(isFilledText),
  businessSessionStatus: isOneOf("VALID", "INVALID", "UNKNOWN"),
};
const providerFields = Object.keys(PROVIDER_FIELDS);

interface ServerAnswer {
  code?: number;
  data?: unknown;
}

/** The answer of a session check with its data in `SessionUser` shape; failures pass unchanged. */
export function parseValidateSessionResponse<A extends ServerAnswer | null | undefined>(
  answer: A,
): A {
  if (answer?.code !== 0) return answer;
  const data = sessionRecord(answer.data);
  const isV1 = [...providerFields, ...idTexts].some((field) => field in data);
  return { ...answer, data: isV1 ? parseV1(data) : parseLegacy(data) };
}

export const assertValidateSessionContract = parseValidateSessionResponse;

/** Any record that the app applies or reads back from storage, in `SessionUser` shape. */
export function normalizeStoredBusinessUser(record: unknown): SessionUser {
  const data = sessionRecord(record);
  if (!("contractMode" in data)) return parseLegacyMvrLoginData(data);
  if (data.contractMode === CONTRACT_MODE_V1) return parseV1(data);
  demand(data.contractMode === CONTRACT_MODE_LEGACY_MVR, "contractMode");
  demandFields(data, ID_TEXT_FIELDS);
  const { providerName } = data;
  return legacyUser(data, isFilledText(providerName) ? { providerName } : {});
}

/** The answer of a login by code or staff code, which only Mivra offers. */
export function parseLegacyMvrLoginData(record: unknown): SessionUser {
  const data = sessionRecord(record);
  for (const field of providerFields) demand(!(field in data), field);
  if (idTexts.every((field) => isFilledText(data[field]))) return legacyUser(data);
  for (const field of idTexts) demand(!(field in data), field);
  return parseLegacy(data);
}

/**
 * The answer to a demo login comes in either form and is used unchecked. If it names no business
 * system, that is Mivra.
 */
export const demoUser = (data: CurrentUser): CurrentUser =>
  data.providerType
    ? { ...data, contractMode: data.contractMode || CONTRACT_MODE_V1 }
    : legacyUser(data);

function parseV1(data: Fields): SessionUser {
  demandFields(data, ID_TEXT_FIELDS);
  demandFields(data, PROVIDER_FIELDS);
  const capabilities = [...(data.capabilities as string[])];
  return { ...data, contractMode: CONTRACT_MODE_V1, capabilities } as unknown as SessionUser;
}

function parseLegacy(data: Fields): SessionUser {
  const texts = Object.entries(ID_TEXTS).map(([text, id]) => {
    demand(Number.isSafeInteger(data[id]), id);
    return [text, String(data[id])];
  });
  return legacyUser(data, Object.fromEntries(texts));
}

const legacyUser = (data: Fields, own: Fields = {}) =>
  ({ ...data, ...LEGACY_DEFAULTS, capabilities: [], ...own }) as unknown as SessionUser;

function sessionRecord(value: unknown): Fields {
  demand(isRecord(value) && isFilledText(value.sessionId), "sessionId");
  return value as Fields;
}

function demandFields(data: Fields, fields: FieldRules): void {
  for (const [field, holds] of Object.entries(fields)) demand(holds(data[field]), field);
}

function demand(holds: boolean, field: string): void {
  if (!holds) throw refused(field, new Error("validate_session_contract_invalid"));
}
