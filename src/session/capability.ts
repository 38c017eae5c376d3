import { isBusinessUpstreamUnavailable } from "./businessError";
import type { CurrentUser } from "./user";

/** What a business system can grant to a login. */
export const BUSINESS_CAPABILITY = {
  CUSTOMER: "CUSTOMER",
  STAFF: "STAFF",
  CUSTOMER_SALE_SUMMARY: "CUSTOMER_SALE_SUMMARY",
  SALE_LIST: "SALE_LIST",
  SALE_LINE_LIST: "SALE_LINE_LIST",
  PRODUCT: "PRODUCT",
  BUSINESS_CONTEXT: "BUSINESS_CONTEXT",
  ARREARS: "ARREARS",
  STATEMENT_PDF: "STATEMENT_PDF",
} as const;

export type BusinessCapability = keyof typeof BUSINESS_CAPABILITY;

/** The capabilities behind the reads of customers, staff and sale summaries. */
export const R1_CAPABILITY = {
  BUSINESS_CONTEXT: BUSINESS_CAPABILITY.BUSINESS_CONTEXT,
  CUSTOMER: BUSINESS_CAPABILITY.CUSTOMER,
  STAFF: BUSINESS_CAPABILITY.STAFF,
  CUSTOMER_SALE_SUMMARY: BUSINESS_CAPABILITY.CUSTOMER_SALE_SUMMARY,
} as const;

export const BUSINESS_ENTITY_LABEL = {
  CUSTOMER: "客户",
  SALE_DATA: "销售数据",
  PRODUCT: "货品",
  ARREARS: "欠款",
} as const;

/** Which endpoints serve business data; HIDDEN means that the feature isn't shown. */
export const R1_DATA_ROUTE = {
  BFF: "BFF",
  LEGACY_MVR: "LEGACY_MVR",
  HIDDEN: "HIDDEN",
} as const;

export type R1DataRoute = keyof typeof R1_DATA_ROUTE;

type User = CurrentUser | null | undefined;
type UserOrCodes = User | readonly string[];

const KNOWN_CODES = new Set<unknown>(Object.values(BUSINESS_CAPABILITY));

export const isKnownCapability = (value: unknown): value is BusinessCapability =>
  KNOWN_CODES.has(value);

/** The known codes, each once, in the order in which they first appear. */
export const getKnownCapabilities = (userOrCodes: UserOrCodes): BusinessCapability[] => [
  ...new Set(codesOf(userOrCodes).filter(isKnownCapability)),
];

export const hasCapability = (userOrCodes: UserOrCodes, capability: string): boolean =>
  isKnownCapability(capability) && codesOf(userOrCodes).includes(capability);

function codesOf(userOrCodes: UserOrCodes): readonly unknown[] {
  const codes = Array.isArray(userOrCodes) ? userOrCodes : (userOrCodes as User)?.capabilities;
  return Array.isArray(codes) ? codes : [];
}

export function resolveR1DataRoute(user: User, capability: string): R1DataRoute {
  const { providerType, contractMode } = user ?? {};
  if (providerType !== "MVR" && providerType !== "QNDA") return "HIDDEN";
  if (contractMode === "V1" && hasCapability(user, capability)) return "BFF";
  const hasLegacyEndpoints = contractMode === "V1" || contractMode === "LEGACY_MVR";
  return providerType === "MVR" && hasLegacyEndpoints ? "LEGACY_MVR" : "HIDDEN";
}

export type R1Section<T> = { status: "READY"; data: T } | { status: "UNAVAILABLE" };

/** Loads a part of a screen that may be missing while the business system is down. */
export async function loadR1Section<T>(load: () => Promise<T>): Promise<R1Section<T>> {
  try {
    return { status: "READY", data: await load() };
  } catch (error) {
    if (isBusinessUpstreamUnavailable(error)) return { status: "UNAVAILABLE" };
    throw error;
  }
}

const PROVIDER_NAME: Record<string, string> = {
  MVR: "Mivra",
  QNDA: "Quenda日记",
  PELMAR: "Pelmar",
};

export const getProviderDisplayName = (user: User): string =>
  user?.providerName?.trim() || PROVIDER_NAME[user?.providerType ?? ""] || "业务系统";

export const getBindCustomerGuideTitle = (user: User): string =>
  `请绑定${getProviderDisplayName(user)}客户`;
export const getCapabilityUnsupportedMessage = (user: User): string =>
  `${getProviderDisplayName(user)}当前版本暂不支持此功能`;
export const getProviderLoginTitle = (user: User): string => `${getProviderDisplayName(user)}登录`;
export const getProviderUnavailableMessage = (user: User): string =>
  `${getProviderDisplayName(user)}服务暂时不可用，请稍后重试`;
