/*
 * Looks up staff, departments, dictionaries, districts and markets without changing them. Most
 * handlers return their result through `rows`, which adds the total, and read ids from the body
 * through `code`, which refuses what isn't a whole number.
 */
import { type Call, type Fields, type Handlers, jsonParam, Malformed } from "../call";
import {
  commonDictionaries,
  districts,
  markets,
  productSystems,
  typedDictionaries,
} from "../world/dictionaries";
import { type Department, departmentIds, LEVEL, presentStaff, type Staff } from "../world/people";

const rows = <T>(found: T[]) => ({ total: found.length, rows: found });

/** Codes arrive as numbers or as strings. */
function code(fields: Fields, name: string): number {
  // `Number` would turn null into 0, so falsy values become NaN first and are refused. That
  // includes the number 0, though the string "0" passes. "12" gives 12, and 1.5 is refused.
  const value = Number(fields[name] || Number.NaN);
  if (!Number.isSafeInteger(value)) throw new Malformed(`${name}: code expected`);
  return value;
}

const person = ({ crmId, name, staffId, depId, level }: Staff) => ({
  crmId,
  name,
  staffId,
  depId,
  level,
});

const HAS_LEFT = 2;

/**
 * The staff of a department and its sub-departments, by default the caller's own. With `flag` 2,
 * those who have left, by default from all departments.
 */
function staffOfDepartment({ world, session, body }: Call) {
  const haveLeft = body.flag === HAS_LEFT;
  // The comparison is strict, so every staff record needs a real boolean in `hasLeft`; one without
  // it would appear in neither list.
  const staff = world.staff.filter(({ hasLeft }) => hasLeft === haveLeft);
  if (haveLeft && !body.depId) return rows(staff.map(person));
  const depId = body.depId ? code(body, "depId") : session.staff.depId;
  const ids = departmentIds(world.departments, depId);
  return rows(staff.filter((one) => ids.has(one.depId)).map(person));
}

/**
 * Starts from departments without a `parentId` and descends by id. A leaf gets an empty
 * `childList`, and a department whose parent isn't in the list doesn't appear at all.
 */
function tree(all: Department[], parentId?: number): object[] {
  return all
    .filter((one) => one.parentId === parentId)
    .map(({ id, depName }) => ({ id, depName, childList: tree(all, id) }));
}

function dictionary({ body }: Call) {
  // An unknown type is an error here, whereas an unknown city in the market lookup gives zero
  // rows.
  const found = typedDictionaries()[code(body, "typeId")];
  if (!found) throw new Malformed("typeId: unknown");
  return found;
}

function distributeStaff(call: Call) {
  jsonParam(call);
  const sellers = presentStaff(call.world).filter(({ level }) => level !== LEVEL.boss);
  // `claimNum` is computed from `crmId`, so it stays the same between calls: 10 gives 70 % 23 = 1.
  // For positive ids it lies between 0 and 22.
  return rows(sellers.map((one) => ({ ...person(one), claimNum: (one.crmId * 7) % 23 })));
}

const allowed = (call: Call) => {
  jsonParam(call);
  return { val: true };
};

export const referenceData: Handlers = {
  "tq-brivo-staff-getAllStaffList": ({ world }) => rows(presentStaff(world).map(person)),
  "tq-brivo-staff-getStaffListByDepId": staffOfDepartment,
  "tq-brivo-dep-getDepTree": ({ world }) => rows(tree(world.departments)),
  "tq-brivo-dict-getCommonDictList": () => commonDictionaries(),
  "tq-brivo-dict-list": (call) => rows(dictionary(call)),
  "tq-brivo-dict-findItemsByTypeId": (call) => rows(dictionary(call)),
  "tq-brivo-dict-findItemsByTypeIdAndRem": (call) =>
    rows(dictionary(call).filter(({ rem }) => rem === code(call.body, "rem"))),
  "tq-brivo-dict-findDistrictAndStreet": ({ body }) => rows(districts(code(body, "parentId"))),
  "tq-brivo-dict-getSysDevType": () => rows(productSystems()),
  "tq-brivo-market-getMarketDict": ({ body }) => rows(markets()[code(body, "cityId")] ?? []),
  "tq-brivo-publicResource-distributeStaffs": distributeStaff,
  "tq-brivo-ai-aiEntryPermission": allowed,
};
