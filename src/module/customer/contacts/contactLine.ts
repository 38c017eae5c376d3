/*
 * Derives a contact row's line and its permitted actions from the colleague mark, the identity
 * kind and the binding, in that order.
 */
import { formatUtils } from "@/core/date/format";
import type { IdentityKind } from "@/session/api/bff/friends";
import { buildWxAccountSource } from "../identity/accountSlot";
import type { ContactIdentity } from "../identity/contactIdentity";
import { metaLine } from "../identity/contactTexts";
import { buildIdentityLabelText, isReadonlyIdentityKind } from "../identity/identityKind";

/** What a contact's row says below the name, and its actions. A colleague mark outranks a kind. */
export function contactLine(item: ContactIdentity, kind: IdentityKind | undefined) {
  const lastDate = formatUtils.formatShort(item.lastDate);
  const source = buildWxAccountSource(item.accountSlot, item.accountName);
  if (item.colleague) return { line: metaLine(source, lastDate), canBind: false, canSwipe: true };
  if (isReadonlyIdentityKind(kind)) {
    const labels = buildIdentityLabelText(kind, item.identityLabels);
    // The source has a fallback text even without slot and name, as a colleague's row shows. Here
    // it is left out then: a supplier labelled 面料 gets "面料 · 24-05-01 10:20".
    const line = metaLine(labels, (item.accountSlot || item.accountName) && source, lastDate);
    return { line, canBind: false, canSwipe: false };
  }
  // Without a date the prefix is left out too.
  return { line: lastDate && `上次联系：${lastDate}`, canBind: !item.bound, canSwipe: true };
}
