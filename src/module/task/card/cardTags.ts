import { BOSS_SUMMARY_NAME } from "../categories/bossTypes";
import type { CardFields } from "./cardFields";
import type { CardTraits } from "./cardTraits";

/**
 * The two tags under the name. On rule cards and the boss's tasks the second doesn't repeat the
 * first, and on rule cards neither repeats one of the card's titles.
 */
export function cardTags(task: CardFields, traits: CardTraits): [first: string, second: string] {
  const { planName, nodes } = task.purchaseFollowup;
  const ruleTitles = traits.isRule
    ? [planName || "消费回访", ...nodes.map(({ title }) => title)]
    : [];
  const unlessRuleTitle = (tag: string) => (ruleTitles.includes(tag) ? "" : tag);

  const first = kindTag(task, traits) ?? unlessRuleTitle(task.subType.trim());
  if (traits.isPurchaseOrder) {
    return [first, `${task.bizData.purchaseOrderEvidence.demands.length}个拿货需求`];
  }
  const second = unlessRuleTitle(elapsedText(task, traits) ?? task.tagText);
  const repeats =
    ((traits.isRule || traits.isBoss) && second === first) ||
    (traits.isArrangement && second === BOSS_SUMMARY_NAME);
  return [first, repeats ? "" : second];
}

function kindTag(task: CardFields, { renkaKind, isArrangement, isBoss }: CardTraits) {
  if (renkaKind === "postSale") return "C类拿货后回访";
  if (!isBoss) return undefined;
  return (isArrangement && task.subType.trim()) || BOSS_SUMMARY_NAME;
}

function elapsedText({ bizData }: CardFields, { isUnifiedBoss, isBigRepurchase }: CardTraits) {
  const { elapsedDays = -1 } = bizData;
  const isShown = isUnifiedBoss && isBigRepurchase && elapsedDays >= 0;
  return isShown ? `距上次购买 ${elapsedDays} 天` : undefined;
}
