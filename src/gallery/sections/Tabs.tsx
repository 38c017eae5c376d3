/*
 * Shows the tab components in a header, on their own, with pages and on a gradient. There are two
 * ways of holding the selection: the `Tabs` bars are controlled by the one `tab` state of
 * `TabBars`, so a press in one moves the others, while the `TabsView` examples are given no
 * selection and are independent of it.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { Tabs } from "@/component/tab/Tabs";
import { TabsView } from "@/component/tab/TabsView";
import { Example } from "../Example";

/**
 * The title is also the key, so titles within a list must differ.
 */
const few = ["我的资产", "审批"].map((title) => ({ key: title, item: { title } }));
const many = ["全部", "未跟进", "已逾期", "由我创建", "分享获得", "待成交", "交接获得"].map(
  (title) => ({ key: title, item: { title } }),
);
/**
 * "群聊" has a count of 0 and "同行" has none, so that a zero and a missing count can be compared.
 */
const entries = [
  { key: "all", title: "全部", count: 128 },
  { key: "bound", title: "已绑定", count: 96 },
  { key: "unbound", title: "未绑定", count: 32 },
  { key: "group", title: "群聊", count: 0 },
  { key: "peer", title: "同行" },
  { key: "supplier", title: "供应商", count: 4 },
];

export function TabBars() {
  const [tab, setTab] = useState<string>("all");
  // Common props for the three `Tabs` bars, spread first so that a bar can override them. The last
  // bar does so with the first three entries only; when "group" is chosen elsewhere, its
  // `currentTab` names a tab it doesn't have.
  const bar = {
    tabItems: entries,
    currentTab: tab,
    onPressTab: (one: { key: string }) => setTab(one.key),
  };
  // The pages are mapped from the same `many` list as the tabs, which keeps their number and order
  // equal.
  return (
    <>
      <NavigationHeader
        navigation={{ goBack() {} }}
        navigationRightItem="新增"
        navigationTitleItem={
          <TabsView
            items={few}
            tabContainerStyle={styles.inHeader}
            underlineStyle={{ width: 16, borderRadius: 2 }}
          />
        }
      />
      <Example title="TabsView">
        <TabsView items={few} underlineStyle={{ width: 16, borderRadius: 2 }} />
      </Example>
      <Example title="TabsView：可滑动、带页面">
        <View style={styles.pages}>
          <TabsView items={many}>
            {many.map(({ key }) => (
              <View key={key} style={styles.page}>
                <Text>{key}</Text>
              </View>
            ))}
          </TabsView>
        </View>
      </Example>
      <Example title="Tabs">
        <Tabs {...bar} showBottomLine />
      </Example>
      <GradientContainer style={styles.background}>
        <Tabs {...bar} pill />
        <Tabs {...bar} tabItems={entries.slice(0, 3)} spread showBottomLine />
      </GradientContainer>
    </>
  );
}

/**
 * `pages` has a fixed height because its pages use `flex: 1` and take their height from the
 * parent.
 */
const styles = StyleSheet.create({
  inHeader: { borderBottomWidth: 0 },
  pages: { height: 160 },
  page: { flex: 1, alignItems: "center", justifyContent: "center" },
  background: { height: 320, paddingVertical: 24, gap: 24 },
});
