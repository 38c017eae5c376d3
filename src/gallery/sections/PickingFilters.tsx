/*
 * Shows two ways to filter: a sliding panel with many kinds of condition, and a single city row
 * that opens a drawer. Both are opened through refs, while their results live in the state of
 * `Filters`. The panel's raw answers are kept by item key and merged into the item list on the
 * next render, so they return to the panel as `cacheResult`. The drawer works the same way with
 * one option, which comes back as `result`.
 */
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { type DrawerHandle, DrawerView } from "@/component/filter/DrawerView";
import { SelectOptionComponent } from "@/component/filter/SelectOptionComponent";
import { SlideFilter } from "@/component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "@/component/filter/SlideFilterViewComponent";
import { DataFilterType, FilterType, type SlideFilterItem } from "@/component/filter/types";
import type { FilterOption } from "@/component/select/option";
import { theme } from "@/component/theme";
import { toast } from "@/core/look/toast";
import { Action } from "../Example";
import * as data from "../pickingData";
import { filterSources } from "../pickingSources";

/**
 * Templates without any answer in them; `Filters` adds the answers to copies. `key` must be
 * unique, because remembered answers are looked up by it and two items with the same key would
 * share one.
 */
const FILTER_ITEMS: SlideFilterItem[] = [
  { title: "创建时间", key: "createdDate", filterType: DataFilterType.DateType, showExt: true },
  { title: "客户意向", key: "intention", filterType: DataFilterType.Intention },
  {
    title: "城市",
    key: "cityId",
    filterType: DataFilterType.DictTypeSingle,
    dictKey: "allCity",
    showGrid: true,
  },
  {
    title: "市场",
    key: "marketId",
    filterType: DataFilterType.SelectMarket,
    placeholder: "请先选择城市",
  },
  {
    title: "主营行业",
    key: "industryId",
    filterType: DataFilterType.DictTypeSingle,
    dictKey: "industries",
    showGrid: true,
  },
  {
    title: "使用产品",
    key: "devType",
    filterType: DataFilterType.SysDevType,
    dataSourceKey: "devType",
    showGrid: true,
  },
  {
    title: "客户来源",
    key: "sourceId",
    filterType: DataFilterType.DictTypeSingle,
    dictKey: "sources",
    placeholder: "请选择",
  },
  {
    title: "排序",
    key: "order",
    filterType: FilterType.DropDownType,
    datas: ["默认", "按时间", "按金额"].map((title) => ({
      title,
      codeName: title,
      codeValue: title,
    })),
  },
  { title: "部门", key: "depId", filterType: DataFilterType.DepType },
  { title: "业务员", key: "staffId", filterType: DataFilterType.StaffType },
  { title: "跟进次数", key: "followTimes", filterType: DataFilterType.RangeInput },
  { title: "仅看收藏", key: "isCollected", filterType: DataFilterType.SwitchType },
  { title: "客户名称", key: "name", filterType: DataFilterType.TextType },
];

export function Filters() {
  const panel = useRef<SlideFilterHandle>(null);
  const drawer = useRef<DrawerHandle>(null);
  // Raw answers by item key. It starts empty, so at first `cacheResult` is undefined for the
  // items.
  const [remembered, setRemembered] = useState<Record<string, unknown>>({});
  // Undefined means that no city is chosen: the row then has no name and the drawer's item has no
  // `result` field at all. An undefined option from the drawer leads back to this state.
  const [city, setCity] = useState<FilterOption>();
  // Copies the items instead of writing to them, since `FILTER_ITEMS` outlives the component and
  // would carry answers over to the next mount.
  const items = FILTER_ITEMS.map((item) => ({ ...item, cacheResult: remembered[item.key] }));
  return (
    <>
      <Action label="高级筛选" onPress={() => panel.current?.show()} />
      <SlideFilter
        ref={panel}
        dataSource={items as SlideFilterItem[]}
        sources={filterSources}
        onValueChanged={(values, raw) => {
          // `raw` is what goes back into the panel; `values` is only displayed. Replacing the
          // whole record, not merging, lets a condition that is absent from `raw` disappear here
          // too.
          setRemembered(raw);
          toast.show(JSON.stringify(values), 4);
        }}
      />
      <View style={styles.inset}>
        <SelectOptionComponent
          title="城市"
          name={city?.codeName}
          onPress={() => drawer.current?.show()}
        />
      </View>
      <DrawerView
        ref={drawer}
        width={330}
        item={{
          title: "城市",
          key: "cityId",
          datas: data.cities,
          showSearch: true,
          showClear: true,
          ...(city && { result: { codeValue: city.codeValue, codeName: city.codeName } }),
        }}
        onChanged={(_, option) => setCity(option)}
      />
    </>
  );
}

const styles = StyleSheet.create({ inset: { paddingHorizontal: theme.space.l } });
