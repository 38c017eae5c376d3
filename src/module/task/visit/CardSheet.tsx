import { cardSheets, type OpenCardSheet } from "./cardSheets";
import { PurchasedMaterialsSheet } from "./materials/PurchasedMaterialsSheet";
import { PurchaseActivitySheet } from "./record/PurchaseActivitySheet";
import { readRuleCard } from "./ruleCard";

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
