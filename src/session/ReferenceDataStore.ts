import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import type { DepartmentNode, DictEntry } from "@/core/list/dictionary";
import { formatCityData2Picker } from "@/core/list/dictionary";
import { logFailure } from "@/core/log/failure";
import { type Checked, fieldsOf, optional } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import { appStorage } from "@/core/storage/appStorage";
import { currentLogin } from "./currentLogin";
import { DICT_SOURCE } from "./dictionaries";
import {
  readDepartments,
  readDictEntries,
  readProductSystems,
  readStaff,
  rowsOf,
} from "./referenceRows";
import { isManager, roleType } from "./roles";

type DictKey = string | number;

/** A product system or one of its device types, as pickers show them. */
interface DeviceType {
  codeName: string;
  codeValue: string | number;
  sysTypeBit: string | number;
  shortName?: string;
  devType?: string | number;
}

export interface ProductSystem {
  sysTypeName: string;
  sysTypeBit: string | number;
  devTypeList: DeviceType[];
}

/** Common dictionaries by name. */
type Dictionaries = Record<DictKey, DictEntry[]>;

/** Not needed at start-up, so it is imported on first use. */
const realGateway = () => import("./api/gateway");
type Gateway = Pick<
  Awaited<ReturnType<typeof realGateway>>,
  | "fetchAllStaff"
  | "fetchStaffFromDep"
  | "fetchDepTree"
  | "fetchDictData"
  | "fetchDictDataByType"
  | "findItemsByTypeId"
  | "getSysDevType"
  | "fetchAIEntryPermission"
>;

/**
 * Dictionaries, staff, departments and products of the company, each loaded when first asked for and
 * kept until another account logs in.
 */
export class ReferenceDataStore {
  staffList: DictEntry[] = [];
  sysDevTypeList: ProductSystem[] = [];
  depData: DepartmentNode[] = [];
  /** Whether the AI assistant is offered. */
  aiEntryPermission: unknown = false;
  readonly dictData = new Map<DictKey, DictEntry[]>();
  readonly dictDataById = new Map<DictKey, DictEntry[]>();

  private readonly loads = new LatestLoads();
  private commonLoad: Promise<Dictionaries> | undefined;

  constructor(private readonly gateway: () => Promise<Gateway> = realGateway) {
    makeAutoObservable<this, "loads" | "gateway" | "commonLoad">(
      this,
      {
        staffList: observableRef,
        sysDevTypeList: observableRef,
        depData: observableRef,
        dictData: false,
        dictDataById: false,
        loads: false,
        gateway: false,
        commonLoad: false,
      },
      { autoBind: true },
    );
  }

  /** For another account. Also drops answers that are still on their way. */
  forget(): void {
    this.loads.dispose();
    this.commonLoad = undefined;
    this.staffList = [];
    this.sysDevTypeList = [];
    this.depData = [];
    this.aiEntryPermission = false;
    this.dictData.clear();
    this.dictDataById.clear();
  }

  async loadPopData(
    key: DictKey,
    byType = false,
    needItems = 0,
    fields: object = {},
  ): Promise<DictEntry[] | undefined> {
    const known = this.dictData.get(key);
    if (known) return known;
    if (key === DICT_SOURCE.allCity) {
      const provinces = await this.loadPopData(DICT_SOURCE.city);
      return provinces?.flatMap((province) => province.items ?? []);
    }
    return this.getQueryDict(key, byType, needItems, fields);
  }

  /** The names and codes of a record's field, without codes that the dictionary no longer has. */
  async filterInvalidDictData(
    field: string,
    dictionary: DictKey,
    record: Record<string, unknown>,
  ): Promise<{ listText: string; listValue: string }> {
    const listed = String(record[field] ?? "").split(",");
    const entries = (await this.loadPopData(dictionary)) ?? [];
    const valid = entries.filter(({ codeValue }) => listed.includes(String(codeValue)));
    return {
      listText: valid.map(({ codeName }) => codeName).join(","),
      listValue: valid.map(({ codeValue }) => codeValue).join(","),
    };
  }

  async getQueryDict(
    id: DictKey,
    byType = false,
    needItems = 0,
    fields: object = {},
  ): Promise<DictEntry[] | undefined> {
    if (!byType) return (await this.loadCommonDictionaries())[id];
    const keep = this.keeper();
    const { fetchDictDataByType } = await this.gateway();
    const query = { typeId: id, flag: 1, needItems, ...fields };
    const rows = optional(readDictEntries)(rowsOf(await fetchDictDataByType(query)));
    if (rows) keep(() => this.keepDictionary(id, rows));
    return rows;
  }

  /** All common dictionaries come in one answer. Calls made meanwhile share the request. */
  private loadCommonDictionaries(): Promise<Dictionaries> {
    const load = this.commonLoad ?? this.requestCommonDictionaries();
    this.commonLoad = load;
    const end = () => {
      if (this.commonLoad === load) this.commonLoad = undefined;
    };
    load.then(end, end);
    return load;
  }

