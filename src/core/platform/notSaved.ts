/** What a phone says itself is for nobody: "database or disk is full (code 13 SQLITE_FULL)". */
export function notSaved(cause: unknown): never {
  throw new Error("内容未能保存到手机，请检查存储空间后重试", { cause });
}
