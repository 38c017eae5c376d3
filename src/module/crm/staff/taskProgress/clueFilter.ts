import { DateChooseMode, periodAt } from "@/component/calendar/period";
import { dateItem } from "@/component/filter/itemKinds";
import { DataFilterType, type SlideFilterItem } from "@/component/filter/types";

/** Which follow-up of an opportunity is counted. */
export enum EFollowOrder {
  FIRST = 1,
  SECOND = 2,
  /** The third or a later one. */
  OTHER = 3,
}

const FIRST_FOLLOW = { codeValue: EFollowOrder.FIRST, codeName: "首跟" };
const HAS_CONTACT = { codeValue: 1, codeName: "是" };

const choice = { filterType: DataFilterType.FlagStatus, disableCancel: true };

export const CLUE_FILTER_ITEMS: readonly SlideFilterItem[] = [
  dateItem("创建时间", "createdDate"),
  dateItem("跟进时间", "followDate"),
  {
    title: "跟进轮次",
    key: "followOrder",
    ...choice,
    defaultData: [
      FIRST_FOLLOW,
      { codeValue: EFollowOrder.SECOND, codeName: "二跟" },
      { codeValue: EFollowOrder.OTHER, codeName: "三跟及以上" },
    ],
  },
  {
    title: "是否微信建联",
    key: "contactFlag",
    ...choice,
    defaultData: [HAS_CONTACT, { codeValue: 0, codeName: "否" }],
  },
];

export const CLUE_RANGES = {
  createdDate: ["createdDateBegin", "createdDateEnd"],
  followDate: ["followDateBegin", "followDateEnd"],
} as const;

/** What the filter starts on and "重置" restores. A function, since work phones run for months. */
export function defaultCatchFilterData() {
  const { startDate: start, endDate: end } = periodAt(DateChooseMode.month, 0);
  return { contactFlag: [HAS_CONTACT], followOrder: [FIRST_FOLLOW], createdDate: { start, end } };
}
