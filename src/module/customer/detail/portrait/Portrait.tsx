/*
 * Shows the AI tags and the analysis card of a contact, each behind its own policy flag. The
 * layout passes in the Card component, so bound and unbound contacts share this logic.
 */
import { observer } from "mobx-react-lite";
import type { ComponentType } from "react";
import { LabelSection } from "../cards/LabelSection";
import type { ContactView } from "../contactView";
import type { AnalysisProps } from "./AiAnalysisCard";

interface PortraitProps {
  view: ContactView;
  Card: ComponentType<AnalysisProps>;
}

/** Only this reads the record's portrait, so only this re-renders when a new one comes. */
export const Portrait = observer(({ view, Card }: PortraitProps) => {
  // Without a portrait the tag section is still drawn, with an empty list.
  const { policy, detail, preferenceSummary } = view;
  const portrait = detail?.portrait;
  return (
    <>
      {policy.showTags && (
        <LabelSection
          title="AI画像标签"
          note="系统分析"
          variant="ai"
          labels={portrait?.tags ?? []}
        />
      )}
      {policy.showAiPortrait && <Card portrait={portrait} preferenceSummary={preferenceSummary} />}
    </>
  );
});
