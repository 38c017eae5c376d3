import type { ShownPortrait } from "@/session/api/bff/friends";
import { metaLine } from "../../identity/contactTexts";

export interface PortraitPresentation {
  text: string;
  /** The text only says why there is no portrait. */
  placeholder: boolean;
  note: string;
}

const STATUS = { generating: 0, present: 1, failed: 2, tooLittleTalk: 4 };

const TOO_LITTLE_TALK = "暂无足够互动，暂不能生成画像";
const FAILED = "画像生成失败";
const NONE = "暂无客户画像";

/** The states of a generation that is under way, and what stands in place of a first portrait. */
const UNDER_WAY = new Map<unknown, string>([
  ["QUEUED", "画像待生成"],
  ["RUNNING", "画像生成中"],
  ["RETRY_WAIT", "暂时生成失败，将自动重试"],
]);

/** What stands under an earlier portrait. */
const NOTES = new Map<unknown, string>([
  ["QUEUED", "画像待更新"],
  ["RUNNING", "画像更新中"],
  ["RETRY_WAIT", "更新暂时失败，将自动重试"],
  ["FAILED", "更新失败，保留上次画像"],
  ["INSUFFICIENT_DATA", "近期互动不足，保留上次画像"],
]);

export const isPortraitActive = (portrait: ShownPortrait | null | undefined): boolean =>
  UNDER_WAY.has(portrait?.generationState);

function placeholderOf({ generationState: state, status }: ShownPortrait): string {
  const underWay = UNDER_WAY.get(state);
  if (underWay) return underWay;
  if (state === "INSUFFICIENT_DATA" || status === STATUS.tooLittleTalk) return TOO_LITTLE_TALK;
  if (state) return state === "FAILED" ? FAILED : NONE;
  // Older servers name no state.
  if (status === STATUS.failed) return FAILED;
  return status === STATUS.generating ? "画像生成中，稍后查看" : NONE;
}

export function portraitPresentation(portrait: ShownPortrait): PortraitPresentation {
  const { status, portraitText, generationState, resultOrigin, lastSuccessAt } = portrait;
  const text = status === STATUS.present && portraitText?.trim();
  if (!text) return { text: placeholderOf(portrait), placeholder: true, note: "" };
  const origin =
    resultOrigin === "legacy" ? "历史画像" : lastSuccessAt && `更新于 ${lastSuccessAt}`;
  return { text, placeholder: false, note: metaLine(NOTES.get(generationState), origin) };
}
