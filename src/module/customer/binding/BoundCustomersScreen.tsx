/*
 * Lists the customers bound to one contact, with their number in the title. The store built from
 * the route params owns the list; each card sends its item to `confirmUnbind`, and as an observer
 * the screen redraws when the store replaces the list.
 */
import { observer } from "mobx-react-lite";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { BoundCustomerCard } from "./BoundCustomerCard";
import { BoundCustomersStore } from "./BoundCustomersStore";

/** The customers that one contact is bound to; each can be unbound. */
export const BoundCustomersScreen = observer(
  ({ navigation, route }: ScreenProps<"BoundCustomersScreen">) => {
    // The constructor takes the list from the params, so the first render needs no request. The
    // title counts the listed customers, not the server's possibly higher count.
    const store = useOwned(() => new BoundCustomersStore(route.params));
    return (
      <GradientContainer>
        <NavigationHeader
          navigation={navigation}
          backgroundColor="transparent"
          navigationTitleItem={`已绑客户 (${store.customers.length})`}
        />
        <ScrollView contentContainerStyle={{ padding: theme.space.m, gap: theme.space.m }}>
          {store.customers.map((item, position) => (
            <BoundCustomerCard
              key={item.customerWxBindId ?? `#${position}`}
              item={item}
              disabled={store.isUnbinding}
              onUnbind={(customer) => store.confirmUnbind(customer)}
            />
          ))}
        </ScrollView>
      </GradientContainer>
    );
  },
);
