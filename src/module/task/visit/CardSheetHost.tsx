import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { useLazyPart } from "@/component/useLazyPart";
import { usePresentIdentity } from "@/session/presentIdentity";
import { cardSheets } from "../card/visit/cardSheets";

const loadCardSheet = () => import("./CardSheet").then((file) => file.CardSheet);

/** Part of the task tab, beside both views. Closes its sheet on unmounting or a new login. */
export const CardSheetHost = observer(() => {
  const identity = usePresentIdentity();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each login's end closes the sheet
  useEffect(() => cardSheets.close, [identity]);
  const { shown } = cardSheets;
  const CardSheet = useLazyPart(loadCardSheet, !!shown, cardSheets.close);
  return shown && CardSheet && <CardSheet {...shown} />;
});
