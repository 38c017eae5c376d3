/*
 * Asks the server for the newest version, offers it in a dialog, and on acceptance downloads and
 * installs the package or opens its address. One busy flag spans the offer and the download, so
 * that two of them never overlap. The constructor takes the popup, a progress callback and the
 * outside functions, which lets a test replace every step.
 */
import { systemAlert } from "@/component/alert/AppAlert";
import { logFailure } from "@/core/log/failure";
import { deviceInfo } from "@/core/platform/device";
import { files } from "@/core/platform/files";
import { openUrl } from "@/core/platform/system";
import { download, isSuccess } from "@/core/platform/transfer";
import { PRODUCT_ENVIRONMENT } from "@/core/settings/config";
import { checkUpdate } from "@/session/api/workphone";
import { isNewerVersion } from "./isNewerVersion";
import { packageInstaller } from "./packageInstaller";

/**
 * The server's answer, whose fields may be missing or of another type; the check therefore
 * converts the version and compares `forceUpgrade` strictly.
 */
interface VersionInfo {
  upgradeChannel?: string;
  versionName?: string;
  downloadUrl?: string;
  forceUpgrade?: unknown;
}

/**
 * Shown as a download begins and dismissed when it ends, whether it succeeded or not.
 */
export interface UpdatePopup {
  show(): void;
  dismiss(): void;
}

const REPORT_MS = 300;
const TIMEOUT_MS = 60_000;

const real = { checkUpdate, download, packageInstaller, openUrl, ask: systemAlert };

/** Offers a newer version of the app, downloads its package and has it installed. */
export class AppUpdateSvc {
  /** Whole percent of the download. */
  progress = 0;
  /** An offer is waiting for its answer, or a download is running. */
  private isBusy = false;

  constructor(
    private readonly popup: UpdatePopup,
    private readonly onProgressChange: (percent: number) => void,
    private readonly needs = real,
  ) {}

  async checkIfNeedUpdateAppInfo(): Promise<boolean> {
    const info = await this.newestVersion();
    // Another check may have made its offer meanwhile.
    if (!info?.downloadUrl || this.isBusy) return false;
    const { downloadUrl } = info;
    const installed = deviceInfo().appVersion;
    // A version that isn't text is converted first: an object becomes "[object Object]", counts as
    // 0 and isn't offered over 1.0.0.
    if (
      info.upgradeChannel !== "app" ||
      !isNewerVersion(String(info.versionName ?? ""), installed)
    ) {
      return false;
    }

    this.isBusy = true;
    const end = () => {
      this.isBusy = false;
    };
    const accept = { text: "立即更新", onPress: () => this.run(downloadUrl) };
    // Only the number 1 takes away the button to decline; `true` or "1" leaves it there.
    const buttons =
      info.forceUpgrade === 1 ? [accept] : [{ text: "暂不更新", onPress: end }, accept];
    const options = { owner: "app", onDismiss: end } as const;
    this.needs.ask("升级提醒", "发现新版本，建议升级到最新版本", buttons, options);
    return true;
  }

  /**
   * Starts without an offer, and does nothing while an offer or a download is under way.
   */
  async updateApp(apkUrl: string): Promise<void> {
    if (!this.isBusy) await this.run(apkUrl);
  }

  /**
   * Undefined when busy or when the request fails, which the caller treats as nothing to offer.
   */
  private async newestVersion(): Promise<VersionInfo | undefined> {
    if (this.isBusy) return undefined;
    try {
      return (await this.needs.checkUpdate<VersionInfo>({ env: PRODUCT_ENVIRONMENT })).data;
    } catch {
      return undefined;
    }
  }

  private async run(apkUrl: string): Promise<void> {
    const install = this.needs.packageInstaller(apkUrl);
    // Already set after an offer, but not when `updateApp` starts the download.
    this.isBusy = true;
    try {
      // The `await` matters: without it a rejection would miss the `catch`, and the flag would be
      // cleared while the download still runs.
      if (install) await this.downloadAndInstall(apkUrl, install);
      else await this.needs.openUrl(apkUrl);
    } catch (error) {
      logFailure("update", error);
      const byHand = { text: "前往下载", onPress: () => this.needs.openUrl(apkUrl) };
      this.needs.ask("下载失败", "请手动下载并安装最新包", [byHand], { owner: "app" });
    } finally {
      // The failure dialog isn't waited for, so a new check is possible while it is open.
      this.isBusy = false;
    }
  }

  private async downloadAndInstall(
    url: string,
    install: (path: string) => Promise<void>,
  ): Promise<void> {
    const to = `${files.cacheFolder()}/update.apk`;
    this.popup.show();
    try {
      const answer = await this.needs.download({
        url,
        to,
        timeout: TIMEOUT_MS,
        progressInterval: REPORT_MS,
        // A total of 0 gives no percentage and is skipped. 2 of 3 bytes report 66, so 100 appears
        // only when all have arrived.
        onProgress: (received, total) => {
          if (total > 0) this.setProgress(Math.floor((received / total) * 100));
        },
      });
      // A download that ends with an error status doesn't reject by itself; without this its body
      // would be installed as a package.
      if (!isSuccess(answer)) throw new Error(`status ${answer.status}`);
    } finally {
      this.popup.dismiss();
    }
    await install(to);
  }

  setProgress(percent: number): void {
    this.progress = percent;
    this.onProgressChange(percent);
  }
}
