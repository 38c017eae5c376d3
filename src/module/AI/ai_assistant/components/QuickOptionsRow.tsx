/*
 * Lays out the shortcuts of a page as wrapping buttons, and renders nothing where the page has
 * none.
 */
import { observer } from "mobx-react-lite";
import { View } from "react-native";
import { quickOptions } from "../quickOptions";
import { createStyleWithScale } from "./look";
import { Pill } from "./Pill";

export const QuickOptionsRow = observer(({ pageType }: { pageType: string }) => {
  const options = quickOptions(pageType);
  if (options.length === 0) return null;
  return (
    <View style={styles.row}>
      {options.map(({ label, icon, action }) => (
        <Pill key={label} label={label} icon={icon} onPress={action} />
      ))}
    </View>
  );
});

const styles = createStyleWithScale({
  row: { flexDirection: "row", flexWrap: "wrap", columnGap: 8, paddingHorizontal: 16 },
});
