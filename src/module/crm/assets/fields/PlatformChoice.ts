import { showActionSheetWithOptions } from "@/component/overlay/ActionSheet";
import { LoadedValue } from "@/core/async/LoadedValue";
import { hideKeyboard } from "@/core/platform/keyboard";
import { loadPlatforms, type Platform } from "../api";

/** The platforms that a source account can belong to, and the sheet to choose one of them. */
export class PlatformChoice extends LoadedValue<Platform[]> {
  get platformList(): Platform[] {
    return this.value ?? [];
  }

  fetchPlatform(): Promise<Platform[] | undefined> {
    return this.load(loadPlatforms());
  }

  /** If several platforms share a name, the first is chosen. */
  async choose(onChoose: (chosen: Platform) => void): Promise<void> {
    hideKeyboard();
    const { platformList: held } = this;
    const platforms = held.length > 0 ? held : await this.fetchAgain();
    if (!platforms) return;
    const options = platforms.map(({ codeName }) => codeName);
    showActionSheetWithOptions({ options }, (index) => {
      const chosen = platforms.find(({ codeName }) => codeName === options[index]);
      if (chosen) onChoose(chosen);
    });
  }

  private fetchAgain(): Promise<Platform[] | undefined> {
    const platforms = this.fetchPlatform();
    return this.loads.join().underToast(platforms);
  }
}
