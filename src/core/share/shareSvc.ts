/*
 * Hands share requests to a native module, some with their fields as positional arguments, others
 * with the content as one object. The module is looked up again at each call, and optional
 * chaining covers both the module and its function: where either is absent, the call does nothing
 * and the callback never runs. The methods return nothing, so a caller that must know the outcome
 * has to pass a callback and be ready for it to stay silent.
 */
import { deviceInfo } from "../platform/device";
import { nativeModule } from "../platform/nativeModule";
import { settings } from "../settings/settings";

export type ShareCallback = (...answer: unknown[]) => void;

/** The share SDK's codes of the targets on the board, in their order. */
const BOARD_TARGETS = [2, 3, 0, 4];
const CHANNEL = "tarvo";

const native = () => nativeModule("JxShareByUmengManager");
/**
 * Used where the caller gives no callback, so that the native function is handed a function and
 * not undefined.
 */
const ignore: ShareCallback = () => {};
/**
 * Drops whatever the native side passes, so the caller's callback runs with no arguments. The
 * result is a function even without a callback; calling it then does nothing.
 */
const withoutAnswer = (callback?: ShareCallback) => () => callback?.();

interface Share {
  /** The share SDK's code of the target. */
  type: number;
}

/** Hands content to other apps through the phone's share manager, which calls back at the end. */
export const shareSvc = {
  shareText({ type, text }: Share & { text: string }, callback?: ShareCallback): void {
    native()?.shareTextByUmeng?.(type, text, callback);
  },
  shareNetImg(
    { type, shareImgUrl, shareDesc }: Share & { shareImgUrl: string; shareDesc: string },
    callback?: ShareCallback,
  ): void {
    native()?.shareNetImageByUmeng?.(type, shareImgUrl, shareDesc, callback);
  },
  shareUrlLink(
    link: Share & {
      shareUrlLink: string;
      shareThumbUrl: string;
      shareTitle: string;
      shareDesc: string;
    },
    callback?: ShareCallback,
  ): void {
    const { type, shareUrlLink, shareThumbUrl, shareTitle, shareDesc } = link;
    native()?.shareUrlLinkByUmeng?.(
      type,
      shareUrlLink,
      shareThumbUrl,
      shareTitle,
      shareDesc,
      callback,
    );
  },
  shareLocalImage(
    { type, shareImgUrl, shareDesc }: Share & { shareImgUrl: string; shareDesc: string },
    callback?: ShareCallback,
  ): void {
    native()?.shareLocalImageByUmeng?.(type, shareImgUrl, shareDesc, callback);
  },
  shareBase64Img(
    {
      type,
      shareBase64ImgStr,
      shareDesc,
    }: Share & { shareBase64ImgStr: string; shareDesc: string },
    callback?: ShareCallback,
  ): void {
    native()?.shareBase64ImageByUmeng?.(type, shareBase64ImgStr, shareDesc, callback);
  },
  shareMiniProgram(program: object, callback: ShareCallback = ignore): void {
    native()?.shareMiniProgram?.(program, callback);
  },
  shareImageURLs(images: object, callback?: ShareCallback): void {
    native()?.shareImageURLs?.(images, withoutAnswer(callback));
  },
  shareBoard(
    content: { text: string; img: string; url: string; title: string; list?: number[] },
    callback?: ShareCallback,
  ): void {
    // The default applies only when list is undefined; an empty array goes through as it is.
    const { text, img, url, title, list = BOARD_TARGETS } = content;
    native()?.shareboard?.(text, img, url, title, list, withoutAnswer(callback));
  },
  launchMiniProgram(program: object, callback: ShareCallback = ignore): void {
    native()?.launchMiniProgram?.(program, callback);
  },
  isInstall(app: object, callback: ShareCallback = ignore): void {
    native()?.isInstall?.(app, callback);
  },
  sharePdf(...args: [unknown, unknown, unknown]): void {
    native()?.sharePdf?.(...args);
  },
  /** The SDK may start only after the user has agreed to the privacy terms; iOS starts it itself. */
  initAfterAgreePrivacyAgreement(): void {
    // On other systems this returns before the module is even looked up.
    if (deviceInfo().os !== "android") return;
    native()?.initAfterAgreePrivacyAgreement?.(settings.shareAppKey, CHANNEL);
  },
};
