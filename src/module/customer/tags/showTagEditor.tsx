import { when } from "mobx";
import { openingScreen, overlays } from "@/component/overlay/overlays";
import { CrmTagEditor } from "./CrmTagEditor";
import type { CrmTagEditing } from "./CrmTagEditorStore";

/**
 * The editor hangs on the screen and not on the section that opens it: a list may reload and use
 * that row for another contact while the employee is ticking. It goes with its screen or its login.
 */
export function showTagEditor(editing: CrmTagEditing): void {
  const close = () => {
    stopWatching();
    overlays.remove(layer);
  };
  const layer = overlays.open(
    { screen: openingScreen(), onBack: close, onOrphaned: close },
    <CrmTagEditor
      {...editing}
      onClose={close}
      onSaved={(snapshot) => {
        close();
        editing.onSaved(snapshot);
      }}
    />,
  );
  const stopWatching = when(() => !editing.isCurrent(), close);
}
