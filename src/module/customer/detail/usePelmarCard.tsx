import { useCallback, useState } from "react";
import { PelmarBindingsCard } from "../pelmar/PelmarBindingsCard";
import type { ContactView } from "./contactView";

/** The Pelmar test build's card, for contacts that have one, and whether it has found a binding. */
export function usePelmarCard(view: ContactView, onStamped: () => void) {
  const id = String(view.wxContactId);
  const [boundId, setBoundId] = useState("");
  const onBound = useCallback((has: boolean) => setBoundId(has ? id : ""), [id]);
  return {
    card: view.showsPelmarCard && (
      <PelmarBindingsCard key={id} wxContactId={id} onBound={onBound} onStamped={onStamped} />
    ),
    isBound: view.showsPelmarCard && boundId === id,
  };
}
