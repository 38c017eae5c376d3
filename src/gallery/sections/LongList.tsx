/*
 * Measures how many rows render again when one record in a store of ten thousand is replaced. Rows
 * raise a shared counter as they render, and the button compares its value before the change with
 * the value a moment later.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { RefreshListView } from "@/component/list/RefreshListView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ListBaseStore } from "@/core/list/ListBaseStore";
import { Action } from "../Example";

interface Friend {
  id: number;
  name: string;
}

const ROWS = 10_000;
/**
 * A plain variable, so raising it during a render does not cause another one. It is never reset,
 * so only the difference between two readings means anything.
 */
let draws = 0;

/**
 * `observer` also memoises, so a row whose `friend` is still the same object is skipped and not
 * counted.
 */
const FriendRow = observer(({ friend }: { friend: Friend }) => {
  draws += 1;
  return (
    <View style={styles.row}>
      <Text>{friend.name}</Text>
    </View>
  );
});

const renderItem = ({ item }: { item: Friend }) => <FriendRow friend={item} />;
const keyOf = ({ id }: Friend) => String(id);

function filledStore() {
  const store = new ListBaseStore<Friend>();
  store.setDatas(Array.from({ length: ROWS }, (_, at) => ({ id: at + 1, name: `好友 ${at + 1}` })));
  return store;
}

/**
 * The store is read in this component and not in LongList, so a change to the list does not by
 * itself render the button and the result again.
 */
const FriendList = observer(({ store }: { store: ListBaseStore<Friend> }) => (
  <RefreshListView data={store.dataSource} keyExtractor={keyOf} renderItem={renderItem} />
));

/** Ten thousand records in a store, and how many rows re-render when one of them changes. */
export function LongList() {
  const [store] = useState(filledStore);
  const [redrawn, setRedrawn] = useState<number>();
  const change = () => {
    const before = draws;
    store.replaceOne({ id: 3, name: `好友 3，改于 ${new Date().toLocaleTimeString()}` });
    // The pause lets the renders caused by the change finish before the count is taken: 20 before
    // and 21 after shows 1. Rows that scroll into view meanwhile are counted too.
    setTimeout(() => setRedrawn(draws - before), 300);
  };
  return (
    <View style={styles.page}>
      <Action label="改一行" onPress={change} />
      {redrawn !== undefined && <Text style={styles.result}>{`重画 ${redrawn} 行`}</Text>}
      <FriendList store={store} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  result: { padding: theme.space.s, textAlign: "center" },
  row: {
    height: 56,
    paddingHorizontal: theme.space.l,
    justifyContent: "center",
    backgroundColor: theme.color.surface,
  },
});
