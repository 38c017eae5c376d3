/*
 * Opens a file for the activation's identity and keeps a busy flag and a status text for the
 * screen. The flag is set before the first `await`, so a second quick press returns at once.
 */
import { makeAutoObservable } from "mobx";
import type { Activation } from "./Activation";
import { openQueryResource } from "./files";
import type { ResultFile } from "./protocol";
import { queryErrorText } from "./texts";

/** Opens result files, one at a time, and says how it went. */
export class FileOpening {
  fileBusy = false;
  fileStatus = "";

  constructor(private readonly activation: Activation) {
    makeAutoObservable<this, "activation">(this, { activation: false });
  }

  async openFile(file: ResultFile): Promise<void> {
    const { activation } = this;
    if (this.fileBusy || !activation.active) return;
    this.fileBusy = true;
    this.fileStatus = "正在读取文件…";
    try {
      await openQueryResource(activation.identity, file, () => activation.active);
      this.end("已打开文件");
    } catch (error) {
      // The activation is over, so nothing more is shown; `fileBusy` stays true, but an ended
      // activation opens no files anyway.
      if (!activation.outlives(error)) return;
      this.end(queryErrorText(error));
      activation.pointAt("fileStatus");
    }
  }

  private end(status: string): void {
    this.fileBusy = false;
    this.fileStatus = status;
  }
}
