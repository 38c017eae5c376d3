import { jxFetch } from "@/core/http/jxFetch";
import { sha256Hex } from "@/core/text/sha256";
import { CommonStore } from "@/session/commonStore";
import { staffKey } from "@/session/identity";

export interface QueryIdentity {
  readonly sessionId: string;
  readonly phoneSn: string;
  readonly baseURL: string;
  /** Whose questions these are: the same for one employee on one phone and server. */
  readonly ownerKey: string;
  /** Changes with every session and login event, so also after each return to the foreground. */
  readonly epochKey: string;
}

type Login = Pick<typeof CommonStore, "user" | "phoneSn" | "authRevision" | "querySessionActive">;

export const isWebAddress = (address: string) => /^https?:\/\//.test(address);

export function captureQueryIdentity(login: Login, baseURL: string): QueryIdentity | undefined {
  // Read all before checking any: observers learn of a new serial number only by `authRevision`.
  const { user, phoneSn, authRevision, querySessionActive } = login;
  if (!querySessionActive || !user?.sessionId || !phoneSn || !isWebAddress(baseURL)) {
    return undefined;
  }
  const sessionId = String(user.sessionId);
  const company = user.customerIdText || user.cidText || user.cid || user.customerId || "";
  const staff = staffKey(user);
  const owner = [
    user.contractMode || "",
    user.providerType || "",
    company,
    staff,
    user.regIdText || user.regCompanyIdText || user.regCompanyId || "",
    phoneSn,
    baseURL,
    // Without both ids two employees can't be told apart, so each session is an owner of its own.
    ...(company && staff ? [] : [sha256Hex(sessionId)]),
  ];
  return Object.freeze({
    sessionId,
    phoneSn,
    baseURL,
    ownerKey: sha256Hex(JSON.stringify(owner)),
    epochKey: sha256Hex(JSON.stringify([owner, user.sessionId, authRevision || 0])),
  });
}

export const presentQueryIdentity = () =>
  captureQueryIdentity(CommonStore, jxFetch.getRequestConfig().baseURL || "");

export const isPresentEpoch = ({ epochKey }: QueryIdentity) =>
  presentQueryIdentity()?.epochKey === epochKey;
