import type { Id } from "../reading/answer";
import { OneWrite } from "./oneWrite";

/** One write at a time for each row of a list; other rows needn't wait for it. */
export class RowWrites {
  private readonly writes = new Map<string, OneWrite>();

  of(id: Id): OneWrite {
    const write = this.writes.get(String(id)) ?? new OneWrite();
    this.writes.set(String(id), write);
    return write;
  }

  dispose(): void {
    for (const write of this.writes.values()) write.dispose();
  }
}
