/** What every call of the work-phone server answers. Code 0 is success. */
export interface Envelope<Data = unknown> {
  code?: number;
  msg?: string;
  /** A stable name of the failure. */
  errorCode?: string;
  data?: Data;
}
