import { makeAutoObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads, type Load } from "@/core/async/latest";
import { refused } from "@/core/log/failure";
import { type Id, isRecord } from "@/core/reading/answer";
import {
  digitalAssetCheckDetail,
  digitalAssetCheckSubmit,
  getCheckConfig,
} from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { LOAD_FAILED, loadRecord, readCount } from "../api";
import { EAccountType, EChangeType, ECheckStatus } from "../enums";
import { PlatformChoice } from "../fields/PlatformChoice";
import { isSet, KINDS, splitByKind } from "../records";
import {
  type CheckRow,
  checkDetailList,
  DATA_KEYS,
  type DataKey,
  deletion,
  isComplete,
  isKept,
  newRow,
  type Removal,
  recordedBefore,
} from "./rows";

export interface CurrentCheck {
  id?: Id;
  cycleId?: Id;
  checkStatus?: number;
}

export interface ICheckConfig {
  /** The kinds that the cycle checks. */
  checkType: number[];
}

/** Observes each field separately, so that typing re-renders only its row. */
const watched = (row: CheckRow): CheckRow => observable(row, undefined, { deep: false });

/**
 * The rows of one periodic check while its form is open. An index counts every row of its list,
 * deleted ones included. A failed load throws the error to show, unless the load is late.
 */
export class DigitalAssetsStore {
  phoneNumbers: CheckRow[] = [];
  weChatNumbers: CheckRow[] = [];
  accountSource: CheckRow[] = [];
  cycleConfig: ICheckConfig = { checkType: [] };
  /** Until the rows have loaded, the lists are empty, and the load would replace any row added. */
  hasRows = false;
  readonly platforms = new PlatformChoice();

  /** The rows as loaded, as JSON. */
  private loaded = "";
  private readonly loads = new LatestLoads();
  /** Counts being read from screenshots, by row, since a row's index can change meanwhile. */
  private readonly readings = observable.map<CheckRow, LatestLoads>([], { deep: false });
  /** The rows whose count the employee has typed. */
  private readonly typed = new WeakSet<CheckRow>();

  constructor(readonly routerParams: CurrentCheck = {}) {
    makeAutoObservable<this, "loaded" | "loads" | "readings" | "typed">(this, {
      routerParams: false,
      phoneNumbers: observableRef,
      weChatNumbers: observableRef,
      accountSource: observableRef,
      platforms: false,
      cycleConfig: observableRef,
      loaded: false,
      loads: false,
      readings: false,
      typed: false,
    });
  }

  get normalWeChatNumbers(): CheckRow[] {
    return this.weChatNumbers.filter(isKept);
  }

  get normalAccountSource(): CheckRow[] {
    return this.accountSource.filter(isKept);
  }

  get checkedKinds(): EAccountType[] {
    return KINDS.filter((kind) => this.cycleConfig.checkType.includes(kind));
  }

  get isDisabledPage(): boolean {
    return this.routerParams.checkStatus !== ECheckStatus.NOT_SUBMIT;
  }

  get enableSubmit(): boolean {
    return this.hasRows && isComplete(this, this.checkedKinds);
  }

  hasChanges(): boolean {
    return this.hasRows && JSON.stringify(checkDetailList(this)) !== this.loaded;
  }

  /** True while the count in a new screenshot is still being read. */
  get isReading(): boolean {
    return this.readings.size > 0;
  }

  /** An account that is verified in a known person's name isn't asked about again. */
  isVisibleAuthenticated(row: CheckRow): boolean {
    const before = recordedBefore(row);
    return !(isSet(before.authenticated) && before.authenticateUser);
  }

  isVisibleAuthenticateUser(row: CheckRow): boolean {
    return isSet(row.authenticated) && !recordedBefore(row).authenticateUser;
  }

  getId(id: unknown, key: DataKey): number {
    return this[key].findIndex((row) => row.id === id);
  }

  /** Also loads the rows: the configuration says which of them need a new screenshot. */
  fetchCheckConfig(): Promise<void> {
    const { cycleId } = this.routerParams;
    return whileWanted(this.loads.join(), loadRecord(getCheckConfig({ cycleId })), (config) => {
      if (typeof config.checkType !== "string") throw refused("checkType", new Error(LOAD_FAILED));
      this.cycleConfig = { ...config, checkType: config.checkType.split(",").map(Number) };
      return this.fetchDetail();
    });
  }

