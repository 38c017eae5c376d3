/** What every kind of record needs of the world that it lies in. */
export interface Base {
  /** The server's clock. */
  now(): number;
  /** Where the server is reached, for addresses that it hands out. */
  origin: string;
  /** How many ids were given out, so that none comes twice after records were removed. */
  issued: { customers: number; contacts: number; bindings: number; messages: number };
}
