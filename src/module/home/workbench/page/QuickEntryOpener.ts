/*
 * Turns a pressed quick entry into navigation. Most entries open their screen directly; the task
 * settings first offer a choice, and the asset check first asks the server whether it is still
 * running.
 */
import { showActionSheetWithOptions } from "@/component/overlay/ActionSheet";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import { NavigationService, openRoute } from "@/core/navigation/NavigationService";
import { mdByEventType } from "@/session/trackingEvents";
import type { HomePageStore } from "../HomePageStore";
import { eventOfWayTo, type QuickEntry, taskManageList } from "./quickAccess";

/** Takes the user where a quick entry leads. */
export class QuickEntryOpener {
  private readonly askingForCheck = new OneWrite();

  constructor(private readonly store: HomePageStore) {}

  /**
   * An arrow property keeps its this when the page passes it on as a bare callback.
   */
  readonly onPressQuickEntry = ({ screen, key, params }: QuickEntry): void => {
    // This entry has no screen, so the next line ends the handler once the sheet is offered.
    if (key === "taskManage") offerTaskSettings();
    if (!screen) return;
    mdByEventType(eventOfWayTo(screen));
    if (screen === "DigitalAssetsScreen") this.openCheck();
    else openRoute(screen, { ...params });
  };

  dispose(): void {
    this.askingForCheck.dispose();
  }

  /** The check may have ended since its entry was shown. */
  private openCheck(): Promise<void> {
    // Also handed to the check's screen as submitCallback, so that the screen can repeat the same
    // question.
    const ask = () => this.store.checkDigitalAssetCurrent();
    return this.askingForCheck.run({
      send: ask,
      loading: true,
      done: (rowData, home) => {
        // The answer may come after the user has moved on, and must then neither navigate nor show
        // a toast.
        if (!home.isOnTop) return;
        if (!rowData.id) toast.show("当前盘点已结束");
        else NavigationService.navigate("DigitalAssetsScreen", { rowData, submitCallback: ask });
      },
    });
  }
}

function offerTaskSettings(): void {
  showActionSheetWithOptions({ options: taskManageList.map(({ label }) => label) }, (index) => {
    // An index outside the list yields undefined, and nothing happens.
    const screen = taskManageList[index]?.screen;
    if (!screen) return;
    mdByEventType(eventOfWayTo(screen));
    openRoute(screen);
  });
}
