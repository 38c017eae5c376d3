/*
 * Loads the to-do counters and holds them for the screen. Each load is registered with a tracker
 * that tells whether a newer one has overtaken it, so a slow answer can't replace newer counters.
 * A failed request ends in a toast instead of a rejection.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { toast } from "@/core/look/toast";
import { asFlag, asNumber, asRecord, asText, type Checked } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { requireSuccess } from "@/core/reading/success";
import { readFrom } from "@/session/api/request";

/** The counters stand in the envelope itself, not in its `data`. */
const readTodoData = asRecord({
  unfiledCount: asNumber,
  unfiledHasBadge: asFlag,
  deletedCount: asNumber,
  deletedHasBadge: asFlag,
  newProductProgress: asText,
  restockProgress: asText,
});

/**
 * Success is demanded first, so that a refused answer rejects instead of being read as counters.
 */
const fetchTodoList = () =>
  readFrom("/api/workphone/todo/list", {}).then((answer) => readTodoData(requireSuccess(answer)));

export class TodoListStore {
  todoData: Checked<typeof readTodoData> = {
    unfiledCount: 0,
    deletedCount: 0,
    newProductProgress: "0/0",
    restockProgress: "0/0",
  };
  loading = false;

  private readonly loads = new LatestLoads();

  constructor() {
    // The counters are replaced as a whole, so observing the reference is enough.
    makeAutoObservable<this, "loads">(
      this,
      { todoData: observableRef, loads: false },
      { autoBind: true },
    );
  }

  /** After a failure the counters stay as they were. */
  async loadTodoList(): Promise<void> {
    const load = this.loads.begin();
    this.loading = true;
    // After a failure this is `undefined`, which below means keeping the old counters.
    const todoData = await fetchTodoList().catch((failure) => {
      if (!load.late) toast.show(failureText(failure, "加载待办列表失败"));
    });
    // An overtaken load leaves `loading` alone, since it now belongs to the newer one.
    if (load.late) return;
    runInAction(() => {
      if (todoData) this.todoData = todoData;
      this.loading = false;
    });
  }

  dispose(): void {
    this.loads.dispose();
  }
}
