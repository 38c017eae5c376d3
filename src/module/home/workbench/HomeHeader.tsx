/*
 * Draws the bar over the workbench's pages: a user menu at the left, the tabs in the middle, the
 * scan and search buttons at the right. The tabs and the menu's options are read from the store
 * inside an observer, so the bar redraws when the observables behind them change. It keeps no tab
 * state: the parent passes in the active index, a press goes out through `onChangeTab`, and the
 * underline moves only once the parent hands the new index back.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { DropDown } from "@/component/DropDown";
import { NavigationHeader } from "@/component/Header";
import { Icon, LineSign } from "@/component/Icon";
import { TabsView } from "@/component/tab/TabsView";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenNavigation } from "@/core/navigation/routeTable";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import type { HomePageStore } from "./HomePageStore";
import { openKnowledgeBase } from "./knowledgeBase";
import { Logout } from "./Logout";
import { openScan } from "./scan";

const WHITE = theme.color.textOnAccent;
const PERSON = "M12 4a4 4 0 1 0 0 8a4 4 0 1 0 0-8M4.5 20.5c.5-3.6 3.3-5.5 7.5-5.5s7 1.9 7.5 5.5";

interface HomeHeaderProps {
  navigation: ScreenNavigation;
  store: HomePageStore;
  /**
   * A position in `store.headerTabItems`. The number of tabs depends on the user's role, so the
   * parent must hold it within the present list.
   */
  tabIndex: number;
  onChangeTab: (index: number) => void;
}

export const HomeHeader = observer(
  ({ navigation, store, tabIndex, onChangeTab }: HomeHeaderProps) => (
    <NavigationHeader
      navigation={navigation}
      backgroundColor={colors.transparent}
      statusBarStyle="light-content"
      navigationLeftItem={null}
      navigationTitleItem={
        <View style={[StyleSheet.absoluteFill, styles.bar]}>
          <UserMenu options={store.userOptions} />
          <TabsView
            items={store.headerTabItems}
            activeItemIndex={tabIndex}
            containerStyle={styles.tabs}
            tabContainerStyle={styles.tabBar}
            tabItemTextStyle={styles.tabText}
            activeTextStyle={styles.activeText}
            underlineStyle={styles.underline}
            onTabItemClick={onChangeTab}
          />
          <View style={styles.buttons}>
            <Button name="扫码" icon="scan" onPress={() => openScan(store.scanRefundEnroll)} />
            <Button name="搜索" icon="search" onPress={openSearch} />
          </View>
        </View>
      }
    />
  ),
);

/**
 * The tracking event is recorded before the screen changes.
 */
function openSearch(): void {
  mdByEventType(EventList.homeToSearch);
  NavigationService.navigate("SearchScreen", { searchAll: true });
}

function UserMenu({ options }: { options: HomePageStore["userOptions"] }) {
  // The menu keeps one Logout across renders. Its guard against a second request lives in that
  // object, so a new one at each render would let a second choice send again.
  const logout = useOwned(() => new Logout());
  const onSelect = (index: number) => {
    // The drop-down gets only the names and reports a position, so both lists must stay in the
    // same order. Position 1 leads to "version", which matches neither case, so choosing it does
    // nothing; a position outside the list gives undefined and does nothing either.
    const key = options[index]?.key;
    if (key === "assistant") openKnowledgeBase();
    if (key === "exit") logout.run();
  };
  return (
    <DropDown
      label="用户菜单"
      options={options.map(({ name }) => name)}
      style={styles.menu}
      onSelect={onSelect}
    >
      <LineSign lines={PERSON} size={24} color={WHITE} />
      <Icon name="down" size={14} color={WHITE} />
    </DropDown>
  );
}

/**
 * Shows an icon without text, so `name` is what a screen reader announces.
 */
const Button = (props: { name: string; icon: "scan" | "search"; onPress: () => void }) => (
  <Pressable
    role="button"
    aria-label={props.name}
    style={({ pressed }) => [styles.button, pressed && styles.pressed]}
    onPress={props.onPress}
  >
    <Icon name={props.icon} size={21} color={WHITE} />
  </Pressable>
);

/** Both ends are equally wide, so that the tabs stand in the middle. */
const END = 2 * theme.touch;

/**
 * The menu is END wide, and the right end reaches the same width with two buttons of one
 * `theme.touch` each. Adding a button there moves the tabs off the middle unless END grows with
 * it.
 */
const styles = StyleSheet.create({
  bar: { paddingHorizontal: theme.space.xs, flexDirection: "row", justifyContent: "space-between" },
  menu: { width: END, paddingLeft: theme.space.m, flexDirection: "row", alignItems: "center" },
  tabs: { flexShrink: 1 },
  tabBar: { borderBottomWidth: 0, backgroundColor: colors.transparent },
  tabText: { color: "#FFFFFFD9" },
  activeText: { fontWeight: "bold", color: WHITE },
  underline: { width: 20, bottom: 4, borderRadius: 2, backgroundColor: WHITE },
  buttons: { flexDirection: "row" },
  button: { width: theme.touch, alignItems: "center", justifyContent: "center" },
  pressed: { opacity: 0.5 },
});
