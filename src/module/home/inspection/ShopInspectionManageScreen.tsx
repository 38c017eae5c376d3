/*
 * Shows the salespeople's settings in a table and opens a drawer to edit one of them. One store
 * serves both: the table reads its configs, the drawer its draft. An edit starts from the id of
 * the pressed row and replaces the draft, whose opening number is the key of the drawer's content,
 * so the new edit begins with fresh component state. The search text and the delay of the rows
 * stay inside Settings.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useMemo, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { type DrawerHandle, DrawerView } from "@/component/filter/DrawerView";
import { NavigationHeader } from "@/component/Header";
import { Text } from "@/component/Text";
import { Table } from "@/component/table/Table";
import { theme } from "@/component/theme";
import { useDelayed } from "@/component/useDelayed";
import { useOwned } from "@/component/useOwned";
import { dateUtils } from "@/core/date/dateUtils";
import { RefreshState } from "@/core/list/refreshState";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { EditDrawer } from "./EditDrawer";
import { type PatrolRow, patrolRows, tableHeaderData } from "./patrolTable";
import { SEARCH_DELAY_MS, SearchField } from "./SearchField";
import { ShopInspectionManageStore } from "./ShopInspectionManageStore";

/** A manager sets each salesperson's weekly inspection target and markets. */
export const ShopInspectionManageScreen = observer(
  ({ navigation }: ScreenProps<"ShopInspectionManageScreen">) => {
    const store = useOwned(() => new ShopInspectionManageStore());
    // The promise is dropped with void, since an effect may return nothing but a cleanup function.
    useEffect(() => void store.getConfigList(), [store]);
    const drawer = useRef<DrawerHandle>(null);
    const { draft } = store;
    const edit = (row: PatrolRow) => {
      // For a listed id the store sets the new draft before its first await, so it is in place
      // when the drawer is shown; the markets arrive later.
      store.edit(row.staffId);
      drawer.current?.show();
    };
    return (
      <View style={styles.screen}>
        <NavigationHeader navigation={navigation} navigationTitleItem="巡店任务设置" />
        <Settings store={store} onEdit={edit} />
        <DrawerView ref={drawer} width={320}>
          {draft && (
            <EditDrawer
              key={draft.opening}
              store={store}
              draft={draft}
              dismiss={() => drawer.current?.dismiss()}
            />
          )}
        </DrawerView>
      </View>
    );
  },
);

interface SettingsProps {
  store: ShopInspectionManageStore;
  onEdit: (row: PatrolRow) => void;
}

const Settings = observer(({ store, onEdit }: SettingsProps) => {
  const [text, setText] = useState("");
  const { value, isUnknown, isLoading } = store.configs;
  // The memo hands useDelayed the same array until the configs or the text change; without it each
  // render would pass a new one. The result is undefined while no configs are loaded, which
  // differs from an empty search result.
  const rows = useDelayed(
    useMemo(() => value && patrolRows(value, text), [value, text]),
    SEARCH_DELAY_MS,
  );
  const [start, end] = [dateUtils.weekStartDate(), dateUtils.weekEndDate()].map((day) =>
    dateUtils.formatDataWith(day),
  );
  // Used while there are no rows: a failure is shown when the configs are unknown and no load is
  // running, otherwise the table waits.
  const withoutRows = isUnknown && !isLoading ? RefreshState.Failure : RefreshState.Waiting;
  return (
    <View style={styles.panel}>
      <SearchField placeholder="搜索" value={text} onChangeText={setText} />
      <Text style={styles.week}>{`本轮周期：${start} ~ ${end}`}</Text>
      <Table
        headerData={tableHeaderData}
        dataSource={rows ?? NO_ROWS}
        refreshState={rows ? undefined : withoutRows}
        onHeaderRefresh={store.getConfigList}
        onPressBodyItem={onEdit}
      />
    </View>
  );
});

/**
 * One shared array, so the table gets the same empty data source at each render.
 */
const NO_ROWS: PatrolRow[] = [];

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.page },
  panel: {
    flex: 1,
    margin: theme.space.m,
    paddingTop: theme.space.m,
    overflow: "hidden",
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  week: {
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.m,
    fontSize: theme.font.subhead,
    color: theme.color.textSecondary,
  },
});
