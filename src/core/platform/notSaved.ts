/** The phone's own message, such as "database or disk is full (code 13 …)", is not for users. */
export function notSaved(cause: unknown): never {
  throw new Error("内容未能保存到手机，请检查存储空间后重试", { cause });
}
