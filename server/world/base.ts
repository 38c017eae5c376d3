/** What every kind of record needs from its world. */
export interface Base {
  /** The server's clock. */
  now(): number;
  /** The server's own origin, for the URLs that it hands out. */
  origin: string;
  /** How many ids were given out, so that none comes twice after records were removed. */
  issued: { customers: number; contacts: number; bindings: number; messages: number };
}
