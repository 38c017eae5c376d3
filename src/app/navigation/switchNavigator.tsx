/*
 * Builds a navigator on top of the library's tab router that renders only the active route. An
 * action first goes through the tab router; if it moves to another route, the route that was left
 * gets a new key, and the component then renders the state that results. Everything kept under the
 * old key is thereby dropped.
 */
import {
  createNavigatorFactory,
  type DefaultNavigatorOptions,
  type NavigationProp,
  type ParamListBase,
  type TabActionHelpers,
  type TabNavigationState,
  TabRouter,
  type TabRouterOptions,
  useNavigationBuilder,
} from "@react-navigation/native";
import { View } from "react-native";
import { randomUUID } from "@/core/platform/random";

type State = TabNavigationState<ParamListBase>;

/**
 * Shows one stack at a time, reached by its name. The stack that is left is forgotten: back never
 * leads into it, and its screens mount afresh the next time.
 */
function switchRouter(options: TabRouterOptions): ReturnType<typeof TabRouter> {
  const router = TabRouter({ ...options, backBehavior: "none" });
  return {
    ...router,
    getStateForAction(state, action, config) {
      const next = router.getStateForAction(state, action, config);
      // No result, a state without an index, or the same index means that no route was left, so
      // the router's answer passes unchanged.
      if (next?.index === undefined || next.index === state.index) return next;
      const left = state.routes[state.index]?.name;
      // The route left is rebuilt from its name alone, which drops its params and nested state.
      // Going from index 0 to 1, route 0 gets a fresh key and route 1 stays as the router returned
      // it.
      return {
        ...next,
        routes: next.routes.map((route) =>
          route.name === left ? { name: route.name, key: `${route.name}-${randomUUID()}` } : route,
        ),
      } as typeof next;
    },
  };
}

type SwitchOptions = Record<string, never>;

type SwitchNavigatorProps = DefaultNavigatorOptions<
  ParamListBase,
  string | undefined,
  State,
  SwitchOptions,
  Record<string, never>,
  NavigationProp<ParamListBase>
>;

function SwitchNavigator(props: SwitchNavigatorProps) {
  const { state, descriptors, NavigationContent } = useNavigationBuilder<
    State,
    TabRouterOptions,
    TabActionHelpers<ParamListBase>,
    SwitchOptions,
    Record<string, never>
  >(switchRouter, props);
  const active = state.routes[state.index];
  // The key makes React mount a new view for each route key, so nothing is reused between two
  // stacks.
  return (
    <NavigationContent>
      <View key={active?.key} style={{ flex: 1 }}>
        {active && descriptors[active.key]?.render()}
      </View>
    </NavigationContent>
  );
}

export const createSwitchNavigator = createNavigatorFactory(SwitchNavigator);
