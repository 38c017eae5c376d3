import { inTurn } from "../async/inTurn";
import { deviceStorage, protectedStorage } from "../platform/storage";
import type { DeviceStorage } from "../platform/types";

/** Keys of stored values that several screens share. */
export const STORAGE_KEY = {
  shopInspectionAddress: "inspectionAddress",
  filterCity: "filterCity",
  filterIndustry: "filterIndustry",
  searchStall: "searchStallScreen",
  callerNumber: "callerNumber",
  addBusinessSourceAndAccount: "addBusinessSourceAndAccount",
  ccUserIds: "ccUserIds",
  industryAndStyleCache: "industryAndStyleCache",
} as const;

/** Key of the record of who is logged in. */
export const LOGIN_KEY = "lastloginuser";

/** The login's session opens the company's data, so it is kept in the phone's protected store. */
const PROTECTED_KEYS: readonly string[] = [LOGIN_KEY];

/** How many items with an id are kept; the oldest is dropped first. */
const MAP_CAPACITY = 1000;

/** Lists the key-and-id items, oldest first, so that they can be counted and dropped together. */
const MAP_INDEX = "appStorage.map";

interface Item {
  key: string;
  id?: string;
}

export class StoredItemNotFound extends Error {
  override name = "StoredItemNotFound";
}

/** The app's small persistent values: anything that JSON can hold, cached once it is read. */
class AppStorage {
  private readonly memory = new Map<string, string>();
  /** Rises with each removal, so that a value read before a removal isn't cached after it. */
  private removals = 0;

  /** Fails when nothing is stored for the item; null and empty values count as stored. */
  // biome-ignore lint/suspicious/noExplicitAny: each reader knows what it stored
  async load<T = any>(item: Item): Promise<T> {
    const name = itemName(item);
    const removals = this.removals;
    const read = () => storeOf(name).getItem(name);
    // Items with an id are read in turn: while they are being dropped, the device still has them.
    const text =
      this.memory.get(name) ?? (await (isMapName(name) ? inTurn(MAP_INDEX, read) : read()));
    // A value saved while the device was being read is newer than what the device gave.
    const newest = this.memory.get(name) ?? text;
    if (newest === null || newest === undefined) {
      throw new StoredItemNotFound(`Nothing is stored under ${item.key}`);
    }
    if (removals === this.removals) this.memory.set(name, newest);
    return JSON.parse(newest);
  }

  /** The value can be loaded as soon as the call returns, before the device has written it. */
  async save({ data, ...item }: Item & { data: unknown }): Promise<void> {
    const name = itemName(item);
    const text = JSON.stringify(data);
    this.memory.set(name, text);
    if (item.id === undefined) return storeOf(name).setItem(name, text);
    await inTurn(MAP_INDEX, async () => {
      const names = await readMapIndex();
      if (!names.includes(name)) {
        names.push(name);
        const dropped = names.splice(0, Math.max(0, names.length - MAP_CAPACITY));
        for (const old of dropped) await this.remove({ key: old });
        // Listed first: an item that nobody lists would outlive `clearMap`.
        await deviceStorage.setItem(MAP_INDEX, JSON.stringify(names));
      }
      await storeOf(name).setItem(name, text);
    });
  }

  async remove(item: Item): Promise<void> {
    const name = itemName(item);
    this.removals += 1;
    this.memory.delete(name);
    await storeOf(name).removeItem(name);
  }

  /** Drops every item that was saved under a key and an id. */
  async clearMap(): Promise<void> {
    this.removals += 1;
    for (const name of this.memory.keys()) if (isMapName(name)) this.memory.delete(name);
    await inTurn(MAP_INDEX, async () => {
      for (const name of await readMapIndex()) await storeOf(name).removeItem(name);
      await deviceStorage.removeItem(MAP_INDEX);
    });
  }
}

const readMapIndex = async (): Promise<string[]> =>
  JSON.parse((await deviceStorage.getItem(MAP_INDEX)) ?? "[]");

const MAP_SEPARATOR = "\u0001";
const itemName = ({ key, id }: Item) => (id === undefined ? key : key + MAP_SEPARATOR + id);
const isMapName = (name: string) => name.includes(MAP_SEPARATOR);
const storeOf = (name: string): DeviceStorage =>
  PROTECTED_KEYS.includes(name) ? protectedStorage : deviceStorage;

export const appStorage = new AppStorage();

interface FilterHistoryEntry {
  codeName: string;
  codeValue: string | number;
}

/** Puts a choice at the front of a filter's history, which keeps the last six. */
export async function setFilterLocalHistory(
  choice: { key?: string | number; name: string },
  property: keyof typeof STORAGE_KEY,
): Promise<void> {
  const key = STORAGE_KEY[property];
  try {
    let history: FilterHistoryEntry[] = (await appStorage.load({ key })) || [];
    if (choice.key) {
      const others = history.filter((entry) => entry.codeValue !== choice.key);
      history = [{ codeName: choice.name, codeValue: choice.key }, ...others].slice(0, 6);
    }
    await appStorage.save({ key, data: history });
  } catch {
    await appStorage.save({ key, data: [] }).catch(() => {});
  }
}
