import { useEffect, useRef, useState } from "react";

/** A store, or its loads, that is made with this component and disposed of when that goes. */
export function useOwned<T extends { dispose(): void }>(make: () => T): T {
  const [owned] = useState(make);
  const isShown = useRef(false);
  useEffect(() => {
    isShown.current = true;
    return () => {
      isShown.current = false;
      // After a hot edit React runs every effect anew, at once, and keeps the store.
      void Promise.resolve().then(() => isShown.current || owned.dispose());
    };
  }, [owned]);
  return owned;
}
