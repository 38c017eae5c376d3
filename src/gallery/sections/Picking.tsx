import { NavigationContainer } from "@react-navigation/native";
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { type ComponentProps, useRef, useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { type DrawerHandle, DrawerView } from "../../component/filter/DrawerView";
import type { FilterSources } from "../../component/filter/filterSources";
import { SelectOptionComponent } from "../../component/filter/SelectOptionComponent";
import { SlideFilter } from "../../component/filter/SlideFilterComponent";
import type { SlideFilterHandle } from "../../component/filter/SlideFilterViewComponent";
import { DataFilterType, type SlideFilterItem } from "../../component/filter/types";
import { DatePicker } from "../../component/form/date/DatePicker";
import { FormItemView } from "../../component/form/FormItemView";
import type { FormSources } from "../../component/form/formOptions";
import { type FormItem, ListItemTypes } from "../../component/form/types";
import { NavigationHeader } from "../../component/Header";
import DepartmentScreen from "../../component/select/DepartmentScreen";
import DictDataSelectView from "../../component/select/DictDataSelectView";
import type { FilterOption } from "../../component/select/option";
import SearchListView from "../../component/select/SearchListView";
import { IFromType } from "../../component/select/searchListSources";
import { theme } from "../../component/theme";
import { NavigationService, navigationRef } from "../../core/navigation";
import { DEPARTMENT_SCREEN, DICT_DATA_SELECT_VIEW, SEARCH_LIST_VIEW } from "../../core/routeNames";
import { toast } from "../../core/toast";
import { Action, Example } from "../Example";
import * as data from "../pickingData";

/** An answer that takes its time, as over the market's network. */
const later = <T,>(answer: T): Promise<T> =>
  new Promise((resolve) => setTimeout(() => resolve(answer), 400));

const DICTIONARIES: Record<string, FilterOption[]> = {
  addressDictList: data.provinces,
  allCity: data.cities,
  industries: data.industries,
  sources: data.dictionary,
  14003: data.businessTypes,
};

const dictionary = (key: string | number) => later(DICTIONARIES[key] ?? data.dictionary);

const filterSources: FilterSources = {
  dictionary,
  itemsOfType: dictionary,
  markets: (cityId) => later(data.marketsOf(cityId)),
  allStaff: () => later(data.staffOptions),
  staffOfDepartment: (params) => later(data.staffOptions.slice(0, params?.depId ? 30 : 200)),
  productSystems: () => later(data.systems),
  departments: () =>
    later(data.departments.map(({ id, depName }) => ({ codeValue: id, codeName: depName }))),
  isDepartmentManager: () => false,
};

const formSources: FormSources = {
  dictionary,
  freshDictionary: dictionary,
  accounts: () => later([{ id: "9007199254740993", accountNumber: "抖音-小店01" }]),
  districts: () => later(data.provinces),
  withoutRemoved: (_, options) => options,
};

const Stack = createNativeStackNavigator();

/** Picking, filtering and editing, with as much data as a large company has. */
export function Picking({ onBack }: { onBack: () => void }) {
  return (
    <NavigationContainer
      ref={(container) => {
        navigationRef.current = container as typeof navigationRef.current;
      }}
    >
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="Home">{() => <Home onBack={onBack} />}</Stack.Screen>
        <Stack.Screen name={SEARCH_LIST_VIEW} component={SearchList} />
        <Stack.Screen name={DICT_DATA_SELECT_VIEW} component={DictDataSelectView} />
        <Stack.Screen name={DEPARTMENT_SCREEN} component={Departments} />
      </Stack.Navigator>
    </NavigationContainer>
  );
}

const rows = (list: object[]) => ({ api: () => later(list as Record<string, unknown>[]) });
const asStaff = { valKey: "crmId", compareKey: "crmId" };
const asDictionary = { valKey: "codeValue", nameKey: "codeName", compareKey: "codeValue" };
const searchSources: ComponentProps<typeof SearchListView>["sources"] = {
  [IFromType.staff]: { ...rows(data.staff), ...asStaff },
  [IFromType.publicDistributeStaff]: { ...rows(data.staff), ...asStaff },
  [IFromType.followLabel]: { ...rows(data.dictionary), ...asDictionary },
};

const SearchList = (props: ComponentProps<typeof SearchListView>) => (
  <SearchListView {...props} sources={searchSources} />
);
const Departments = (props: ComponentProps<typeof DepartmentScreen>) => (
  <DepartmentScreen {...props} loadTree={loadDepartments} />
);
const loadDepartments = () => later(data.departments);

function Home({ onBack }: { onBack: () => void }) {
  return (
    <View style={styles.page}>
      <NavigationHeader navigation={{ goBack: onBack }} navigationTitleItem="选择与表单" />
      <ScrollView>
        <Example title="筛选">
          <Filters />
        </Example>
        <Example title="选择页">
          <Pages />
        </Example>
        <Example title="日期">
          <Dates />
        </Example>
        <Example title="表单">
          <Form />
        </Example>
      </ScrollView>
    </View>
  );
}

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
  { title: "部门", key: "depId", filterType: DataFilterType.DepType },
  { title: "业务员", key: "staffId", filterType: DataFilterType.StaffType },
  { title: "跟进次数", key: "followTimes", filterType: DataFilterType.RangeInput },
  { title: "仅看收藏", key: "isCollected", filterType: DataFilterType.SwitchType },
  { title: "客户名称", key: "name", filterType: DataFilterType.TextType },
];

