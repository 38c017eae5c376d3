/** WeChat's numbers for messages other than plain text. */
export enum MessageType {
  Picture = 3,
  Voice = 34,
  ContactCard = 42,
  Video = 43,
  Sticker = 47,
  Location = 48,
  AppMessage = 49,
  ShortVideo = 62,
  System = 10_000,
  Quote = 822_083_633,
  File = 1_090_519_089,
}

const LABELS = new Map<unknown, string>([
  [MessageType.Picture, "[图片]"],
  [MessageType.Voice, "[语音]"],
  [MessageType.ContactCard, "[名片]"],
  [MessageType.Video, "[视频]"],
  [MessageType.Sticker, "[表情]"],
  [MessageType.Location, "[位置]"],
  [MessageType.ShortVideo, "[视频]"],
  [MessageType.System, "[系统消息]"],
  [MessageType.File, "[文件]"],
]);

/** The text shown for a message that can't be shown itself; empty for other types. */
export const mediaLabel = (type: number | undefined): string => LABELS.get(type) ?? "";
