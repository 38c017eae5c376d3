/*
 * Draws the trail of departments as a wrapping row of pressable labels with slashes between them.
 * A press reports only the index, and the owner of the trail decides what to cut off.
 */
import { Fragment } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { Crumb } from "./DepPerformanceStore";

interface PerformanceBreadcrumbsProps {
  items: readonly Crumb[];
  onPress: (index: number) => void;
}

export function PerformanceBreadcrumbs({ items, onPress }: PerformanceBreadcrumbsProps) {
  return (
    <View role="navigation" aria-label="部门层级" style={styles.trail}>
      {items.map(({ label, value }, index) => {
        const isLast = index === items.length - 1;
        // The id serves as the key, so it may occur only once in a trail; the one crumb without an
        // id gets the key "undefined". The last crumb is darker and has no slash after it.
        return (
          <Fragment key={String(value)}>
            <Pressable role="button" style={styles.crumb} onPress={() => onPress(index)}>
              <Text style={[styles.label, isLast && styles.last]}>{label}</Text>
            </Pressable>
            {!isLast && <Text style={styles.label}>{" / "}</Text>}
          </Fragment>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  trail: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    paddingHorizontal: theme.space.m,
  },
  crumb: { minHeight: theme.touch, justifyContent: "center" },
  label: { fontSize: theme.font.body, color: theme.color.textSecondary },
  last: { color: theme.color.text },
});
