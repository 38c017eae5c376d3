import { StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { colors } from "@/core/look/colors";

interface TickProps {
  ticked: boolean | undefined;
  color: string;
  size?: number;
}

/** The round mark of a selection. The control around it tells a screen reader its state. */
export function Tick({ ticked, color, size = 18 }: TickProps) {
  const round = { width: size, height: size, borderRadius: size / 2 };
  return (
    <View style={[styles.mark, round, ticked ? { backgroundColor: color } : styles.open]}>
      {ticked && <Icon name="tick" size={size * 0.8} color={colors.fontWhite} />}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { alignItems: "center", justifyContent: "center" },
  open: { borderWidth: 1, borderColor: "#BBB", backgroundColor: colors.bgWhite },
});
