import { observable, runInAction } from "mobx";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";

/** The urges (催办) of a list. Each row has one at a time; other rows can be urged meanwhile. */
export class Urges {
  private readonly writes = observable.map<Id, OneWrite>({}, { deep: false });

  constructor(
    private readonly send: (id: Id) => Promise<unknown>,
    private readonly look: { loading: boolean; report: "show" | "success" },
  ) {}

  isRunning(id: Id): boolean {
    return this.writes.get(id)?.running ?? false;
  }

  urge(id: Id): Promise<void> {
    const write = this.writes.get(id) ?? new OneWrite();
    runInAction(() => this.writes.set(id, write));
    return write.run({
      send: () => this.send(id),
      loading: this.look.loading,
      done: () => toast[this.look.report]("已催办"),
    });
  }

  dispose(): void {
    for (const write of this.writes.values()) write.dispose();
  }
}
