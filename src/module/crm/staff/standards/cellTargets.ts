/*
 * Opens the screen behind a pressed cell, chosen by the column's key and filled with the person or
 * department of the row. A key without a case does nothing, so a new pressable column needs a case
 * here besides its entry in enablePressKeys.
 */
import { periodUtils } from "@/core/date/periods";
import { phoneDay } from "@/core/date/phoneDay";
import { NavigationService } from "@/core/navigation/NavigationService";
import { panelEnum } from "@/session/enums/formalCustomer";
import { EReviewStatusType } from "@/session/enums/staffReview";
import type { StaffPreset } from "../routes";

/** Where a pressed cell of the standards' tables leads, by its column. */
export function openCell({ staffId, staffName, depId, depName }: StaffPreset, key: string): void {
  switch (key) {
    case "staffName":
      NavigationService.navigate("PersonalPerformanceScreen", {
        staffId,
        staffName,
        showRightNav: true,
      });
      break;
    case "potentialNum":
      // From 29 days back through today makes 30 days with both ends counted, to match the column
      // 30天商机.
      NavigationService.navigate("BusinessListScreen", {
        tabState: panelEnum.all,
        filterData: {
          createdDateBegin: periodUtils.dateBefore(29),
          createdDateEnd: phoneDay(),
          followUserId: staffId,
          followUserName: staffName,
          flag: null,
        },
      });
      break;
    case "edit":
      NavigationService.navigate("ReviewRecordListScreen", {
        statusType: EReviewStatusType.TEAM,
        filterData: { staffId, staffName, depId, depName },
      });
      break;
  }
}
