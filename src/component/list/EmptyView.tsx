/*
 * Fills the place of a list's rows with a spinner or a picture, a line of text and, at times, a
 * retry button. `emptyViewType` chooses between spinner and picture and supplies the default text,
 * which `desc` or `extElement` can replace. The view keeps no state: the caller changes the type
 * when a load starts, fails or ends.
 */
import type { ReactNode } from "react";
import {
  ActivityIndicator,
  Image,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { gradient } from "@/core/platform/gradient";
import noData from "@/resource/list/no_data.png";
import { Button } from "../button/Button";
import { Text } from "../Text";
import { theme } from "../theme";

interface EmptyViewProps {
  /**
   * Without a type the view looks as it does for "NODATA".
   */
  emptyViewType?: "LOADING" | "ERROR" | "NODATA";
  desc?: string;
  /** Shown instead of the text. */
  extElement?: ReactNode;
  /** Offers to try again, if there is an `onReloadHandler`. */
  containReload?: boolean;
  onReloadHandler?: () => void;
  style?: StyleProp<ViewStyle>;
  textWrapStyle?: StyleProp<ViewStyle>;
  /**
   * Applies to the built-in text only; an `extElement` brings its own style.
   */
  textStyle?: StyleProp<TextStyle>;
}

/** Shown instead of rows: while a list loads, after it has failed, or if it is empty. */
export function EmptyView({ emptyViewType, desc, extElement, ...props }: EmptyViewProps) {
  const isLoading = emptyViewType === "LOADING";
  // A `desc` wins in every state, and an empty one counts as none. Loading has no default text on
  // screen, but the spinner still gets a label for screen readers.
  const text = desc || (isLoading ? "" : emptyViewType === "ERROR" ? "页面出错了！" : "暂无数据");
  return (
    <View style={[styles.view, props.style]}>
      {isLoading ? (
        <View style={styles.loading}>
          <ActivityIndicator
            size="large"
            color={theme.color.accent}
            accessibilityLabel={desc || "加载中"}
          />
        </View>
      ) : (
        <Image source={noData} style={styles.picture} />
      )}
      <View style={[styles.textWrap, props.textWrapStyle]}>
        {extElement ?? <Text style={[styles.text, props.textStyle]}>{text}</Text>}
      </View>
      {props.containReload && props.onReloadHandler && !isLoading && (
        <Button
          text="重试"
          style={[styles.retry, gradient(["#fd6339", "#ff392e"])]}
          textStyle={styles.retryText}
          onPress={props.onReloadHandler}
        />
      )}
    </View>
  );
}

/**
 * The spinner's box is 119 high and the picture 120, with the same top margin, so the text hardly
 * moves when loading ends. The retry button is placed absolutely near the bottom and so doesn't
 * push the centred content up.
 */
const styles = StyleSheet.create({
  view: { flexGrow: 1, alignItems: "center", justifyContent: "center" },
  loading: {
    width: 119,
    height: 119,
    marginTop: 20,
    alignItems: "center",
    justifyContent: "center",
  },
  picture: { width: 236, height: 120, marginTop: 20 },
  textWrap: { marginTop: 8 },
  text: { marginBottom: 10, fontSize: 14, color: "#b4b4b4", textAlign: "center" },
  retry: {
    position: "absolute",
    left: 15,
    right: 15,
    bottom: 29,
    minHeight: 39,
    borderRadius: 18.5,
  },
  retryText: { fontSize: 16, color: "#fff" },
});
