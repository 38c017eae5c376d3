import { dayjs, kDayFormatter } from "./dayjs";
import { getWeek } from "./labels";
import { phoneDay as today } from "./phoneDay";

const now = (pattern: string) => dayjs().format(pattern);

export const nowUtils = {
  currentTimeMisc: () => String(Date.now()),
  currentHMS: () => now("HH:mm:ss"),
  currentTimeByHHmm: () => now("HH:mm"),
  currentTime: () => now("YYYY-MM-DD HH:mm:ss"),
  currentDate: today,
  currentTimeYYYYMMDD: today,
  getYMD: today,
  getYesterday: () => dayjs().subtract(1, "day").format(kDayFormatter),
  getSevDay: () => dayjs().subtract(7, "day").format(kDayFormatter),
  /** As "2024-05-10 周五". */
  getYMW: () => `${today()} ${getWeek()}`,
  getYear: () => dayjs().year(),
  /** January is 0. */
  getMonth: () => dayjs().month(),
  getDay: () => dayjs().date(),
};
