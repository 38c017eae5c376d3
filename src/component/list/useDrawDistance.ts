import { useEffect, useState } from "react";
import { afterFrame } from "@/core/async/afterFrame";

/**
 * How far beyond the view a list draws its rows. Those below the screen cost as much as those on
 * it, so the first frame with rows does without them.
 */
export function useDrawDistance(hasRows: boolean, distance: number): number {
  const [drawsAhead, setDrawsAhead] = useState(false);
  useEffect(() => {
    if (!hasRows) return;
    return afterFrame(() => {
      setDrawsAhead(true);
      return () => setDrawsAhead(false);
    });
  }, [hasRows]);
  return drawsAhead ? distance : 0;
}
