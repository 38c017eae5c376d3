/*
 * Shows the recent calls in a paged list with tabs for the type of call, and a floating button
 * that opens the dial pad over it. `RecentCallsStore` holds the rows and the selected tab, while
 * `useFlatListRefresh` turns it into the loading functions that the list, the tabs and the reload
 * after calls share. Each tab press changes the store first and then loads again. The dial pad has
 * its own state and exchanges nothing with the list directly.
 */
import { useNavigation } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { RefreshListView } from "@/component/list/RefreshListView";
import { useFlatListRefresh } from "@/component/list/useFlatListRefresh";
import { AnimateModal } from "@/component/overlay/AnimateModal";
import { Tabs } from "@/component/tab/Tabs";
import { theme } from "@/component/theme";
import { ContactItem } from "./ContactItem";
import { DialPadScreen } from "./DialPadScreen";
import { KeypadIcon } from "./PhoneIcon";
import { type CallRecord, RecentCallsStore } from "./RecentCallsStore";
import { useReloadAfterCalls } from "./useReloadAfterCalls";

export const RecentCallsScreen = observer(() => {
  const [store] = useState(() => new RecentCallsStore());
  const [refreshState, reload, loadMore, reloadInPlace] = useFlatListRefresh(store);
  // Uses the in-place variant, not the `reload` that the tabs and the pull at the top use.
  useReloadAfterCalls(reloadInPlace);

  return (
    <View style={styles.screen}>
      <NavigationHeader
        navigation={useNavigation()}
        navigationTitleItem={
          <Tabs
            tabItems={store.callTabs}
            currentTab={store.callType}
            onPressTab={({ key }) => {
              // Must come before `reload`: the store's `formData` reads `callType`, so in the
              // other order the request could still ask for the previous tab.
              store.setCallTab(key);
              void reload();
            }}
          />
        }
      />
      <RefreshListView
        liveList={String(store.callType)}
        data={store.dataSource}
        renderItem={renderCall}
        keyExtractor={callKey}
        refreshState={refreshState}
        onHeaderRefresh={reload}
        onFooterRefresh={loadMore}
        footerNoMoreDataText=""
        ListEmptyComponent={null}
        contentContainerStyle={store.dataSource.length > 0 ? styles.rows : styles.empty}
      />
      <FloatingDialPad />
    </View>
  );
});

/**
 * This and `callKey` stand outside the component so that the list gets the same functions at every
 * render.
 */
const renderCall = ({ item }: { item: CallRecord }) => <ContactItem contact={item} />;
/**
 * Rows without an id fall back to their index. The underscore keeps such a key apart from a
 * numeric id: the row at index 3 gets "_3", not the "3" of a call with that id.
 */
const callKey = ({ id }: CallRecord, index: number) => String(id ?? `_${index}`);

/**
 * Keeps the open state here and not in the screen, so opening or closing the pad does not render
 * the list again. The keypad key and the modal's own closing both go through `close`.
 */
function FloatingDialPad() {
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label="拨号键盘"
        style={({ pressed }) => [styles.dial, pressed && styles.dialPressed]}
        onPress={() => setIsOpen(true)}
      >
        <KeypadIcon size={28} />
      </Pressable>
      <AnimateModal
        visible={isOpen}
        onClose={close}
        animationType="fade"
        style={styles.pad}
        maskStyle={styles.padGround}
        contentStyle={styles.padContent}
      >
        <DialPadScreen onDismiss={close} />
      </AnimateModal>
    </>
  );
}

/**
 * The button reaches from 32 to 92 above the bottom edge. The list's padding of 60 + 40 = 100
 * therefore leaves 8 between it and the last row; a larger `bottom` needs more padding too.
 */
const DIAL = 60;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.page },
  /** Lets the last row scroll out from behind the button. */
  rows: { paddingBottom: DIAL + 40 },
  empty: { flexGrow: 1, justifyContent: "center" },
  dial: {
    position: "absolute",
    left: 20,
    bottom: 32,
    width: DIAL,
    height: DIAL,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: DIAL / 2,
    backgroundColor: "#1FA34A",
    boxShadow: "0 3px 12px rgba(20, 30, 50, 0.35)",
  },
  dialPressed: { backgroundColor: "#167A37" },
  pad: { alignItems: "stretch", justifyContent: "flex-start" },
  padContent: { flex: 1 },
  padGround: { backgroundColor: theme.color.surface },
});
