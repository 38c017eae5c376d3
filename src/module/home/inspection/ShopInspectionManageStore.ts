import { makeAutoObservable, observableRef } from "mobx";
import { LoadedValue } from "@/core/async/LoadedValue";
import { OneWrite } from "@/core/async/oneWrite";
import { toast } from "@/core/look/toast";
import type { Id } from "@/core/reading/answer";
import { type PatrolChange, type PatrolConfig, type PatrolMarketOption, patrolApi } from "./api";
import { PatrolDraft } from "./PatrolDraft";

/** The inspection settings of a manager's salespeople, and the one of them that is being edited. */
export class ShopInspectionManageStore {
  readonly configs = new LoadedValue<PatrolConfig[]>();
  /** New for each opening, so that one person's markets never show in another's drawer. */
  markets = new LoadedValue<PatrolMarketOption[]>();
  draft: PatrolDraft | undefined = undefined;
  private readonly saving = new OneWrite();

  constructor() {
    makeAutoObservable<this, "saving">(
      this,
      { configs: false, markets: observableRef, draft: observableRef, saving: false },
      { autoBind: true },
    );
  }

  get dataList(): PatrolConfig[] {
    return this.configs.value ?? [];
  }

  get marketList(): PatrolMarketOption[] {
    return this.markets.value ?? [];
  }

  /** The markets of all salespeople except the one being edited. */
  get checkedMarkets(): number[] {
    return this.dataList
      .filter(({ staffId }) => staffId !== this.draft?.item.staffId)
      .flatMap(({ marketList }) => marketList.map(({ marketId }) => marketId));
  }

  /** A save replaces all markets of the salesperson: without the list it would remove them. */
  get canSave(): boolean {
    return this.markets.value !== undefined && !this.saving.running;
  }

  async getConfigList(): Promise<void> {
    await this.configs.load(patrolApi.configs());
  }

  /** Takes an id, because the table's rows can be a moment older than the list. */
  async edit(staffId: Id): Promise<void> {
    const item = this.dataList.find((row) => row.staffId === staffId);
    if (!item) return;
    this.markets.dispose();
    this.markets = new LoadedValue();
    this.draft = new PatrolDraft(item);
    await this.getMarketList(staffId);
  }

  /**
   * Reads the settings again as well: a save replaces all of a salesperson's markets, and another
   * manager may have changed them since the table was loaded.
   */
  async getMarketList(staffId: Id): Promise<void> {
    const { draft } = this;
    const configs = patrolApi.configs();
    void this.configs.load(configs, undefined, () => {});
    const loading = Promise.all([patrolApi.markets(staffId), configs]);
    await this.markets.load(
      loading.then(([markets, rows]) => {
        const item = rows.find((row) => row.staffId === staffId);
        // To save the old row would undo the others' changes.
        if (!item) throw new Error("patrol_config_missing");
        draft?.fill(item);
        return markets;
      }),
    );
  }

  /** `close` is called on success, unless the drawer has been reopened meanwhile. */
  async saveConfig(change: PatrolChange, close: () => void): Promise<void> {
    if (!this.canSave) return;
    const { draft, marketList } = this;
    await this.saving.run({
      send: () => patrolApi.save(change),
      done: () => {
        toast.success("保存成功");
        if (draft === this.draft) close();
        // Until the list has reloaded, the table must show what was saved.
        this.configs.value = this.dataList.map((row) =>
          row.staffId === change.staffId ? changed(row, change, marketList) : row,
        );
        this.getConfigList();
      },
    });
  }

  dispose(): void {
    this.configs.dispose();
    this.markets.dispose();
  }
}

const changed = (row: PatrolConfig, change: PatrolChange, offered: PatrolMarketOption[]) => ({
  ...row,
  targetNum: change.targetNum,
  marketList: offered
    .filter(({ codeValue }) => change.marketList.some(({ marketId }) => marketId === codeValue))
    .map(({ codeValue, codeName }) => ({ marketId: codeValue, marketName: codeName })),
});
