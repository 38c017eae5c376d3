import { useEffect, useState } from "react";

/** A store, or its loads, that is made with this component and disposed of when that goes. */
export function useOwned<T extends { dispose(): void }>(make: () => T): T {
  const [owned] = useState(make);
  useEffect(() => () => owned.dispose(), [owned]);
  return owned;
}
