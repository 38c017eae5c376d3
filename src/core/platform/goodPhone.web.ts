/** How the simulated phone answers one method. */
export interface MethodAnswer {
  /** What it gives: a value, or a function of the arguments; an Error fails. */
  value?: unknown;
  /** The call answers at once, not later. */
  blocking?: boolean;
  /** Shown to a person for a moment, because the action leaves the app. */
  // biome-ignore lint/suspicious/noExplicitAny: each method has arguments of its own
  notice?: (...args: any[]) => string;
}

export type Answers = Record<string, Record<string, MethodAnswer>>;

/** A good work phone: it has a serial number, two SIM cards and WeChat, and every action succeeds. */
export function goodPhone(): Answers {
  return {
    SNModule: { getSN: { value: "WP2026A0001" } },
    QuillonKeyboard: {
      replaceAccount: { value: true, blocking: true },
      setAccount: { value: true },
      clearAccount: { value: true },
      openSettings: { value: true, notice: () => "打开输入法设置" },
      getStatus: { value: { enabled: true } },
      prepareResources: { value: true },
      getSettings: { value: {} },
      updateSettings: { value: true },
      getExtensions: { value: [] },
      updateExtensions: { value: true },
    },
    ManagementAppLauncher: { open: { value: true, notice: () => "打开客户工作机管理端" } },
    Device: {
      info: {
        value: {
          os: "android",
          apiLevel: 34,
          appVersion: "1.0.0",
          systemVersion: "14",
          model: "工作机",
        },
        blocking: true,
      },
      screenInsets: { value: { top: 24, bottom: 0 }, blocking: true },
      statusBarHeight: { value: 24, blocking: true },
    },
    Clipboard: { setString: { value: true } },
    Album: { save: { value: true, notice: () => "图片已存入相册" } },
    Audio: { start: {}, pause: {}, resume: {}, stop: {} },
    System: {
      openUrl: { value: true, notice: (url: string) => `打开 ${url}` },
      canOpenUrl: { value: true },
      openSettings: { value: true, notice: () => "打开系统设置" },
      quit: { value: true, notice: () => "应用已退出" },
    },
  };
}
