import { SEARCH_LIST_VIEW } from "@/core/navigation/routeNames";
import { asId, asPage, asText, required } from "@/core/reading/answer";
import { appStorage, STORAGE_KEY } from "@/core/storage/appStorage";
import { getCcUserFromCache } from "@/session/api/gateway";
import { openForAnswer } from "./openForAnswer";
import { IFromType } from "./searchListSources";

/** Opens the staff picker for the people who get a copy; `chosen` are marked at the start. */
export function selectStaff(chosen: unknown, onSelected: (staff: unknown) => void): void {
  const params = {
    item: { title: "抄送人员", id: 1, key: "staffId", fromType: IFromType.staff, isMulti: true },
    itemKey: "staff",
    defaultData: Array.isArray(chosen) ? chosen.filter(Boolean) : [],
  };
  openForAnswer(SEARCH_LIST_VIEW, "onPressOneItem", params, (_key: string, staff: unknown) =>
    onSelected(staff),
  );
}

const key = STORAGE_KEY.ccUserIds;

export const saveCopiedStaff = (ccUserIds: unknown): Promise<void> =>
  appStorage.save({ key, data: { ccUserIds } });

const readStaff = asPage({ staffId: required(asId), staffName: asText });

/** The people copied last, in the form of the staff picker; nothing when there were none. */
export async function loadCopiedStaff(): Promise<object[] | undefined> {
  try {
    const stored = await appStorage.load<{ ccUserIds?: unknown } | null>({ key });
    if (!stored?.ccUserIds) return undefined;
    const { data } = await getCcUserFromCache({ staffId: stored.ccUserIds });
    return readStaff(data).rows.map((row) => ({ ...row, crmId: row.staffId, name: row.staffName }));
  } catch {
    return undefined;
  }
}
