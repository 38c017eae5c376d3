import { nodeStatus } from "../../visitModel/contactCodes";
import type { PurchaseFollowup } from "../../visitModel/purchaseFollowup";

/** A stage's optional texts come unchecked. */
export const clean = (value: unknown) => (typeof value === "string" ? value.trim() : "");

/** The first visit after a purchase, for which pictures and texts are prepared. */
export const isInitialCare = ({ nodes }: PurchaseFollowup) =>
  nodes.some((node) => clean(node.title) === "首次关怀");

/** What a rule card says about its stages. Plans repeat themselves a lot, and the card doesn't. */
export function blockTexts(followup: PurchaseFollowup) {
  const planName = clean(followup.planName) || "消费回访";
  const purchaseDates = new Set<string>();
  const stages = followup.nodes.map((node) => {
    const title = clean(node.title);
    const said = new Set([planName, title]);
    return {
      planTaskRef: node.planTaskRef,
      heading: [title === planName ? "" : title, nodeStatus(node.status)]
        .filter(Boolean)
        .join(" · "),
      purchaseDate: once(purchaseDates, clean(node.purchaseDate)),
      requirements: node.requirements.map(({ text }) => once(said, clean(text))).filter(Boolean),
      note: once(said, clean(node.note)),
    };
  });
  return { planName, stages };
}

/** The text the first time, and empty from then on. */
function once(said: Set<string>, text: string): string {
  if (said.has(text)) return "";
  said.add(text);
  return text;
}
