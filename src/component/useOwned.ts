import { useEffect, useRef, useState } from "react";

/** A store, or its loads, created with this component and disposed of when it unmounts. */
export function useOwned<T extends { dispose(): void }>(make: () => T): T {
  const [owned] = useState(make);
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // After a hot reload React re-runs every effect at once, and keeps the store.
      void Promise.resolve().then(() => isShown.current || owned.dispose());
    };
  }, [owned]);
  return owned;
}
