/*
 * Runs the app's storage against the browser's localStorage and a map that plays the protected
 * store. The instance imported here keeps its memory from test to test, so a load through it may
 * never reach the device. To see what was really written, a test loads through a restarted
 * instance, which shares both stores but starts with nothing cached.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { deviceStorage } from "../platform/storage";
import { appStorage, StoredItemNotFound, setFilterLocalHistory } from "./appStorage";

// A browser has one store for both; here the protected one is a place of its own, as on the phone.
const vault = vi.hoisted(() => new Map<string, string>());
// Vitest moves this call above the imports, so the factory can't use ordinary constants of this
// file; that is why the map comes from vi.hoisted.
vi.mock("../platform/storage", async (original) => ({
  ...(await original<object>()),
  protectedStorage: {
    getItem: async (key: string) => vault.get(key) ?? null,
    setItem: async (key: string, value: string) => void vault.set(key, value),
    removeItem: async (key: string) => void vault.delete(key),
  },
}));

/** The app's storage as it is after a restart: the device's items and an empty memory. */
async function restarted(): Promise<typeof appStorage> {
  vi.resetModules();
  return (await import("./appStorage")).appStorage;
}

const dictionary = (id: string) => ({ key: "dict", id });

// The protected map and the memory of the imported instance are not emptied here.
beforeEach(() => localStorage.clear());

it("loads every value that JSON can hold and fails for what was never stored", async () => {
  for (const data of [null, "", [], { sessionId: "7" }]) {
    await appStorage.save({ key: "value", data });
    // Answered from memory; the next load has to parse what the device holds.
    expect(await appStorage.load({ key: "value" })).toEqual(data);
    expect(await (await restarted()).load({ key: "value" })).toEqual(data);
  }
  await appStorage.remove({ key: "value" });
  await expect(appStorage.load({ key: "value" })).rejects.toThrow(StoredItemNotFound);
});

it("keeps the login's record in the protected store and nowhere else", async () => {
  const login = { key: "lastloginuser" };
  await appStorage.save({ ...login, data: { sessionId: "7" } });
  expect([[...vault.keys()], localStorage.length]).toEqual([[login.key], 0]);
  expect(await (await restarted()).load(login)).toEqual({ sessionId: "7" });
  await appStorage.remove(login);
  expect(vault.size).toBe(0);
});

it("reads an item from the device once and gives each reader its own copy", async () => {
  const storage = await restarted();
  localStorage.setItem("list", "[1]");
  const first = await storage.load({ key: "list" });
  // Changes only the parsed array: memory holds the text "[1]", which is parsed anew for each
  // reader.
  first.push(2);
  localStorage.setItem("list", "[]");
  expect(await storage.load({ key: "list" })).toEqual([1]);
});

it("keeps the newest thousand items saved with an id, and never counts the others", async () => {
  await appStorage.save({ key: "lastloginuser", data: 1 });
  // Ids 0 to 1000 make 1001 items, one over the capacity, so saving the last drops id 0.
  for (let id = 0; id <= 1000; id += 1) {
    await appStorage.save({ ...dictionary(String(id)), data: id });
  }
  await expect(appStorage.load(dictionary("0"))).rejects.toThrow();
  expect(await appStorage.load(dictionary("1"))).toBe(1);

  // With an empty memory, the names to drop can come only from the index on the device.
  const storage = await restarted();
  await storage.clearMap();
  await expect(storage.load(dictionary("1000"))).rejects.toThrow();
  expect(await storage.load({ key: "lastloginuser" })).toBe(1);
});

it("keeps what is saved while the items with an id are being dropped", async () => {
  await appStorage.save({ ...dictionary("a"), data: "old" });
  // Neither call is awaited: the clearing takes its turn first and the save queues behind it, so
  // the device removes "old" before "new" is written.
  const clearing = appStorage.clearMap();
  const saving = appStorage.save({ ...dictionary("a"), data: "new" });
  await clearing;
  expect(await appStorage.load(dictionary("a"))).toBe("new");
  await saving;
  expect(await (await restarted()).load(dictionary("a"))).toBe("new");
});

it("doesn't cache what is read while the items are being dropped", async () => {
  const storage = await restarted();
  // Saved through the other instance, so that the restarted one has to read it from the device.
  await appStorage.save({ ...dictionary("a"), data: "of the last login" });
  const load = () => storage.load(dictionary("a")).catch(() => {});
  // This read starts before the removal and may still get the old value, but the raised removal
  // count keeps it out of memory.
  const before = load();
  const clearing = storage.clearMap();
  const meanwhile = load();
  await Promise.all([before, clearing, meanwhile]);
  await expect(storage.load(dictionary("a"))).rejects.toThrow();
});

it("keeps the last six choices of a filter, newest first", async () => {
  const history = async () =>
    (await appStorage.load({ key: "filterCity" })).map(
      (city: { codeName: string }) => city.codeName,
    );
  // Nothing is stored yet, so the load inside fails and an empty list is saved in place of this
  // choice.
  await setFilterLocalHistory({ key: 1, name: "不记" }, "filterCity");
  expect(await history()).toEqual([]);
  // After 7 the list is 7, 6, 5, 4, 3, 2; choosing 3 again moves it to the front without a
  // duplicate.
  for (const key of [1, 2, 3, 4, 5, 6, 7, 3]) {
    await setFilterLocalHistory({ key, name: `城${key}` }, "filterCity");
  }
  await setFilterLocalHistory({ name: "没有编号" }, "filterCity");
  expect(await history()).toEqual(["城3", "城7", "城6", "城5", "城4", "城2"]);
});

it("copes with a device that refuses to write", async () => {
  const refusing = vi.spyOn(deviceStorage, "setItem").mockRejectedValue(new Error("disk full"));
  // Both the save and the fallback save are rejected; the test passes if this call still resolves.
  await setFilterLocalHistory({ key: 1, name: "杭州" }, "filterCity");
  refusing.mockRestore();
});
