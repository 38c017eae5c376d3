import { useState } from "react";
import {
  Image,
  type ImageSourcePropType,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { deviceInfo } from "@/core/platform/device";
import { Icon } from "../Icon";
import { TextInput } from "../Text";

interface SearchBarProps {
  value?: string;
  onChangeText: (text: string) => void;
  onSubmit?: () => void;
  onEndEditing?: () => void;
  placeholder?: string;
  placeholderTextColor?: string;
  inputColor?: string;
  selectionColor?: string;
  searchIcon?: ImageSourcePropType;
  showSearchIcon?: boolean;
  editable?: boolean;
  autoFocus?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * The rounded search field. The screen gets the text trimmed. While somebody types, the field
 * itself keeps the spaces at the ends: another word may follow, or the keyboard's next letters.
 */
export function SearchBar(props: SearchBarProps) {
  const { value = "", placeholder = "搜索", onChangeText } = props;
  const [typed, setTyped] = useState(value);
  const hintColor = props.placeholderTextColor ?? "#ddd";
  // An iPhone brings a clear button of its own.
  const clearable = value !== "" && deviceInfo().os === "android";
  return (
    <View style={[styles.bar, props.style]}>
      {props.showSearchIcon !== false &&
        (props.searchIcon ? (
          <Image source={props.searchIcon} style={styles.icon} />
        ) : (
          <Icon name="search" color={hintColor} style={styles.icon} />
        ))}
      <TextInput
        aria-label={placeholder}
        style={[styles.input, { color: props.inputColor ?? "#fff" }]}
        value={typed.trim() === value ? typed : value}
        placeholder={placeholder}
        placeholderTextColor={hintColor}
        selectionColor={props.selectionColor}
        editable={props.editable}
        autoFocus={props.autoFocus}
        enterKeyHint="search"
        returnKeyType="search"
        returnKeyLabel="搜索"
        clearButtonMode="always"
        underlineColorAndroid="transparent"
        onChangeText={(text) => {
          setTyped(text);
          onChangeText(text.trim());
        }}
        onSubmitEditing={props.onSubmit}
        // Editing ends when the field loses the focus; the browser has no `onEndEditing`.
        onBlur={props.onEndEditing}
      />
      {clearable && (
        <Pressable
          role="button"
          aria-label="清除"
          style={styles.clear}
          onPress={() => onChangeText("")}
        >
          <Icon name="clear" color="#B6BABF" />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    height: 36,
    marginLeft: 15,
    marginRight: 12,
    flexDirection: "row",
    alignItems: "center",
    borderRadius: 18,
    backgroundColor: "rgba(225, 225, 225, .3)",
  },
  icon: { width: 16, height: 16, marginLeft: 13 },
  input: {
    flex: 1,
    minWidth: 0,
    height: 36,
    marginLeft: 8,
    marginRight: 15,
    paddingVertical: 0,
    fontSize: 13,
  },
  /** The icon is 14 from the end; the whole end of the bar is tappable. */
  clear: {
    width: 44,
    height: 44,
    marginVertical: -4,
    marginLeft: -15,
    alignItems: "center",
    justifyContent: "center",
  },
});
