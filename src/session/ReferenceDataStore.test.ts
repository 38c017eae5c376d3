/*
 * Checks the loading and caching of reference data with a fake gateway in place of the server.
 * Each test gives the gateway just the methods it expects to be called, and mock call counts show
 * whether an answer was reused. The staff test also depends on the logged-in user, which lies
 * outside the store and is reset after each test.
 */
import { afterEach, expect, it, vi } from "vitest";
import { currentLogin } from "./currentLogin";
import { removeDictDataFromKey } from "./dictionaries";
import { ReferenceDataStore } from "./ReferenceDataStore";
import { roleType } from "./roles";

const entry = (codeValue: number, codeName: string) => ({ codeValue, codeName });
/**
 * The cast lets a test pass a partial gateway. Calling a method that it lacks would fail.
 */
const storeOf = (gateway: object) => new ReferenceDataStore(async () => gateway as never);
/**
 * Wraps the data in an envelope with code 0, as the server does for success.
 */
const answer = (data: unknown) => vi.fn(async (_fields?: object) => ({ code: 0, data }));

afterEach(() => currentLogin.setUser(undefined));

it("returns all cities on the first call, from one request that others share", async () => {
  const fetchDictData = answer({
    addressDictList: [
      { ...entry(1, "浙江"), items: [entry(11, "杭州"), entry(12, "宁波")] },
      { ...entry(2, "北京"), items: [entry(21, "北京")] },
    ],
    customerTagsDictList: [entry(5, "老客户")],
  });
  const store = storeOf({ fetchDictData });
  // Both calls start before the first answer is there, so this covers sharing a pending request
  // and not just a finished one.
  const [cities, tags] = await Promise.all([
    store.loadPopData("allCity"),
    store.loadPopData("customerTagsDictList"),
  ]);
  // The cities of all provinces in one flat list, in the order of the provinces.
  expect(cities?.map(({ codeName }) => codeName)).toEqual(["杭州", "宁波", "北京"]);
  expect(tags).toEqual([entry(5, "老客户")]);
  // The dictionary has a 5 but no 9, so 9 is dropped from both the text and the value.
  const record = { tagIds: "9,5" };
  const valid = await store.filterInvalidDictData("tagIds", "customerTagsDictList", record);
  expect(valid).toEqual({ listText: "老客户", listValue: "5" });
  expect(await store.loadPopData("addressDictList")).toMatchObject([{ label: "浙江" }, {}]);
  // The two parallel loads, the filter and the address list were all served by one request.
  expect(fetchDictData).toHaveBeenCalledTimes(1);
});

it("asks once for a dictionary by its type, and keeps it on the phone", async () => {
  const fetchDictDataByType = answer({ rows: [entry(1, "大客户")] });
  const findItemsByTypeId = answer({});
  const store = storeOf({ fetchDictDataByType, findItemsByTypeId });
  await store.loadPopData(14003, true, 1, { parentId: 7 });
  // Called without the extra parameters, and still answered from the first result.
  expect(await store.loadPopData(14003, true)).toEqual([entry(1, "大客户")]);
  const query = { typeId: 14003, flag: 1, needItems: 1, parentId: 7 };
  expect(fetchDictDataByType).toHaveBeenCalledExactlyOnceWith(query);
  expect(await store.loadDataFromCache(14003)).toEqual([entry(1, "大客户")]);

  // The answer has no rows, which gives an empty list. That list is remembered too, so the second
  // call sends nothing.
  expect(await store.loadDictDataByTypeId(5)).toEqual([]);
  expect(await store.loadDictDataByTypeId(5)).toEqual([]);
  expect(findItemsByTypeId).toHaveBeenCalledTimes(1);
});

it("offers the staff that a manager leads", async () => {
  const fetchStaffFromDep = answer({ rows: [{ name: "小林", crmId: 5 }] });
  const fetchAllStaff = answer({ rows: [{ name: "老板", crmId: 1 }] });
  const ask = (level: number) => {
    // Every level gets a new store, so nothing cached for one role can answer for the next. The
    // mocks are shared, and their counts cover all three roles.
    currentLogin.setUser({ level });
    return storeOf({ fetchStaffFromDep, fetchAllStaff }).loadStaffData();
  };
  // Ordinary staff get undefined, not an empty list.
  expect(await ask(roleType.staff)).toBeUndefined();
  expect(await ask(roleType.depManager)).toEqual([entry(5, "小林")]);
  expect(await ask(roleType.boss)).toEqual([entry(1, "老板")]);
  // Of the three roles, only the department manager used this request.
  expect(fetchStaffFromDep).toHaveBeenCalledExactlyOnceWith({});
});

it("lists the whole system first, and nothing else if it has only one device type", async () => {
  const type = (devType: number) => ({ devType, shortName: `型号${devType}` });
  const getSysDevType = answer({
    rows: [
      { sysTypeName: "收银", sysTypeBit: 1, devTypeList: [type(7)] },
      { sysTypeName: "仓库", sysTypeBit: 2, devTypeList: [type(8), type(9)] },
    ],
  });
  const store = storeOf({ getSysDevType });
  await store.fetchProductTypeList();
  // Reduced to three fields, so the test doesn't depend on others that the store may add.
  const offered = store.sysDevTypeList.map(({ devTypeList }) =>
    devTypeList.map(({ codeName, codeValue, sysTypeBit }) => [codeName, codeValue, sysTypeBit]),
  );
  // The entry for a whole system has the value all_ plus its sysTypeBit, while device types keep
  // their numeric devType. The first system has one type, 7, so its whole-system entry stands
  // alone.
  expect(offered).toEqual([
    [["收银（全部）", "all_1", 1]],
    [
      ["仓库（全部）", "all_2", 2],
      ["型号8", 8, 2],
      ["型号9", 9, 2],
    ],
  ]);
});

it("leaves the AI entry as it was when the server doesn't answer", async () => {
  const fetchAIEntryPermission = answer({ val: true });
  const store = storeOf({ fetchAIEntryPermission });
  await store.fetchAIPermission();
  // The second call must resolve in spite of the rejection, or the await below would fail the
  // test.
  fetchAIEntryPermission.mockRejectedValue(new Error("网络未连接"));
  await store.fetchAIPermission();
  expect(store.aiEntryPermission).toBe(true);
});

it("doesn't offer the unknown industry", () => {
  // A function, so that both calls below start from a list of their own.
  const industries = () => [entry(0, "未知"), entry(1, "女装")];
  // Code 0 is removed under this key alone. The same entries under the tags key stay complete.
  expect(removeDictDataFromKey("customerProfesDictList", industries())).toEqual([entry(1, "女装")]);
  expect(removeDictDataFromKey("customerTagsDictList", industries())).toHaveLength(2);
});

it("copes with malformed departments and dictionaries at every level", async () => {
  const store = storeOf({
    fetchDepTree: answer({ rows: [null, { id: 1, depName: null, childList: [{ id: 2 }, 3] }] }),
    fetchDictData: answer({ addressDictList: [null, { codeValue: 0, codeName: 7, items: {} }] }),
  });
  // The null row and the child 3 are dropped, and a missing or null name becomes an empty string.
  expect(await store.fetchDepData()).toEqual([
    { id: 1, depName: "", childList: [{ id: 2, depName: "" }] },
  ]);
  // A codeValue of 0 is valid and must survive. The name 7 becomes text, and items that aren't a
  // list become an empty one.
  expect(await store.loadPopData("addressDictList")).toMatchObject([
    { ...entry(0, "7"), items: [] },
  ]);
});
