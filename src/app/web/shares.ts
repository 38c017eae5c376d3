import { deviceInfo } from "@/core/platform/device";
import { shareSvc } from "@/core/share/shareSvc";
import { withPicture } from "./pictures";

/** Shares that pages ask for. Each completes when the phone's share manager has called back. */

export interface MiniProgramShare {
  title?: string;
  description?: string;
  thumImageUrl?: string;
  webpageUrl?: string;
  userName?: string;
  path?: string;
  miniProgramType?: string | number | null;
}

/** The share manager refuses empty texts. */
const filled = (text: string | undefined): string => text || " ";

export function shareMiniProgram(card: MiniProgramShare, onShared: () => void): Promise<void> {
  const isAndroid = deviceInfo().os === "android";
  const miniProgramType = card.miniProgramType ?? 0;
  return withPicture(card.thumImageUrl, (path) =>
    new Promise<void>((resolve) => {
      const program = {
        title: filled(card.title),
        desc: filled(card.description),
        thumImageUrl: filled(card.thumImageUrl),
        webpageUrl: filled(card.webpageUrl),
        userName: filled(card.userName),
        path: filled(card.path),
        miniProgramType: isAndroid ? String(miniProgramType) : miniProgramType,
        hdImageDataFilePath: path,
      };
      shareSvc.shareMiniProgram(program, () => resolve());
    }).then(onShared),
  );
}

export interface ImageShare {
  streamUrl?: string;
  /** The share manager's code of the target. */
  type?: number | null;
}

const MOMENTS = 2;

export function shareImage({ streamUrl, type }: ImageShare, onShared: () => void): Promise<void> {
  const isAndroid = deviceInfo().os === "android";
  return withPicture(streamUrl, (path) =>
    new Promise<void>((resolve) => {
      const shareImgUrl = isAndroid ? `file://${path}` : path;
      shareSvc.shareLocalImage({ type: type ?? MOMENTS, shareImgUrl, shareDesc: "" }, () =>
        resolve(),
      );
    }).then(onShared),
  );
}
