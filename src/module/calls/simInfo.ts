import { requestCallPhonePermission } from "@/component/permissions";
import { deviceInfo } from "@/core/platform/device";
import { nativeModule } from "@/core/platform/nativeModule";

const UNKNOWN = "未知";

const BLANK = {
  slotIndex: 0,
  carrierName: UNKNOWN,
  countryIso: UNKNOWN,
  mcc: UNKNOWN,
  mnc: UNKNOWN,
  phoneNumber: UNKNOWN,
  iccid: UNKNOWN,
  simState: 0,
};

export type SimInfo = typeof BLANK;

const simModule = () => (deviceInfo().os === "android" ? nativeModule("SimModule") : undefined);

/** The SIM cards of the work phone. */
export const SimInfoManager = {
  isAvailable: (): boolean => simModule() !== undefined,

  /** The cards in the order of their slots. */
  async getSimInfo(): Promise<SimInfo[]> {
    const phone = simModule();
    if (!phone) throw new Error("SIM信息获取仅支持Android设备");
    if (!(await requestCallPhonePermission())) {
      throw new Error("未获得读取手机状态的权限，无法获取SIM卡信息");
    }
    return new Promise((resolve, reject) =>
      phone.getSimInfo?.((error, cards) => {
        if (error) reject(new Error(error));
        else resolve(Array.isArray(cards) ? cards.map(withDefaults) : []);
      }),
    );
  },

  /** The phone's default slot for calls; undefined if it has none. */
  getDefaultSlot: (): Promise<number | undefined> =>
    new Promise((resolve) =>
      simModule()?.getDefaultDialSimSlotIndex?.((error, slot = -1) =>
        resolve(error || slot < 0 ? undefined : slot),
      ),
    ),
};

/** What the phone leaves out, or gives as null, counts as unknown. */
function withDefaults(card: Partial<SimInfo>): SimInfo {
  const known = Object.entries(card).filter(([, value]) => value !== null && value !== undefined);
  return { ...BLANK, ...Object.fromEntries(known) };
}

/** Such as "移动 1". */
export const formatSimName = ({ carrierName = "", slotIndex = 0 }: Partial<SimInfo> = {}): string =>
  `${carrierName.replace("中国", "")} ${slotIndex + 1}`;
