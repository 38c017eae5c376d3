import { OneWrite } from "@/core/async/oneWrite";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";
import { MessageSvc } from "@/module/moments/push/MessageSvc";
import { CommonStore } from "@/session/commonStore";
import { resetToExternalLoginEntry } from "@/session/loginEntry";
import { startPushMessages } from "@/session/pushMessages";

const real = {
  stopPush: () => MessageSvc.unregister("LOGOUT"),
  startPush: startPushMessages,
  exit: () => CommonStore.exit(),
  leave: resetToExternalLoginEntry,
};

/** All or nothing: a user who stays logged in keeps getting pushes. */
export class Logout {
  private readonly write = new OneWrite();

  constructor(private readonly needs = real) {}

  /** The server is told first, while the session is still valid. */
  run(): Promise<void> {
    return this.write.run({ send: this.needs.stopPush, loading: true, done: () => this.end() });
  }

  dispose(): void {
    this.write.dispose();
  }

  private end(): void {
    try {
      this.needs.exit();
    } catch {
      toast.show("账号状态更新失败，请重试");
      this.needs.startPush().catch((error) => logFailure("push", error));
      return;
    }
    this.needs.leave();
  }
}
