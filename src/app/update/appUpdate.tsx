/*
 * Connects the update service with the stage: showing and each progress step draw the popup,
 * dismissing empties the stage.
 */
import { AppUpdateSvc } from "./AppUpdateSvc";
import { UpdateProgressPopup } from "./UpdateProgressPopup";
import { updateStage } from "./UpdateStage";

const draw = (progress: number) => updateStage.show(<UpdateProgressPopup progress={progress} />);

/** The app's one update service. */
export const appUpdateSvc: AppUpdateSvc = new AppUpdateSvc(
  { show: () => draw(appUpdateSvc.progress), dismiss: () => updateStage.show(null) },
  draw,
);
