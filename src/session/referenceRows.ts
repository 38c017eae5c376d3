import type { DepartmentNode, DictEntry } from "@/core/list/dictionary";
import {
  asId,
  asRows,
  asText,
  asTextOrEmpty,
  fieldsOf,
  optional,
  required,
} from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";

// How dictionaries, staff, departments and products are read, wherever they are asked for.

/** An entry such as "不限" has the empty code. */
const asCode = (value: unknown) => (value === "" ? value : asId(value));

export function readDictEntries(rows: unknown): DictEntry[] {
  return asRows({
    codeName: asTextOrEmpty,
    codeValue: required(asCode),
    items: optional(readDictEntries),
  })(rows);
}

export function readDepartments(rows: unknown): DepartmentNode[] {
  return asRows({
    id: required(asId),
    depName: asTextOrEmpty,
    childList: optional(readDepartments),
  })(rows);
}

export const readStaff = asRows({ name: asTextOrEmpty, crmId: required(asId) });

export const readProductSystems = asRows({
  sysTypeName: asTextOrEmpty,
  sysTypeBit: required(asId),
  devTypeList: asRows({ shortName: asText, devType: asId }),
});

/** The `rows` of a gateway answer, still to be read. */
export const rowsOf = (answer: { data?: unknown }): unknown => fieldsOf(dataOf(answer)).rows;
