/*
 * Draws the quick entries as a row of icons that scrolls sideways. It knows nothing of where an
 * entry leads: a press hands the whole entry back to the parent. Icon names are turned into colour
 * and line drawing through a table.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CardBox } from "@/component/card/CardBox";
import { LineSign } from "@/component/Icon";
import { useScreenWidth } from "@/component/insets";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { QuickEntry } from "./quickAccess";

/** Each icon's colour, and its path in a 24×24 box. */
const SIGNS: Record<QuickEntry["icon"], [color: string, lines: string]> = {
  stall: ["#FF8A3D", "M3.5 10L5.5 4.5h13l2 5.5zM5.5 10v10h13V10M10 20v-5.5h4V20"],
  floorMap: ["#22B07D", "M4 4.5h16v15H4zM4 12h6M10 4.5V9M14.5 19.5V12H20"],
  audit: ["#F5605A", "M4 8h15M15.5 4.5L19 8l-3.5 3.5M20 16H5M8.5 12.5L5 16l3.5 3.5"],
  shopInspection: ["#7B68EE", "M6 21V3.5M6 4.5h13l-3 4.25L19 13H6"],
  assets: ["#3D7BF5", "M3.5 8h17v11.5h-17zM9 8V4.5h6V8M3.5 13h17M12 12v2.5"],
  digitalAssets: ["#14A8C7", "M9 5H5.5v15.5h13V5H15M9 3.5h6V7H9zM8.8 13.5l2.4 2.4l4.2-4.6"],
};

/** The last visible icon is cut in half, to show that the row scrolls. */
const ENTRIES_ON_VIEW = 4.5;

interface QuickEntriesProps {
  /**
   * The labels serve as React keys, so no two entries may share one.
   */
  entries: QuickEntry[];
  onPress: (entry: QuickEntry) => void;
}

export function QuickEntries({ entries, onPress }: QuickEntriesProps) {
  // Two margins are taken off the screen width before it is divided. On a screen 390 wide with
  // margins of 12, an entry gets (390 - 24) / 4.5, about 81, so four fit whole and the fifth by
  // half.
  const width = (useScreenWidth() - 2 * theme.space.m) / ENTRIES_ON_VIEW;
  return (
    <CardBox style={styles.card}>
      <ScrollView horizontal showsHorizontalScrollIndicator={false}>
        {entries.map((entry) => {
          // The lookup can't miss, since SIGNS is a Record over the icon names and a new name
          // without a sign fails to compile.
          const [backgroundColor, lines] = SIGNS[entry.icon];
          return (
            <Pressable
              key={entry.label}
              role="button"
              style={({ pressed }) => [styles.entry, { width }, pressed && styles.pressed]}
              onPress={() => onPress(entry)}
            >
              <View aria-hidden style={[styles.sign, { backgroundColor }]}>
                <LineSign lines={lines} size={24} color={theme.color.textOnAccent} />
              </View>
              <Text style={styles.label}>{entry.label}</Text>
            </Pressable>
          );
        })}
      </ScrollView>
    </CardBox>
  );
}

/**
 * Without padding the row can scroll right up to the card's edges, and the hidden overflow cuts it
 * off there.
 */
const styles = StyleSheet.create({
  card: { paddingHorizontal: 0, paddingVertical: 0, overflow: "hidden" },
  entry: { paddingVertical: 14, alignItems: "center", gap: 6 },
  pressed: { opacity: 0.6 },
  sign: { width: 44, height: 44, borderRadius: 14, alignItems: "center", justifyContent: "center" },
  label: { fontSize: theme.font.caption, color: theme.color.text },
});
