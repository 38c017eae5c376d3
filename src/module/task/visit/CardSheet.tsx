/*
 * Draws the sheet that a task card has asked for: the purchased materials, or else the form for a
 * visit. Both report back to the shared `cardSheets`, so nothing is kept here.
 */
import { cardSheets, type OpenCardSheet } from "../card/visit/cardSheets";
import { readRuleCard } from "../card/visit/ruleCard";
import { PurchasedMaterialsSheet } from "./materials/PurchasedMaterialsSheet";
import { PurchaseActivitySheet } from "./record/PurchaseActivitySheet";

export function CardSheet({ kind, task, followup }: OpenCardSheet) {
  if (kind === "materials") {
    return (
      <PurchasedMaterialsSheet
        task={task}
        followup={followup}
        onSuggestion={cardSheets.takeSuggestion}
        onClose={cardSheets.close}
      />
    );
  }
  // Each kind but "materials" gets here; "complete" opens the same form with quick completion on.
  const { wxContactId, customerId, nickname } = readRuleCard(task);
  return (
    <PurchaseActivitySheet
      quickCompletion={kind === "complete"}
      wxContactId={wxContactId}
      customerId={customerId}
      customerName={nickname}
      nodes={followup.nodes}
      onSaved={cardSheets.reportSaved}
      onTaskChanged={cardSheets.reportSaved}
      onClose={cardSheets.close}
    />
  );
}
