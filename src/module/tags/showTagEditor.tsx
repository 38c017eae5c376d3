import { when } from "mobx";
import { openingScreen, overlays } from "@/component/overlay/overlays";
import { CrmTagEditor } from "./CrmTagEditor";
import type { CrmTagEditing } from "./CrmTagEditorStore";

/**
 * The editor belongs to the screen, not to the section that opens it: a list may reload and reuse
 * the row for another contact while the employee is ticking. It closes with its screen or login.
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
