type ContractMode = "V1" | "LEGACY_MVR";
type ProviderType = "MVR" | "QNDA" | "PELMAR";
type BusinessSessionStatus = "VALID" | "INVALID" | "UNKNOWN";

/**
 * Who is logged in: the data of the server's session answer, with all its fields as sent. The
 * session contract checks and completes it.
 */
export interface SessionUser {
  sessionId: string;
  contractMode: ContractMode;
  /** Only in the V1 contract. */
  businessContractVersion?: 1;
  /** The business system behind the login. */
  providerType: ProviderType;
  providerName: string;
  capabilities: string[];
  businessSessionStatus: BusinessSessionStatus;
  staffIdText: string;
  /** The company's account in the business system. */
  customerIdText: string;
  regIdText: string;
  deviceIdText: string;
  /** The four ids above as numbers, if the server sent them. */
  staffId?: number;
  customerId?: number;
  regId?: number;
  deviceId?: number;

  /** Company id. */
  cid?: string | number;
  cidText?: string;
  regCompanyId?: string | number;
  regCompanyIdText?: string;
  /** Role level; without one the user counts as staff. */
  level?: number;
  staffName?: string;
  mobile?: string;
  depId?: string | number;
  phoneSn?: string;
}

/**
 * The user as the app holds it. A demo login keeps the server's record unchecked, and while a
 * credential login runs the record is empty, so any field can be missing.
 */
export type CurrentUser = Partial<SessionUser>;
