/*
 * Mounts a navigation stack of its own, so that the selection pages can be opened by route name
 * and answered through a callback. `Picking` holds the container and its four routes, and `Home`
 * is the first of them, with filters, selection pages, a date and a form. The buttons in `Pages`
 * navigate with their data and a callback in the route params. For the search and dictionary pages
 * that callback is `answered`, which leaves the page and shows the choice in a toast. The search
 * and department routes use wrappers that replace the data source with the gallery's sample data.
 */
import { NavigationContainer } from "@react-navigation/native";
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { type ComponentProps, useState } from "react";
import { StyleSheet, View } from "react-native";
import { DatePicker } from "@/component/form/date/DatePicker";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { DepartmentScreen } from "@/component/select/DepartmentScreen";
import { DictDataSelectView } from "@/component/select/DictDataSelectView";
import type { FilterOption } from "@/component/select/option";
import { SearchListView } from "@/component/select/SearchListView";
import { IFromType } from "@/component/select/searchListSources";
import { theme } from "@/component/theme";
import { toast } from "@/core/look/toast";
import { NavigationService, navigationRef } from "@/core/navigation/NavigationService";
import {
  DEPARTMENT_SCREEN,
  DICT_DATA_SELECT_VIEW,
  SEARCH_LIST_VIEW,
} from "@/core/navigation/routeNames";
import { Action, Example } from "../Example";
import * as data from "../pickingData";
import { later } from "../pickingSources";
import { Filters } from "./PickingFilters";
import { Form } from "./PickingForm";

const Stack = createNativeStackNavigator();

/** Picking, filtering and editing, with as much data as a large company has. */
export function Picking({ onBack }: { onBack: () => void }) {
  return (
    <NavigationContainer
      ref={(container) => {
        // Publishes this container through the shared ref, which lives in the same module as
        // `NavigationService`. React calls the callback with null on unmount, so the ref doesn't
        // keep pointing at a container that is gone.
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

/**
 * Wraps a fixed list in the `api` shape that a search source has. The list is handed to `later`
 * when `api` is called, not when the module loads.
 */
const rows = (list: object[]) => ({ api: () => later(list as Record<string, unknown>[]) });
/**
 * Staff are identified by `crmId`, the same field that `defaultData` in `openSearch` uses for its
 * entry.
 */
const asStaff = { valKey: "crmId", compareKey: "crmId" };
const asDictionary = { valKey: "codeValue", nameKey: "codeName", compareKey: "codeValue" };
/**
 * Keyed by the `fromType` that `Pages` puts in the route's item. A new kind of search needs an
 * entry here that joins its rows with the field names to read from them.
 */
const searchSources: ComponentProps<typeof SearchListView>["sources"] = {
  [IFromType.staff]: { ...rows(data.staff), ...asStaff },
  [IFromType.publicDistributeStaff]: { ...rows(data.staff), ...asStaff },
  [IFromType.followLabel]: { ...rows(data.dictionary), ...asDictionary },
};

/**
 * Defined at module level because a component created during render would have a new identity each
 * time, and the navigator would remount the screen and lose its state. `sources` comes after the
 * spread, so it wins over one in the props.
 */
const SearchList = (props: ComponentProps<typeof SearchListView>) => (
  <SearchListView {...props} sources={searchSources} />
);
const Departments = (props: ComponentProps<typeof DepartmentScreen>) => (
  <DepartmentScreen {...props} loadTree={loadDepartments} />
);
/**
 * Declared after `Departments`, which is fine because the name is read when that screen renders,
 * after the module has finished loading.
 */
const loadDepartments = () => later(data.departments);

/**
 * The header's back button calls `onBack` instead of the stack's own back action: this is the
 * first route, so leaving it is up to the parent.
 */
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

/**
 * Pops first, so the toast appears over the page that opened the picker. An array is reported by
 * its length and a single value with its name: three people under `staff` give "staff：3 人".
 */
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
  // Passes shallow copies of the options, so a field set on an option by the select page doesn't
  // end up in the sample data shared with the other sections.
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
            // Cut to 80 characters, since the JSON of a department may be longer than a toast can
            // hold.
            handleSelectCallback: (one: object) => toast.show(JSON.stringify(one).slice(0, 80)),
          })
        }
      />
    </>
  );
}

/**
 * `onClick` is optional because `Dates` doesn't pass it: it has to come from `DatePicker`, whose
 * child this is. Without it a press does nothing.
 */
const OpenDate = ({ onClick, label }: { onClick?: () => void; label: string }) => (
  <Action label={label} onPress={() => onClick?.()} />
);

function Dates() {
  // Months count from zero, so this is 25 July 2025.
  const [date, setDate] = useState(new Date(2025, 6, 25));
  const [text, setText] = useState("");
  return (
    <DatePicker
      containLunar
      value={date}
      onOk={(picked, lunar = "") => {
        // A confirmation without a date keeps the previous one. The lunar text is replaced in
        // either case, and becomes empty when none is given.
        if (picked) setDate(picked);
        setText(lunar);
      }}
    >
      <OpenDate label={`生日：${date.toLocaleDateString("zh-CN")} ${text}`} />
    </DatePicker>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.page },
});
