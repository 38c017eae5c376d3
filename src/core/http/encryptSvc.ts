import { type Envelope, JxError, NetErrorType } from "./errors";
import type { Fields } from "./settings";

export class EncryptSvc {
  private static instance?: EncryptSvc;
  static getInstance(): EncryptSvc {
    EncryptSvc.instance ??= new EncryptSvc();
    return EncryptSvc.instance;
  }
  async encrypt(_params: Fields): Promise<Fields> {
    throw new JxError("", { type: NetErrorType.requestSettingError });
  }
  decryptRes(answer: Envelope): Envelope {
    return answer;
  }
}
