/*
 * Describes a simulated phone on which everything works, as a table of modules, their methods and
 * the answers to them. goodPhone puts the table together from plain values and from builder
 * functions for the groups that need logic, such as sharing, calls and files. Results reach the
 * app as return values, through callbacks or, for call states, as events sent with emit. Methods
 * that take a file's path look it up in the in-memory files, so the file must have been stored
 * there first.
 */
import { files } from "./files.web";
import { samplePhoto } from "./samplePhoto.web";
import { sampleRecording } from "./sampleRecording.web";
import { sampleVideo } from "./sampleVideo.web";
import type { CallAnswer } from "./workPhoneModules";

/** How the simulated phone answers one method. */
export interface MethodAnswer {
  /** The result: a value, or a function of the arguments. An Error is thrown. */
  value?: unknown;
  /** The call returns the result itself, not a promise. */
  blocking?: boolean;
  /** Shown to a person for a moment, because the action leaves the app. */
  // biome-ignore lint/suspicious/noExplicitAny: each method has arguments of its own
  notice?: (...args: any[]) => string;
}

interface MomentsRequest {
  clientEventId: string;
  mediaPaths: string[];
}

/** Every share succeeds. */
function shareManager(): Answers[string] {
  // The share methods take different arguments, so the callback is looked for in the last place. A
  // call without one still shows its notice and gives no result.
  const share = (what: string): MethodAnswer => ({
    notice: () => `分享${what}`,
    value: (...args: unknown[]) => {
      const callback = args.at(-1);
      if (typeof callback === "function") callback(200, "分享成功");
    },
  });
  return {
    shareTextByUmeng: share("文字"),
    shareNetImageByUmeng: share("图片"),
    shareUrlLinkByUmeng: share("链接"),
    shareLocalImageByUmeng: share("图片"),
    shareBase64ImageByUmeng: share("图片"),
    shareMiniProgram: share("小程序"),
    shareImageURLs: share("图片"),
    shareboard: share("内容"),
    launchMiniProgram: share("小程序"),
    isInstall: { value: (_app: object, callback: (installed: boolean) => void) => callback(true) },
    sharePdf: share("PDF"),
    initAfterAgreePrivacyAgreement: {},
  };
}

function momentsShare(): Answers[string] {
  // The three routes made here differ only in the name they report: with two pictures, each
  // answers preparedMediaCount 2 and no fallback.
  const share = (route: string): MethodAnswer => ({
    notice: () => "打开微信朋友圈",
    value: ({ mediaPaths }: MomentsRequest) => ({
      route,
      result: "HANDOFF_REQUESTED",
      fallbackUsed: false,
      preparedMediaCount: mediaPaths.length,
    }),
  });
  return {
    getCapabilities: {
      value: {
        wechatInstalled: true,
        wechatVersion: "8.0.50",
        directTimeline: true,
        openSdk: true,
        systemChooser: true,
        materialPack: true,
      },
    },
    shareDirectTimeline: share("DIRECT_TIMELINE"),
    shareOpenSdk: share("OPEN_SDK"),
    shareSystemChooser: share("SYSTEM_CHOOSER"),
    prepareMaterialPack: {
      notice: () => "素材已存入相册",
      // Reports a fallback, unlike the routes above: as its notice says, the material has gone to
      // the album, and WeChat isn't opened.
      value: ({ mediaPaths }: MomentsRequest) => ({
        route: "MATERIAL_PACK",
        result: "FALLBACK_PREPARED",
        fallbackUsed: true,
        preparedMediaCount: mediaPaths.length,
      }),
    },
    savePurchasedImages: {
      notice: () => "图片已存入相册",
      // Each picture gets a result of its own, matched by its index in mediaPaths: three paths
      // give the indexes 0 to 2 and savedCount 3.
      value: ({ mediaPaths }: MomentsRequest) => ({
        items: mediaPaths.map((_path, index) => ({ index, status: "SAVED" })),
        savedCount: mediaPaths.length,
      }),
    },
    openWechatApp: { value: true, notice: () => "打开微信" },
  };
}

/** Like a real phone, it can't hand over a file that isn't there. */
function fileShare(): Answers[string] {
  const handOver: MethodAnswer = {
    // Shows the title and the last part of the path: "/cache/a.pdf" with the title "报价" reads "报价
    // a.pdf".
    notice: (path: string, _type: string, title: string) => `${title} ${path.split("/").at(-1)}`,
    value: async (path: string) => {
      // info gives undefined for an unknown path. Thrown in an async function, the error reaches
      // the caller as a rejected promise.
      if (!(await files.info(path))) throw new Error(`没有文件：${path}`);
      return true;
    },
  };
  // Two copies, so that changing one method's answer object leaves the other alone.
  return { openFile: { ...handOver }, shareFile: { ...handOver } };
}

type Emit = (event: string, payload: unknown) => void;

const CALL_MS = 1600;

