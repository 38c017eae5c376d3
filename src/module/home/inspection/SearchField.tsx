import { StyleSheet } from "react-native";
import { SearchBar } from "@/component/search/SearchBar";
import { theme } from "@/component/theme";

/** How long the typing has to pause before a list is searched. */
export const SEARCH_DELAY_MS = 300;

interface SearchFieldProps {
  placeholder: string;
  value: string;
  onChangeText: (text: string) => void;
}

/** The search bar on a white background. */
export const SearchField = (props: SearchFieldProps) => (
  <SearchBar
    {...props}
    inputColor={theme.color.text}
    placeholderTextColor={theme.color.textHint}
    style={styles.field}
  />
);

const styles = StyleSheet.create({
  field: {
    marginBottom: theme.space.xs,
    marginLeft: theme.space.l,
    marginRight: theme.space.l,
    backgroundColor: theme.color.inset,
  },
});
