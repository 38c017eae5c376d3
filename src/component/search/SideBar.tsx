import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { Text } from "../Text";

const LETTERS = ["☆", "#", ..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"];

interface SideBarProps {
  letters?: readonly string[];
  onLetterSelectedListener?: (letter: string, index: number) => void;
  customStyles?: StyleProp<ViewStyle>;
}

/** The initials at the right edge of a long list. */
export function SideBar({
  letters = LETTERS,
  onLetterSelectedListener,
  customStyles,
}: SideBarProps) {
  return (
    <View style={[styles.column, customStyles]}>
      {letters.map((letter, index) => (
        <Pressable
          key={letter}
          role="button"
          style={({ pressed }) => [styles.letter, pressed && styles.pressed]}
          onPress={() => onLetterSelectedListener?.(letter, index)}
        >
          <Text style={styles.text}>{letter}</Text>
        </Pressable>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: {
    position: "absolute",
    top: 120,
    right: 10,
    bottom: 30,
    justifyContent: "center",
    pointerEvents: "box-none",
  },
  /** There is no room for a taller touch area, so it extends to the screen's edge. */
  letter: { marginRight: -10, paddingLeft: 15, paddingRight: 13, paddingVertical: 3 },
  text: { fontSize: 10, textAlign: "center", color: "#666" },
  pressed: { opacity: 0.4 },
});
