/*
 * Reads the stored recent choices of a filter item, directly or through a hook that starts with an
 * empty list and fills in the answer.
 */
import { useEffect, useState } from "react";
import { appStorage, STORAGE_KEY } from "@/core/storage/appStorage";
import type { FilterOption } from "../select/option";

const HISTORIES: Record<string, string> = {
  cityId: STORAGE_KEY.filterCity,
  industryId: STORAGE_KEY.filterIndustry,
};

/** The recent choices of a city or industry item. A missing history is stored as an empty one. */
export async function getHistory(itemKey: string, storage = appStorage): Promise<FilterOption[]> {
  const key = HISTORIES[itemKey];
  // Items without an entry in `HISTORIES` never touch the storage.
  if (!key) return [];
  try {
    return (await storage.load<FilterOption[] | null>({ key })) ?? [];
  } catch {
    // A failed save is swallowed, so the caller still gets an empty list.
    await storage.save({ key, data: [] }).catch(() => {});
    return [];
  }
}

export function useFilterHistory(itemKey: string): FilterOption[] {
  const [history, setHistory] = useState<FilterOption[]>([]);
  useEffect(() => {
    // Cleared on unmount or when the key changes, so a late answer can't replace the history of
    // the newer item.
    let isCurrent = true;
    getHistory(itemKey).then((found) => {
      if (isCurrent) setHistory(found);
    });
    return () => {
      isCurrent = false;
    };
  }, [itemKey]);
  return history;
}
