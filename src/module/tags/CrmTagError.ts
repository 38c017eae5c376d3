export const CRM_TAG_CODE = {
  /** The answer named no code. */
  unknown: -1,
  loggedOut: -14,
  noRight: -1401,
  /** The tags, the catalog or the scope are no longer those that the employee saw. */
  outdated: -1410,
  invalid: -1411,
} as const;

/** A refusal of the server, or an input or answer that can't be used. Its message is for the user. */
export class CrmTagError extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message);
    this.name = "CrmTagError";
  }
}

export const invalidTagData = () =>
  new CrmTagError(CRM_TAG_CODE.invalid, "标签数据暂不可用，请刷新重试");
