/*
 * Shows the form that assigns a new follower and sends it on confirmation. The store makes the
 * form lines from the route params and keeps a text and a value for each. A choice goes back to
 * the store, which also decides when the button can be pressed.
 */
import { observer } from "mobx-react-lite";
import { useLayoutEffect } from "react";
import { StyleSheet, View } from "react-native";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { FormItemView } from "@/component/form/FormItemView";
import { NavigationHeader } from "@/component/Header";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { DistributeBusinessStore } from "./DistributeBusinessStore";

export const DistributeBusinessScreen = observer(function DistributeBusinessScreen({
  navigation,
  route,
}: ScreenProps<"DistributeBusinessScreen">) {
  const store = useOwned(() => new DistributeBusinessStore());
  // Runs before the first paint, so an empty form doesn't flash up, and again if the params
  // change. The result of open() goes to React, so it may only be nothing or a cleanup function.
  useLayoutEffect(() => store.open(route.params), [store, route.params]);

  // Text and value are looked up by the same item key, so keys must be unique within the form.
  // `choose` is passed on as a bare function and must work without its store as `this`. The button
  // is also off while sending, which keeps a second tap from sending again.
  return (
    <View style={styles.page}>
      <NavigationHeader navigation={navigation} navigationTitleItem="跟进分配" />
      <View style={styles.form}>
        {store.formItems.map((item) => (
          <View key={item.key} style={styles.card}>
            <FormItemView
              item={{ ...item, hideBottomLine: true }}
              value={store.listText.get(item.key)}
              valueId={store.listValue.get(item.key)}
              callBack={store.choose}
            />
          </View>
        ))}
      </View>
      <LinearGradientButton
        enable={store.canClick && !store.sending.running}
        style={styles.button}
        onPress={() => store.confirm()}
      />
    </View>
  );
});

/**
 * `overflow` clips each line to the rounded corners of its card.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.color.page },
  form: { flex: 1, gap: 12, padding: 12 },
  card: { borderRadius: theme.radius.l, overflow: "hidden" },
  button: { width: "auto", height: theme.touch, marginHorizontal: 16, marginBottom: 24 },
});
