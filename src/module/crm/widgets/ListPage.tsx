/*
 * Builds the page that a list stands in: a gradient behind, the header with its buttons, then the
 * list as children. HeaderButton is the plain button for the header, and BatchButton builds on it,
 * swapping its icon for a text while batch mode is on. Whether batch mode is on is held by the
 * caller.
 */
import type { ReactNode } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { useBackStep } from "@/component/overlay/useBackStep";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { gradient } from "@/core/platform/gradient";

/**
 * The colour at the top of the gradient. It fades into the page colour, so the backdrop's lower
 * end merges with the page. The keys here are also the values that the tint prop allows.
 */
const TINTS = { business: "#FFE2CC", client: "#FFDCD7" };

interface ListPageProps {
  title: string;
  navigation: { goBack(): void };
  tint?: keyof typeof TINTS;
  /** At the right end of the header. */
  buttons: ReactNode[];
  children: ReactNode;
}

/** The frame of the customer and opportunity lists: a transparent header over a tinted top. */
export function ListPage({ title, navigation, tint = "client", buttons, children }: ListPageProps) {
  return (
    <View style={styles.page}>
      <View style={[styles.backdrop, gradient([TINTS[tint], theme.color.page], "to bottom")]} />
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={title}
        backgroundColor="transparent"
        navigationRightItems={buttons}
      />
      {children}
    </View>
  );
}

interface HeaderButtonProps {
  label: string;
  /** Without one the label shows. */
  icon?: "batch" | "search" | "filter" | undefined;
  onPress: () => void;
}

/**
 * The label names the button for a screen reader even where only the icon is drawn.
 */
export function HeaderButton({ label, icon, onPress }: HeaderButtonProps) {
  return (
    <Pressable role="button" aria-label={label} style={styles.button} onPress={onPress}>
      {icon ? (
        <Icon name={icon} size={21} color={theme.color.text} />
      ) : (
        <Text style={styles.label}>{label}</Text>
      )}
    </Pressable>
  );
}

/** Turns the choice of several rows on and off. */
export function BatchButton({ isBatch, onPress }: { isBatch: boolean; onPress: () => void }) {
  // The back step gets the same handler as the button, so onPress has to leave batch mode when
  // isBatch is true.
  useBackStep(isBatch, onPress);
  return (
    <HeaderButton
      label={isBatch ? "取消" : "批量选择"}
      icon={isBatch ? undefined : "batch"}
      onPress={onPress}
    />
  );
}

/**
 * The backdrop is positioned absolutely and rendered first, so it takes no room in the layout and
 * the header and list are drawn over it.
 */
const styles = StyleSheet.create({
  page: { flex: 1, overflow: "hidden", backgroundColor: theme.color.page },
  backdrop: { position: "absolute", top: 0, left: 0, right: 0, height: 300 },
  button: { width: 48, height: theme.touch, alignItems: "center", justifyContent: "center" },
  label: { fontSize: 15, color: theme.color.text },
});
