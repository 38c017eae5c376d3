/** Role levels as the business system numbers them. */
export const LEVEL = {
  staff: 10,
  special: 11,
  operator: 15,
  operatorManager: 16,
  manager: 20,
  administrative: 23,
  business: 24,
  brand: 25,
  boss: 30,
} as const;

/**
 * Departments form a tree through `parentId`. A record without one is a root, as HEAD is here.
 */
export interface Department {
  id: number;
  depName: string;
  parentId?: number;
}

export interface Staff {
  staffId: number;
  /** The CRM's name for the same id. */
  crmId: number;
  name: string;
  staffCode: string;
  mobile: string;
  level: number;
  depId: number;
  /** Gone from the company, though customers may still be filed under the name. */
  hasLeft: boolean;
}

export interface People {
  departments: Department[];
  staff: Staff[];
}

/** The company whose sales team uses the work phones: a garment wholesaler with two stalls. */
export const company = { cid: 60018, customerId: 7200451, name: "云禾服饰" };

const HEAD = 100;
const EAST = 110;
const WEST = 120;
const ONLINE = 130;

/**
 * Each call builds new records, so changing one result leaves the next untouched. Parents must
 * stand before their children, because `departmentIds` reads the list only once. The two stalls'
 * names must equal those in `SHOPS`: `shopOf` compares the text, and falls back to the first stall
 * for any other department.
 */
export const departments = (): Department[] => [
  { id: HEAD, depName: "云禾服饰" },
  { id: EAST, depName: "东门档口", parentId: HEAD },
  { id: WEST, depName: "西城档口", parentId: HEAD },
  { id: ONLINE, depName: "线上批发部", parentId: HEAD },
  { id: 111, depName: "东门女装组", parentId: EAST },
  { id: 112, depName: "东门童装组", parentId: EAST },
  { id: 1111, depName: "女装一队", parentId: 111 },
  { id: 1112, depName: "女装二队", parentId: 111 },
];

/**
 * Derives every identifier from `n`, so a number may be used only once: 7 gives staff id 880207
 * and code YH007.
 */
const person = (n: number, name: string, depId: number, level: number): Staff => ({
  staffId: 880200 + n,
  crmId: 880200 + n,
  name,
  staffCode: `YH${String(n).padStart(3, "0")}`,
  mobile: `1380000${String(1000 + n)}`,
  level,
  depId,
  hasLeft: false,
});

/**
 * The last two entries override `hasLeft` after `person` has set it to false, so the spread has to
 * come first.
 */
export const staff = (): Staff[] => [
  person(1, "林晓雯", EAST, LEVEL.manager),
  person(2, "陈志强", 111, LEVEL.staff),
  person(3, "黄美玲", 111, LEVEL.staff),
  person(4, "吴海涛", 112, LEVEL.staff),
  person(5, "周丽华", WEST, LEVEL.manager),
  person(6, "何俊杰", WEST, LEVEL.staff),
  person(7, "梁秋燕", WEST, LEVEL.staff),
  person(8, "谢文博", ONLINE, LEVEL.manager),
  person(9, "苏婉婷", ONLINE, LEVEL.staff),
  person(10, "罗建国", ONLINE, LEVEL.operator),
  person(11, "沈国栋", HEAD, LEVEL.boss),
  person(12, "郑雅琴", 1111, LEVEL.staff),
  person(13, "冯子豪", 1111, LEVEL.staff),
  person(14, "许慧敏", 1112, LEVEL.staff),
  person(15, "邓家乐", 1112, LEVEL.special),
  person(16, "曾小梅", 112, LEVEL.staff),
  person(17, "叶思远", ONLINE, LEVEL.operatorManager),
  person(18, "潘静怡", HEAD, LEVEL.administrative),
  person(19, "杜明辉", HEAD, LEVEL.business),
  person(20, "蔡欣然", HEAD, LEVEL.brand),
  { ...person(21, "钟伟民", 111, LEVEL.staff), hasLeft: true },
  { ...person(22, "卢春燕", WEST, LEVEL.staff), hasLeft: true },
];

/**
 * Also finds people who have left, since customers may still refer to them. An unknown id throws,
 * so callers needn't check for undefined.
 */
export function staffOf(world: People, staffId: number): Staff {
  const found = world.staff.find((one) => one.staffId === staffId);
  if (!found) throw new Error(`No staff member ${staffId}`);
  return found;
}

/** Those who still work here. */
export const presentStaff = (world: People): Staff[] => world.staff.filter((one) => !one.hasLeft);

/**
 * Typed as plain numbers so that `includes` accepts any `level`, not just these three.
 */
const SELLING: number[] = [LEVEL.staff, LEVEL.special, LEVEL.manager];

/** Those who have customers of their own, or had them until they left. */
export const sellers = (world: People): Staff[] =>
  world.staff.filter(({ level }) => SELLING.includes(level));

/**
 * Wider than `sellers` by the operator level alone; an operator manager (16) doesn't qualify.
 */
export const worksWithShops = ({ level }: Staff): boolean =>
  SELLING.includes(level) || level === LEVEL.operator;

/** The department and everything below it. */
export function departmentIds(all: Department[], root: number): Set<number> {
  // The root is in the result even if `all` has no such department.
  const ids = new Set([root]);
  // One pass is enough only while parents precede children. From 110, the pass adds 111 and 112,
  // and then 1111 and 1112 because 111 is already in the set. A child listed before its parent
  // would be left out.
  for (const one of all) if (one.parentId && ids.has(one.parentId)) ids.add(one.id);
  return ids;
}

export function departmentOf(world: People, { depId }: Staff): Department {
  const found = world.departments.find(({ id }) => id === depId);
  if (!found) throw new Error(`No department ${depId}`);
  return found;
}
