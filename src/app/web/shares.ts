import { deviceInfo } from "@/core/platform/device";
import { asId, asNumber, asText } from "@/core/reading/answer";
import { shareSvc } from "@/core/share/shareSvc";
import { withPicture } from "./pictures";

// Shares that pages ask for. Each completes when the phone's share manager has called back.

/** What a page has sent. The share manager gets only strings and numbers. */
type Sent = Record<string, unknown>;

/** The share manager refuses empty strings. */
const filled = (value: unknown): string => asText(value) || " ";

export function shareMiniProgram(card: Sent, onShared: () => void): Promise<void> {
  const isAndroid = deviceInfo().os === "android";
  const miniProgramType = asId(card.miniProgramType) ?? 0;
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

/** The share manager's code for sharing to Moments. */
const MOMENTS = 2;

export function shareImage({ streamUrl, type }: Sent, onShared: () => void): Promise<void> {
  const isAndroid = deviceInfo().os === "android";
  return withPicture(streamUrl, (path) =>
    new Promise<void>((resolve) => {
      const shareImgUrl = isAndroid ? `file://${path}` : path;
      shareSvc.shareLocalImage(
        { type: asNumber(type) ?? MOMENTS, shareImgUrl, shareDesc: "" },
        () => resolve(),
      );
    }).then(onShared),
  );
}
