/** What a list widget shows below or above its rows. */
export enum RefreshState {
  /** No load is running; more rows may follow. */
  Idle = 0,
  HeaderRefreshing = 1,
  FooterRefreshing = 2,
  NoMoreData = 3,
  Failure = 4,
  /** No first page has been asked for yet, or one is on its way that the user didn't pull for. */
  Waiting = 5,
}