function Filters() {
  const panel = useRef<SlideFilterHandle>(null);
  const drawer = useRef<DrawerHandle>(null);
  const [remembered, setRemembered] = useState<Record<string, unknown>>({});
  const [city, setCity] = useState<FilterOption>();
  const items = FILTER_ITEMS.map((item) => ({ ...item, cacheResult: remembered[item.key] }));
  return (
    <>
      <Action label="高级筛选" onPress={() => panel.current?.show()} />
      <SlideFilter
        ref={panel}
        dataSource={items as SlideFilterItem[]}
        sources={filterSources}
        onValueChanged={(values, raw) => {
          setRemembered(raw);
          toast.show(JSON.stringify(values), 4000);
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

const answered = (key: string, value: unknown, name?: string) => {
  NavigationService.pop();
  toast.show(Array.isArray(value) ? `${key}：${value.length} 人` : `${key}：${value} ${name}`);
};

function Pages() {
  const openSearch = (item: object, itemKey: string) =>
    NavigationService.navigate(SEARCH_LIST_VIEW, {
      item,
      itemKey,
      onPressOneItem: answered,
      defaultData: [{ crmId: 7 }],
    });
  const openValues = (itemKey: string, title: string, values: FilterOption[], isMulti: boolean) =>
    NavigationService.navigate(DICT_DATA_SELECT_VIEW, {
      itemKey,
      title,
      isMulti,
      dataSource: values.map((value) => ({ ...value })),
      onConfirm: answered,
    });
  return (
    <>
      <Action
        label="抄送人员（2000 人，多选）"
        onPress={() =>
          openSearch({ title: "抄送人员", fromType: IFromType.staff, isMulti: true }, "staff")
        }
      />
      <Action
        label="跟进人（单选）"
        onPress={() =>
          openSearch({ title: "跟进人", fromType: IFromType.publicDistributeStaff }, "staffId")
        }
      />
      <Action
        label="字典（5000 项，多选）"
        onPress={() => openValues("sourceId", "客户来源", data.dictionary, true)}
      />
      <Action
        label="城市（多选）"
        onPress={() => openValues("cityId", "城市", data.cities, true)}
      />
      <Action
        label="行业（单选）"
        onPress={() => openValues("industryId", "主营行业", data.industries, false)}
      />
      <Action
        label="部门"
        onPress={() =>
          NavigationService.navigate(DEPARTMENT_SCREEN, {
            depId: 10,
            handleSelectCallback: (one: object) => toast.show(JSON.stringify(one).slice(0, 80)),
          })
        }
      />
    </>
  );
}

const OpenDate = ({ onClick, label }: { onClick?: () => void; label: string }) => (
  <Action label={label} onPress={() => onClick?.()} />
);

function Dates() {
  const [date, setDate] = useState(new Date(2025, 6, 25));
  const [text, setText] = useState("");
  return (
    <DatePicker
      containLunar
      value={date}
      onOk={(picked, lunar = "") => {
        if (picked) setDate(picked);
        setText(lunar);
      }}
    >
      <OpenDate label={`生日：${date.toLocaleDateString("zh-CN")} ${text}`} />
    </DatePicker>
  );
}

const YES_NO = [
  { codeValue: 1, codeName: "是" },
  { codeValue: 0, codeName: "否" },
];
const few = (names: string) =>
  names.split(" ").map((codeName, at) => ({ codeName, codeValue: at + 1 }));

const FORM_ITEMS: FormItem[] = [
  {
    key: "staffId",
    title: "跟进人",
    type: ListItemTypes.listItemTypePush,
    hasArrow: true,
    isRequire: true,
    fromType: IFromType.staff,
  },
  { key: "deadLine", title: "截止时间", type: ListItemTypes.listItemTypeDate, isRequire: true },
  { key: "name", title: "客户名称", type: ListItemTypes.listItemTypeNormal, subTitle: "（选填）" },
  {
    key: "phone",
    title: "手机号",
    type: ListItemTypes.listItemTypeNormal,
    inputType: "phone",
  },
  {
    key: "source",
    title: "来源",
    type: ListItemTypes.listItemTypePop,
    hasArrow: true,
    popData: few("自然进店 朋友介绍 线上咨询"),
  },
  {
    key: "industryId",
    title: "主营行业",
    type: ListItemTypes.listItemTypeDict,
    hasArrow: true,
    isMulti: true,
    dictKey: "industries",
  },
  {
    key: "cityId",
    title: "所在城市",
    type: ListItemTypes.listItemTypePicker,
    hasArrow: true,
    dictKey: "addressDictList",
  },
  { key: "bizTypeId", title: "经营类型", type: ListItemTypes.listItemTypePopup, hasArrow: true },
  { key: "isChain", title: "是否连锁", type: ListItemTypes.listItemTypeSwitch },
  {
    key: "hasShop",
    title: "有无门店",
    type: ListItemTypes.listItemTypeRadio,
    popData: YES_NO,
    horizontal: true,
  },
  {
    key: "level",
    title: "客户等级",
    type: ListItemTypes.listItemTypeRadio,
    popData: few("A级 B级 C级 D级"),
  },
  { key: "openTime", title: "营业时间", type: ListItemTypes.listItemTypeDateRange, hasArrow: true },
  {
    key: "tags",
    title: "常用功能",
    type: ListItemTypes.listItemTypeMultiSelect,
    alignColumn: true,
    popData: few("开单 库存 对账 直播 报表"),
  },
  {
    key: "styles",
    title: "风格",
    type: ListItemTypes.listItemTypeMultiSelect2,
    alignColumn: true,
    popData: few("休闲 通勤 运动 国风"),
  },
  {
    key: "images",
    title: "门店照片",
    type: ListItemTypes.listItemTypeImage,
    alignColumn: true,
    max: 3,
  },
  {
    key: "remark",
    title: "备注",
    type: ListItemTypes.listItemTypeTextarea,
    alignColumn: true,
    hideBottomLine: true,
  },
];

function Form() {
  const [form, setForm] = useState<Record<string, { valueId: unknown; value: unknown }>>({});
  return FORM_ITEMS.map((item) => (
    <FormItemView
      key={item.key}
      item={item}
      sources={formSources}
      valueId={form[item.key]?.valueId}
      value={form[item.key]?.value as string}
      callBack={(key, valueId, value) =>
        setForm((before) => ({ ...before, [key]: { valueId, value } }))
      }
    />
  ));
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.page },
  inset: { paddingHorizontal: theme.space.l },
});
