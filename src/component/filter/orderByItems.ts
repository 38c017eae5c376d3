import { sortEnum } from "@/core/enums/crm";

/** An order of the opportunity lists, with the column and direction that the server sorts by. */
export interface SortOption {
  key: sortEnum;
  title: string;
  orderBy: string;
  orderByDesc: boolean;
}

const option = (
  key: sortEnum,
  title: string,
  orderBy: string,
  orderByDesc: boolean,
): SortOption => ({
  key,
  title,
  orderBy,
  orderByDesc,
});

/** In the order of the menu. */
export const orderByItems: readonly SortOption[] = [
  option(sortEnum.default, "按修改时间倒序", "updated_date", true),
  option(sortEnum.createDate, "按创建时间倒序", "created_date", true),
  option(sortEnum.minCreateDate, "按创建时间升序", "created_date", false),
  option(sortEnum.lastFollow, "按上次跟进倒序", "last_follow_date", true),
  option(sortEnum.earlyFollow, "按上次跟进升序", "last_follow_date", false),
  option(sortEnum.maxFollowCount, "按跟进次数倒序", "follow_times", true),
  option(sortEnum.minFollowCount, "按跟进次数升序", "follow_times", false),
];
