/** Kinds of call records; `ALL` filters nothing. */
export enum ECallType {
  IN = 1,
  OUT = 2,
  MISSED = 3,
  VOICEMAIL = 4,
  REJECT = 5,
  BLOCK = 6,
  OTHER = 7,
  ALL = "",
}
