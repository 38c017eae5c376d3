/*
 * Draws the view that the store is in, below one header and an area for tabs and errors that
 * doesn't scroll. The store computes a view name, which picks a title and a component, and that
 * component receives the store and a scroll function. Presses and back steps call store methods,
 * and the observer redraws when fields it has read change.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useRef } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { useTabBarRoom } from "@/component/insets";
import { useBackStep } from "@/component/overlay/useBackStep";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { GivenParams } from "@/core/navigation/routeTable";
import { asId } from "@/core/reading/answer";
import { Button } from "../Button";
import { Choices } from "./controls";
import { CustomerView, OrderView, SearchView } from "./customerViews";
import { PelmarStore } from "./PelmarStore";
import { QuoteView } from "./QuoteView";

interface Props {
  navigation: { goBack(): void };
  route: { params?: GivenParams<"PelmarScreen"> | undefined };
  /** As a tab, which can't be left by going back. */
  embedded?: boolean;
}

/**
 * The page connects by itself just once, on its first focus, so after a failure this button is the
 * way to try again.
 */
const ConnectView = observer(({ store }: { store: PelmarStore }) => (
  <Button text="检查联调连接" disabled={store.busy} onPress={store.connect} />
));

/**
 * Keyed by the names that the store's view can return, so a new view there needs an entry here
 * too.
 */
const VIEWS = {
  unconnected: { title: "Pelmar", Content: ConnectView },
  search: { title: "Pelmar", Content: SearchView },
  customer: { title: "客户详情", Content: CustomerView },
  order: { title: "托运单详情", Content: OrderView },
  quote: { title: "Pelmar报价", Content: QuoteView },
};

const TABS = [
  ["customers", "客户与托运单"],
  ["quote", "方案报价"],
] as const;

/** Where testers try the link to Pelmar: its customers, their consignment orders, and quotes. */
export const PelmarScreen = observer(({ navigation, route, embedded = false }: Props) => {
  const store = useOwned(() => new PelmarStore(asId(route.params?.boundCustomerId)));
  // autoBind gives store.focus one identity per store. An inline function would be new on each
  // render and make the effect run again.
  useFocusEffect(store.focus);
  const { view, busy, error, customer } = store;
  const { title, Content } = VIEWS[view];
  // No step is taken while an action runs, because its answer could reopen the record that was
  // just left.
  useBackStep(store.canStepBack, () => !busy && store.stepBack());
  // stepBack returns false when the page has no earlier view, and only then does the navigator
  // leave the page.
  const goBack = () => store.stepBack() || navigation.goBack();
  const scroll = useRef<ScrollView>(null);
  const scrollTo = (y: number) => scroll.current?.scrollTo({ y });
  const tabBarRoom = useTabBarRoom();

  // Keying the ScrollView by view mounts a new one when the view changes, so an order opened from
  // far down a list starts at its top.
  return (
    <View style={styles.page}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={title}
        navigationLeftItem={!embedded || customer ? undefined : null}
        leftDisabled={busy}
        onLeftClickHandler={goBack}
        navigationRightItems={
          busy ? [<ActivityIndicator key="busy" accessibilityLabel="加载中" />] : []
        }
      />
      {/* Above the scrolling part: the button whose action failed may be far down. */}
      <View style={styles.top}>
        {store.connected && !customer && (
          <Choices options={TABS} chosen={store.tab} disabled={busy} onChoose={store.showTab} />
        )}
        {error !== "" && (
          <Text role="alert" style={styles.error}>
            {error}
          </Text>
        )}
      </View>
      <ScrollView
        key={view}
        ref={scroll}
        contentContainerStyle={[styles.content, embedded && { paddingBottom: tabBarRoom }]}
      >
        <Content store={store} scrollTo={scrollTo} />
      </ScrollView>
    </View>
  );
});

/**
 * embedded comes after the spread, so a value in props can't override it.
 */
export const PelmarTab = (props: Props) => <PelmarScreen {...props} embedded />;

const { color, space } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: color.page },
  top: { gap: space.s, paddingHorizontal: space.l, paddingVertical: space.s },
  error: { fontSize: theme.font.body, lineHeight: 20, color: color.danger },
  content: { gap: space.m, paddingHorizontal: space.l, paddingBottom: space.l },
});
