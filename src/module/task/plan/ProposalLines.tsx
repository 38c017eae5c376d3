/*
 * Shows a proposal's summary, if it has one, above the labels of its evidence.
 */
import { Text } from "@/component/Text";
import { look } from "../card/look";
import type { PlanProposal } from "./protocol/planItem";

/** What the AI has read, and where. */
export function ProposalLines({ proposal }: { proposal: PlanProposal }) {
  // References without a label drop out: "a", "" and "b" give two lines. If none is left, the
  // second text is omitted.
  const evidence = proposal.evidenceRefs.map(({ label }) => label).filter(Boolean);
  return (
    <>
      {proposal.summary ? <Text style={look.text}>{proposal.summary}</Text> : null}
      {evidence.length > 0 && <Text style={look.note}>{evidence.join("\n")}</Text>}
    </>
  );
}