  fetchDetail(): Promise<void> {
    const request = loadRecord(digitalAssetCheckDetail({ checkId: this.routerParams.id }));
    return whileWanted(this.loads.join(), request, ({ rows }) => {
      // Taken for "no rows", such an answer would let an empty check be submitted for good.
      if (!Array.isArray(rows)) throw refused("rows", new Error(LOAD_FAILED));
      const lists = splitByKind(rows.filter(isRecord), "accountType");
      for (const kind of KINDS) {
        const needsPicture = !this.isDisabledPage && this.checkedKinds.includes(kind);
        this[DATA_KEYS[kind]] = lists[kind].map((row) =>
          watched(needsPicture ? { ...row, picId: "" } : row),
        );
      }
      this.loaded = JSON.stringify(checkDetailList(this));
      this.hasRows = true;
    });
  }

  /** Reads the count from the row's screenshot. If that fails, only a typed count stays. */
  async uploadImgCallback(key: DataKey, docId: string, index: number): Promise<void> {
    const row = this[key][index];
    if (!row) return;
    this.dropReading(row);
    const reading = new LatestLoads();
    const load = reading.begin();
    this.readings.set(row, reading);
    const kind = key === "weChatNumbers" ? EAccountType.WX : EAccountType.ACCOUNT_SOURCE;
    try {
      await whileWanted(load, load.underToast(readCount(kind, docId), "识别中"), (count) => {
        Object.assign(row, { friendsNum: count, ocrFriendsNum: count });
        this.typed.delete(row);
      });
    } catch (error) {
      runInAction(() => {
        delete row.ocrFriendsNum;
        if (!this.typed.has(row)) row.friendsNum = "";
      });
      throw error;
    } finally {
      if (!load.late) runInAction(() => this.readings.delete(row));
    }
  }

  setDefaultPhoneNumber(index: number): void {
    this.phoneNumbers.forEach((row, at) => {
      row.defaultMobile = Number(at === index);
    });
  }

  /** A missing value removes the field. */
  onChangeValue(key: DataKey, field: string, index: number, value: unknown): void {
    const row = this[key][index];
    if (!row) return;
    if (field === "picId") this.dropReading(row);
    if (field === "friendsNum") this.typed.add(row);
    if (value === undefined || value === null) delete row[field];
    else row[field] = value;
  }

  removeItem(removal: Removal): void {
    const { dataKey, id, removeIndex = -1 } = removal;
    const row = this[dataKey][id === undefined ? removeIndex : this.getId(id, dataKey)];
    if (!row) return;
    const { remaining, edit } = deletion(this[dataKey], row, removal);
    this[dataKey] = remaining;
    if (edit) Object.assign(...edit);
    // A deleted WeChat account stays on its card and can be restored.
    if (!this.weChatNumbers.includes(row)) this.dropReading(row);
  }

  /** Undoes a deletion; its reason stays in the row. */
  recoverItem(key: DataKey, index: number): void {
    this.onChangeValue(key, "changeType", index, EChangeType.NORMAL);
    this.onChangeValue(key, "deleteFlag", index, 0);
  }

  addItem(kind: EAccountType): void {
    const key = DATA_KEYS[kind];
    this[key] = [...this[key], watched(newRow(kind, this[key].length === 0))];
  }

  async submit(): Promise<true> {
    const check = { checkId: this.routerParams.id, checkDetailList: checkDetailList(this) };
    await digitalAssetCheckSubmit(check).then(accepted);
    return true;
  }

  dispose(): void {
    for (const part of [this.loads, this.platforms, ...this.readings.values()]) part.dispose();
  }

  private dropReading(row: CheckRow): void {
    this.readings.get(row)?.dispose();
    this.readings.delete(row);
  }
}

/** Applies an answer, or fails with its error, unless the load is late by then. */
async function whileWanted<T>(load: Load, request: Promise<T>, apply: (answer: T) => unknown) {
  try {
    const answer = await request;
    if (!load.late) await runInAction(() => apply(answer));
  } catch (error) {
    if (!load.late) throw error;
  }
}
