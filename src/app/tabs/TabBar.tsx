/*
 * Draws the bar at the bottom of the main tabs from the navigator's state. Each route is matched
 * by name with its entry in `tabs`, which gives the label and icon, and a press navigates to that
 * route. A further button, for users who may have it, isn't a route: it loads a menu on demand and
 * keeps its open state itself.
 */
import type { BottomTabBarProps } from "@react-navigation/bottom-tabs";
import { observer } from "mobx-react-lite";
import { type ComponentType, useEffect, useState } from "react";
import { Image, type ImageSourcePropType, Pressable, StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { Text } from "@/component/Text";
import { useIsTyping } from "@/component/useIsTyping";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { settings } from "@/core/settings/settings";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import moreIcon from "@/resource/tabs/tab_bottom_more.png";
import { CommonStore } from "@/session/commonStore";
import { tabs } from "./tabs";

/** Floats over the content of the tabs, and disappears while somebody types. */
export const TabBar = observer(({ state, navigation }: BottomTabBarProps) => {
  const isTyping = useIsTyping();
  const { bottom } = useInsets();
  // Only after the hooks: React needs the same hooks in the same order at each render.
  if (isTyping) return null;

  const isPartner = settings.PELMAR_TEST_BUILD || settings.PELMAR_PARTNER_BUILD;
  // While there is no user the button shows too, unless the build is one of the partner's.
  const hasMore = !isPartner && CommonStore.user?.providerType !== "PELMAR";
  // With a bottom inset of 34, the bar floats 54 above the lower edge.
  return (
    <View style={[styles.bar, { bottom: bottom + 20 }]} role="tablist">
      {state.routes.map((route, index) => {
        // A route without an entry gets no button.
        const tab = tabs.find((one) => one.name === route.name);
        const focused = index === state.index;
        return tab ? (
          <TabButton
            key={route.key}
            testID={`tab-${route.name}`}
            label={tab.label}
            icon={tab.icon}
            focused={focused}
            onPress={() => {
              // A press on the tab already open still navigates but isn't counted as use.
              if (!focused) trackUse(UsageFeature.NAV);
              navigation.navigate(route.name);
            }}
          />
        ) : null;
      })}
      {hasMore && <MoreButton />}
    </View>
  );
});

/** Opens the sheet with the features that have no tab; its code is loaded with the first press. */
function MoreButton() {
  const [visible, setVisible] = useState(false);
  const [Menu, setMenu] = useState<ComponentType<{ visible: boolean; onClose: () => void }>>();
  // The first press only stores the loaded component; the effect below then makes it visible.
  // Later presses find it stored and show it directly.
  const open = async () => {
    if (Menu) return setVisible(true);
    try {
      const { MoreMenu } = await import("@/module/query/MoreMenu");
      // Wrapped in a function, because React would take a bare component for an updater and call
      // it.
      setMenu(() => MoreMenu);
    } catch {
      // `Menu` is still unset after a failure, so the next press tries the import again.
      toast.show("网络不给力，请重试");
    }
  };
  // The sheet has to be there before it can slide in.
  useEffect(() => setVisible(Menu !== undefined), [Menu]);
  return (
    <>
      <TabButton testID="tab-more" label="更多" icon={moreIcon} onPress={open} />
      {Menu && <Menu visible={visible} onClose={() => setVisible(false)} />}
    </>
  );
}

interface TabButtonProps {
  testID: string;
  label: string;
  icon: ImageSourcePropType;
  focused?: boolean;
  onPress: () => void;
}

/**
 * The button for more features passes no `focused`, so it is drawn as inactive and announced as
 * not selected.
 */
function TabButton({ testID, label, icon, focused, onPress }: TabButtonProps) {
  const tint = focused ? colors.fontActiveDark : INACTIVE_ICON;
  return (
    <Pressable
      testID={testID}
      role="button"
      aria-label={label}
      aria-selected={focused === true}
      style={[styles.button, focused && styles.focused]}
      onPress={onPress}
    >
      <View aria-hidden>
        <Image source={icon} style={styles.icon} tintColor={tint} />
        <Text
          style={[
            styles.label,
            { color: focused ? colors.fontActiveDark : colors.fontInactiveDark },
          ]}
        >
          {label}
        </Text>
      </View>
    </Pressable>
  );
}

/**
 * For icons only; an inactive label takes its colour from `colors`.
 */
const INACTIVE_ICON = "#B6BABF";

/**
 * The corner radii are half the heights: 28 for the bar's 56, and 24 for the 48 that the padding
 * of 4 on both sides leaves to a button.
 */
const styles = StyleSheet.create({
  bar: {
    position: "absolute",
    left: 16,
    right: 16,
    height: 56,
    padding: 4,
    flexDirection: "row",
    borderRadius: 28,
    backgroundColor: "#FFFFFF",
    boxShadow: "0 4px 16px rgba(20, 30, 50, 0.14)",
  },
  button: { flex: 1, alignItems: "center", justifyContent: "center", borderRadius: 24 },
  focused: { backgroundColor: "#F1F3F5" },
  icon: { width: 22, height: 22, alignSelf: "center" },
  label: { fontSize: 11, lineHeight: 15, textAlign: "center" },
});