  private async requestCommonDictionaries(): Promise<Dictionaries> {
    const keep = this.keeper();
    const { fetchDictData } = await this.gateway();
    const data = dataOf(await fetchDictData());
    const dictionaries: Dictionaries = {};
    for (const [name, rows] of Object.entries(fieldsOf(data))) {
      if (Array.isArray(rows)) dictionaries[name] = readDictEntries(rows);
    }
    const cities = dictionaries[DICT_SOURCE.city];
    if (cities) {
      dictionaries[DICT_SOURCE.city] = formatCityData2Picker(cities);
    }
    keep(() => {
      for (const [name, rows] of Object.entries(dictionaries)) this.keepDictionary(name, rows);
    });
    return dictionaries;
  }

  async loadDictDataByTypeId(typeId: DictKey): Promise<DictEntry[]> {
    const known = this.dictDataById.get(typeId);
    if (known) return known;
    const keep = this.keeper();
    const { findItemsByTypeId } = await this.gateway();
    const rows = readDictEntries(rowsOf(await findItemsByTypeId({ typeId })));
    keep(() => this.dictDataById.set(typeId, rows));
    return rows;
  }

  /** The dictionary as it was last stored on this phone; nothing when there is none. */
  async loadDataFromCache(id: DictKey): Promise<DictEntry[] | undefined> {
    return appStorage.load({ key: "dict", id: String(id) }).catch(() => undefined);
  }

  async loadStaffData(): Promise<DictEntry[] | undefined> {
    return this.staffList.length > 0 ? this.staffList : this.fetchStaffList();
  }

  /** Managers choose among their department's staff, the boss among all; others have no choice. */
  async fetchStaffList(): Promise<DictEntry[] | undefined> {
    if (!isManager()) return undefined;
    const ofDepartment = currentLogin.user?.level === roleType.depManager;
    return this.takeStaff(({ fetchStaffFromDep, fetchAllStaff }) =>
      ofDepartment ? fetchStaffFromDep({}) : fetchAllStaff(),
    );
  }

  async fetchStaffListByDepId(department: {
    depId?: string | number | undefined;
    flag?: unknown;
  }): Promise<DictEntry[]> {
    const { depId, flag } = department;
    return this.takeStaff(({ fetchStaffFromDep }) => fetchStaffFromDep({ depId, flag }));
  }

  /** Afterwards `sysDevTypeList` holds the product systems with their device types. */
  async fetchProductTypeList(): Promise<ProductSystem[]> {
    if (this.sysDevTypeList.length > 0) return this.sysDevTypeList;
    const keep = this.keeper();
    const { getSysDevType } = await this.gateway();
    const systems = readProductSystems(rowsOf(await getSysDevType())).map(withWholeSystem);
    keep(() => {
      this.sysDevTypeList = systems;
    });
    return systems;
  }

  async fetchDepData(): Promise<DepartmentNode[]> {
    if (this.depData.length > 0) return this.depData;
    const keep = this.keeper();
    const { fetchDepTree } = await this.gateway();
    const departments = readDepartments(rowsOf(await fetchDepTree()));
    keep(() => {
      this.depData = departments;
    });
    return departments;
  }

  async fetchAIPermission(): Promise<void> {
    const keep = this.keeper();
    try {
      const { fetchAIEntryPermission } = await this.gateway();
      const data = dataOf(await fetchAIEntryPermission<{ val?: unknown }>());
      keep(() => {
        this.aiEntryPermission = data?.val;
      });
    } catch {
      // The entry stays as it was.
    }
  }

  private async takeStaff(
    ask: (gateway: Gateway) => Promise<{ data?: unknown }>,
  ): Promise<DictEntry[]> {
    const keep = this.keeper();
    const rows = readStaff(rowsOf(await ask(await this.gateway())));
    const staff = rows.map(({ name, crmId }) => ({ codeName: name, codeValue: crmId }));
    keep(() => {
      this.staffList = staff;
    });
    return staff;
  }

  private keepDictionary(id: DictKey, rows: DictEntry[]): void {
    this.dictData.set(id, rows);
    appStorage
      .save({ key: "dict", id: String(id), data: rows })
      .catch((error) => logFailure("saving a dictionary", error));
  }

  /** Keeps an answer only if it still belongs to the current login. */
  private keeper(): (change: () => void) => void {
    const load = this.loads.join();
    return (change) => {
      if (!load.late) runInAction(change);
    };
  }
}

/** Puts a row for the whole system first, which also replaces a single device type. */
function withWholeSystem(system: Checked<typeof readProductSystems>[number]): ProductSystem {
  const { sysTypeName, sysTypeBit, devTypeList: types } = system;
  const whole = { codeName: `${sysTypeName}（全部）`, codeValue: `all_${sysTypeBit}`, sysTypeBit };
  const named = types.map((type) => ({
    ...type,
    codeName: type.shortName ?? "",
    codeValue: type.devType ?? "",
    sysTypeBit,
  }));
  return { ...system, devTypeList: types.length === 1 ? [whole] : [whole, ...named] };
}
