/*
 * Builds the head and the cards for a contact without a bound customer. The policy in the view
 * picks between the portrait with service data and a guide to binding, and the partner build drops
 * the quick buttons from the head.
 */
import { isPelmarPartnerBuild } from "@/session/api/partner";
import { BindGuideCard } from "../cards/BindGuideCard";
import { PreferenceSection } from "../cards/PreferenceSection";
import { ProfileRow } from "../cards/ProfileRow";
import { PurchaseHistoryEntry } from "../cards/PurchaseHistoryEntry";
import { QuickButtons } from "../cards/QuickButtons";
import { ServiceDataCard } from "../cards/ServiceData";
import { AiAnalysisCard } from "../portrait/AiAnalysisCard";
import { Portrait } from "../portrait/Portrait";
import type { Layout, LayoutProps } from "./layout";

const Head = ({ view }: LayoutProps) => (
  <ProfileRow view={view} buttons={!isPelmarPartnerBuild && <QuickButtons view={view} />} />
);

/**
 * The two analysis cards exclude each other: the first needs showAiPortrait to be off, and
 * Portrait draws its Card only when it is on. The guide gives way to the Pelmar card, so a contact
 * isn't shown both.
 */
function Cards({ view }: LayoutProps) {
  const { policy, detail } = view;
  return (
    <>
      {!policy.isGroup && !view.isMvr && <PreferenceSection preference={detail?.preference} />}
      {!policy.showAiPortrait && <AiAnalysisCard preferenceSummary={view.preferenceSummary} />}
      {policy.showService ? (
        <>
          <Portrait view={view} Card={AiAnalysisCard} />
          <ServiceDataCard data={detail?.serviceData} />
          {!policy.isGroup && <PurchaseHistoryEntry wxContactId={view.wxContactId} />}
        </>
      ) : (
        !view.showsPelmarCard && <BindGuideCard isGroup={policy.isGroup} />
      )}
    </>
  );
}

/** A friend or a group without a customer. Only the demo shows their portrait and service data. */
export const unboundLayout: Layout = { Head, Cards };
