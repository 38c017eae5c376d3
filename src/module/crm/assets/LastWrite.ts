import { observable } from "mobx";
import { OneWrite } from "@/core/async/oneWrite";

type Write = Parameters<OneWrite["run"]>[0];

/**
 * The write with which a form ends. After its success the control stays dead, also when the form
 * couldn't close because another screen had come over it.
 */
export class LastWrite {
  private readonly write = new OneWrite();
  private readonly hasSucceeded = observable.box(false);

  get isDead(): boolean {
    return this.write.running || this.hasSucceeded.get();
  }

  async run({ done, ...write }: Write): Promise<void> {
    if (this.isDead) return;
    await this.write.run({
      ...write,
      done: (answer, screen) => {
        this.hasSucceeded.set(true);
        return done?.(answer, screen);
      },
    });
  }

  dispose(): void {
    this.write.dispose();
  }
}
