/** Role levels as the business system numbers them. */
export const LEVEL = { staff: 10, operator: 15, manager: 20, boss: 30 } as const;

export interface Department {
  id: number;
  depName: string;
  parentId?: number;
}

export interface Staff {
  staffId: number;
  /** The staff member's id in the CRM. */
  crmId: number;
  name: string;
  staffCode: string;
  mobile: string;
  level: number;
  depId: number;
}

/** The company whose sales team uses the work phones: a garment wholesaler with two stalls. */
export const company = { cid: 60018, customerId: 7200451, name: "云禾服饰" };

const HEAD = 100;
const EAST = 110;
const WEST = 120;
const ONLINE = 130;

export const departments = (): Department[] => [
  { id: HEAD, depName: "云禾服饰" },
  { id: EAST, depName: "东门档口", parentId: HEAD },
  { id: WEST, depName: "西城档口", parentId: HEAD },
  { id: ONLINE, depName: "线上批发部", parentId: HEAD },
  { id: 111, depName: "东门女装组", parentId: EAST },
  { id: 112, depName: "东门童装组", parentId: EAST },
];

const person = (n: number, name: string, depId: number, level: number): Staff => ({
  staffId: 880200 + n,
  crmId: 5100 + n,
  name,
  staffCode: `YH${String(n).padStart(3, "0")}`,
  mobile: `1380000${String(1000 + n)}`,
  level,
  depId,
});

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
];

/** The department and everything below it. */
export function departmentIds(all: Department[], root: number): Set<number> {
  const ids = new Set([root]);
  for (const one of all) if (one.parentId && ids.has(one.parentId)) ids.add(one.id);
  return ids;
}
