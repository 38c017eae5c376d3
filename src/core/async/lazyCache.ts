import { appStorage } from "../storage/appStorage";

/** Keys of answers that are shown from storage first and refreshed in the background. */
export const LazyConst = {
  GOOD_EDIT_UI: "goodEditUI",
  VIDEO_SIGN: "videoSign",
  SCORE_DEDUCTION: "scoreDeduction",
  USER_SCORE_GOODS: "userScoreGoods",
  SPECIAL_GOODS: "specialGoods",
  SPECIAL_GOODS_LIST: "specialGoodsList",
  SYS_PARAMS: "sysParams",
  ROLE_PARAMS: "roleParams",
  USER_INFO: "userInfo",
  DOC_URL: "docUrl",
  USER_FUNCTION: "userFunction",
  GENERAL_FUNCTION: "generalFunction",
  PRICE_LIST: "priceList",
  MINI_PARAMS: "miniParams",
  SHOP_PARAMS: "shopParams",
  TENANT_PARAMS: "tenantParams",
} as const;

/**
 * Hands over the stored data at once and the fresh data when they come. Completes with the first
 * of the two and fails only when nothing was stored and the fetch failed.
 */
export async function lazyLoadRequest<T>(
  fetchFresh: () => Promise<T>,
  key: string,
  receive: (data: T) => void,
): Promise<void> {
  const refresh = async () => {
    const data = await fetchFresh();
    appStorage.save({ key, data: data ?? null }).catch(() => {});
    receive(data);
  };
  try {
    receive(await appStorage.load<T>({ key }));
  } catch {
    return refresh();
  }
  refresh().catch(() => {});
}

export function clearLazyCache(): void {
  for (const key of Object.values(LazyConst)) appStorage.save({ key, data: "" }).catch(() => {});
}
