/*
 * Draws one found customer and highlights the keyword in the field where it matched. A match in
 * the name takes a single line; a match elsewhere puts the name on top and the labelled field
 * below, so keyName "mobile" gives the name and then "手机：" with the number.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { HighlightText } from "@/component/label/HighlightText";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { asText } from "@/core/reading/answer";
import type { SearchRow } from "./SearchPageStore";
import { keyMap } from "./searchKeys";

interface ResultItemProps {
  data: SearchRow;
  searchValue: string;
  onPress?: ((row: SearchRow) => void) | undefined;
}

/** A customer that was found, with the field that matches the keyword. */
export function ResultItem({ data, searchValue, onPress }: ResultItemProps) {
  // `||` rather than `??`, so that an empty keyName also counts as a match in the name.
  const field = data.keyName || "name";
  // In order of preference. The first that asText can read is shown, and an empty text if none can
  // be.
  const candidates = [data[field], data.name, data.customerName, data.mobile, data.phone];
  const match = (
    <HighlightText
      text={candidates.map(asText).find((text) => text !== undefined) ?? ""}
      hightLightText={searchValue}
      hightLightColor={colors.clientActive}
      style={styles.value}
    />
  );
  const content =
    field === "name" ? (
      match
    ) : (
      <>
        <Text style={styles.name}>{data.name || data.customerName}</Text>
        <View style={styles.line}>
          <Text style={styles.label}>{keyMap.get(field)}：</Text>
          {match}
        </View>
      </>
    );
  // Without a handler the row is a plain View, so it isn't announced as a button that does
  // nothing.
  if (!onPress) return <View style={styles.row}>{content}</View>;
  return (
    <Pressable role="button" style={styles.row} onPress={() => onPress(data)}>
      {content}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 48,
    marginHorizontal: 16,
    paddingVertical: 12,
    gap: 4,
    justifyContent: "center",
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.borderE0,
  },
  name: { fontSize: 15, color: theme.color.text },
  line: { flexDirection: "row" },
  label: { fontSize: 13, color: colors.fontInactiveDark },
  value: { flexShrink: 1, fontSize: 13, color: colors.fontLabel },
});
