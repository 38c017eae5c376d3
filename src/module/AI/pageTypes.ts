/** Both assistants are the same bot; a link can name a page type that is neither. */
export enum EPageFrom {
  AI_ASSISTANT = "ai_assistant",
  FOLLOW = "follow",
}

export interface AssistantEntry {
  label: string;
  desc: string;
  bgColor: string;
  pageType: EPageFrom;
  subTitle?: string;
}

export const ASSISTANTS: AssistantEntry[] = [
  {
    label: "AI 助手",
    desc: "与 AI 对话，获取智能回复",
    bgColor: "#00bcd4",
    pageType: EPageFrom.AI_ASSISTANT,
  },
  { label: "跟进助手", desc: "AI 智能跟进", bgColor: "#ff9800", pageType: EPageFrom.FOLLOW },
];
