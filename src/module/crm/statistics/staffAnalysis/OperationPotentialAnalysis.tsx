/*
 * Shows a short table of a month's opportunities per member of staff, with a link to the full
 * list. The type selects a variant: the call, the texts and the columns to keep. When type or
 * month changes, an effect loads the analysis into a LoadedValue, and the observer renders again
 * once its value changes. Presses on cells go to onPressAnalysisTableItem with the same month.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import type { Period } from "@/component/calendar/period";
import { ViewMore } from "@/component/card/ViewMore";
import { Table } from "@/component/table/Table";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import { NavigationService } from "@/core/navigation/NavigationService";
import { dataOf } from "@/core/reading/success";
import { dailyStatApi } from "../dailyStatApi";
import { EPageType } from "../enums";
import { createdIn } from "../period/dateOptions";
import { ExplainedTitle, OPERATION_DEFINITIONS, SALES_DEFINITIONS } from "./Definitions";
import { getTableHeader, prepareAnalysisRow } from "./potentialColumns";
import { onPressAnalysisTableItem } from "./potentialPress";

/**
 * The rest of the staff can be seen on the screen behind openList.
 */
const SHOWN_ROWS = 5;

/** The columns that the panel keeps of the full table. */
const lastHeaderMap = {
  [EPageType.OPERATION]: [
    "staffName",
    "newPotentialCount",
    "validClueCount",
    "noContactCount",
    "formalCount",
  ],
  [EPageType.SALES]: ["staffName", "newPotentialCount", "noContactCount", "formalCount"],
};

/**
 * The calls are stored as bare functions, so inside them `this` would be the variant's entry and
 * not dailyStatApi.
 */
const VARIANTS = {
  [EPageType.OPERATION]: {
    fetch: dailyStatApi.findOperationStaffPotentialStat,
    pageTitle: "运营商机分析",
    definitions: OPERATION_DEFINITIONS,
  },
  [EPageType.SALES]: {
    fetch: dailyStatApi.findSellerStaffPotentialStat,
    pageTitle: "销售商机分析",
    definitions: SALES_DEFINITIONS,
  },
};

/**
 * The totals come from the answer's sum, so they cover the whole staff although the rows are cut:
 * 12 rows leave 5 under a total for 12. Filtering drops the state columns and keeps the order of
 * the full table, so formalCount stands before noContactCount, whatever the order in
 * lastHeaderMap.
 */
async function fetchAnalysis(type: EPageType, month: Period) {
  const { rows, sum } = dataOf(await VARIANTS[type].fetch(createdIn(month)));
  const prepared = rows.map((row) => prepareAnalysisRow(row, type === EPageType.OPERATION));
  const columns = getTableHeader(prepared, sum, type);
  return {
    rows: prepared.slice(0, SHOWN_ROWS),
    columns: columns.filter(({ key }) => lastHeaderMap[type].includes(key)),
  };
}

interface OperationPotentialAnalysisProps {
  /** A new object reloads the analysis. */
  month: Period;
  type: EPageType;
  tipsLabelTxt: string;
  style?: StyleProp<ViewStyle>;
}

/** What became of a month's opportunities, by operator or by seller. Nothing without rows. */
export const OperationPotentialAnalysis = observer((props: OperationPotentialAnalysisProps) => {
  const { month, type } = props;
  const analysis = useOwned(() => new LoadedValue<Awaited<ReturnType<typeof fetchAnalysis>>>());
  // `void` discards the promise, because React would take a returned value for the effect's
  // clean-up function.
  useEffect(
    () => void analysis.load(fetchAnalysis(type, month), [type, month]),
    [analysis, type, month],
  );
  // Has to stay below the hooks, which React needs to be called in the same order on each render.
  // It also covers the time before the first answer.
  if (!analysis.value?.rows.length) return null;

  const { pageTitle, definitions } = VARIANTS[type];
  // Hands over the month as a creation date filter, the same one the panel's own request uses.
  const openList = () =>
    NavigationService.navigate("PotentialAnalysisListScreen", {
      type,
      pageTitle,
      filterData: createdIn(month),
    });
  return (
    <View style={props.style}>
      <ExplainedTitle label={props.tipsLabelTxt} title="指标定义" lines={definitions}>
        <ViewMore onPress={openList} />
      </ExplainedTitle>
      <Table
        inline
        fixedLeftCount={1}
        headerData={analysis.value.columns}
        dataSource={analysis.value.rows}
        onPressBodyItem={(row, key) =>
          onPressAnalysisTableItem(row, key, month, type === EPageType.OPERATION)
        }
      />
    </View>
  );
});
