/*
 * Opens two screens of statistics: one after adding an opportunity for the industry it should
 * show, the other narrowed to a department through `filterData`.
 */
import { addOpportunity } from "../../server/world/crm/facts";
import { ECoreIndexType } from "../../src/module/crm/statistics/enums";
import type { Samples } from "../samples";

export const samples: Samples = {
  BusinessAnalysisScreen(world, staffId) {
    addOpportunity(world, { staffId, industryId: 12 });
    return { params: { activeTab: 1 }, shows: "针织" };
  },
  CoreIndexListScreen() {
    const filterData = { depId: 111, depName: "东门女装组" };
    return {
      params: { type: ECoreIndexType.POTENTIAL, pageTitle: "商机统计", filterData },
      shows: "女装一队",
    };
  },
};