/** Every call is placed and soon ends; its states are reported while the app listens. */
function calls(emit: Emit): Answers {
  // Belongs to one set of answers: the listener methods switch it, and the call states below
  // depend on it.
  let isWatched = false;
  const change = (state: string) => {
    // Checked at each state, not once per call: if the app stops listening during a call, the two
    // ending states are dropped.
    if (isWatched) emit("callStateChanged", state);
  };
  // The answer comes before the first state, so the app has heard that the call was accepted when
  // the states arrive. Both starting states follow at once, and both ending ones together after
  // 1600 ms. Overlapping calls each have their own timer, so their states can mix.
  const place = (answer: CallAnswer) => {
    answer(true, "");
    change("OUTGOING_STARTED");
    change("OFFHOOK");
    setTimeout(() => {
      change("OUTGOING_ENDED");
      change("IDLE");
    }, CALL_MS);
  };
  // Builds one SIM card. The number and the ICCID end in the slot index, so the two cards can be
  // told apart, and mnc goes into both the ICCID and the network details.
  const card = (slotIndex: number, carrierName: string, mnc: string) => {
    const phoneNumber = `1390000000${slotIndex}`;
    const iccid = `8986${mnc}2026000000000${slotIndex}`;
    const network = { carrierName, countryIso: "cn", mcc: "460", mnc };
    return { slotIndex, ...network, phoneNumber, iccid, simState: 5 };
  };
  const cards = [card(0, "中国移动", "00"), card(1, "中国联通", "01")];
  return {
    PhoneCallModule: {
      makeDirectCall: {
        notice: (number: string) => `拨打 ${number}`,
        value: (_number: string, answer: CallAnswer) => place(answer),
      },
      makeDirectCallWithSim: {
        // Slots count from 0 and the notice from 1, so slot 0 is shown as card 1.
        notice: (number: string, slot: number) => `用卡 ${slot + 1} 拨打 ${number}`,
        value: (_number: string, _slot: number, answer: CallAnswer) => place(answer),
      },
    },
    SimModule: {
      getSimInfo: {
        // The SIM methods answer through a callback that takes the error first; null there means
        // success.
        value: (answer: (error: null, cards: object[]) => void) => answer(null, cards),
      },
      getDefaultDialSimSlotIndex: {
        value: (answer: (error: null, slot: number) => void) => answer(null, 0),
      },
    },
    CallStateModule: {
      startListener: {
        // Blocking, so listening has begun when the method returns, and a call placed right after
        // it loses no state.
        value: () => {
          isWatched = true;
        },
        blocking: true,
      },
      stopListener: {
        value: () => {
          isWatched = false;
        },
        blocking: true,
      },
    },
  };
}

/** A navigation bar with three buttons; in landscape it is on the right. */
const screenInsets = () =>
  globalThis.matchMedia?.("(orientation: landscape)").matches
    ? { top: 24, right: 48, bottom: 0, left: 0 }
    : { top: 24, right: 0, bottom: 48, left: 0 };

/**
 * Answers by module name, then by method name. An empty object names a method that has neither a
 * result nor a notice.
 */
export type Answers = Record<string, Record<string, MethodAnswer>>;

/** A good work phone: a serial number, two SIM cards and WeChat, and every action succeeds. */
export function goodPhone(emit: Emit): Answers {
  // Spread in, because calls gives three modules at once, two of which share its listening state;
  // the other builders give one module each.
  return {
    ...calls(emit),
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
    LogRecorder: {
      setup: {},
      setParams: {},
      log: {},
      flush: {},
      allFilesInfo: { value: {} },
      uploadLogFile: { value: true },
    },
    CrashReporter: { start: {}, report: {} },
    JxConfigManager: {
      setScreenStatus: {},
      startGetui: {},
      identifierForVendor: { value: "simulated-work-phone" },
      syncUserInfoToNative: {},
    },
    JxShareByUmengManager: shareManager(),
    MomentsShareModule: momentsShare(),
    MomentsVideoPreviewModule: {
      open: {
        // Answers false for a missing file, where FileShareModule throws.
        value: async (path: string) => (await files.info(path)) !== undefined,
        notice: () => "播放视频",
      },
    },
    PushModule: { getClientId: { value: "simulated-push-client" } },
    FileShareModule: fileShare(),
    WechatSearch: {
      open: { value: "search_started", notice: (text: string) => `在微信中搜索 ${text}` },
    },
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
      screenInsets: { value: screenInsets, blocking: true },
    },
    Notifications: {
      createChannel: {},
      requestPermission: {},
      areAllowed: { value: true },
      isChannelBlocked: { value: false },
      show: {},
      cancel: {},
      launchedBy: {},
    },
    Clipboard: { setString: { value: true } },
    Album: { save: { value: true, notice: () => "图片已存入相册" } },
    ImagePicker: {
      takePhoto: { value: async () => [await samplePhoto()], notice: () => "拍摄照片" },
      pickPhotos: {
        // A limit of 1 gives one photo; any other limit, such as 9, gives two.
        value: async (limit: number) =>
          limit === 1 ? [await samplePhoto()] : [await samplePhoto(), await samplePhoto()],
        notice: () => "从相册中选取照片",
      },
      takeVideo: { value: async () => [await sampleVideo()], notice: () => "拍摄视频" },
      pickVideo: { value: async () => [await sampleVideo()], notice: () => "从相册中选取视频" },
    },
    DocumentPicker: { pickAudio: { value: sampleRecording, notice: () => "选取录音" } },
    AudioTranscoder: { toAac: { value: (from: string, to: string) => files.copy(from, to) } },
    Audio: { start: {}, pause: {}, resume: {}, stop: {} },
    // A wholesale market in Guangzhou.
    Location: { position: { value: { longitude: 113.2573, latitude: 23.1486, system: "GCJ-02" } } },
    Permissions: { request: { value: "granted" } },
    System: {
      openUrl: { value: true, notice: (url: string) => `打开 ${url}` },
      canOpenUrl: { value: true },
      openSettings: { value: true, notice: () => "打开系统设置" },
      installPackage: { value: true, notice: () => "打开系统安装程序" },
      quit: { value: true, notice: () => "应用已退出" },
    },
  };
}
