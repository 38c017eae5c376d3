import { View } from "react-native";
import { Icon } from "@/component/Icon";
import { theme } from "@/component/theme";

/** A header's right item that opens the filter panel. */
export const FilterSign = () => (
  <View accessible role="img" aria-label="筛选">
    <Icon name="filter" size={20} color={theme.color.text} />
  </View>
);
