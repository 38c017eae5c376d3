import { isValidElement, type ReactNode, useEffect, useState } from "react";
import {
  Dimensions,
  Pressable,
  StatusBar,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from "react-native";
import { deviceInfo } from "@/core/platform/device";
import { gradient } from "@/core/platform/gradient";
import { onOrientationChange } from "@/core/platform/screen";
import { Icon } from "./Icon";
import { useInsets } from "./insets";
import { headerHeight } from "./phoneShape";
import { Text } from "./Text";
import { theme } from "./theme";

interface Point {
  x: number;
  y: number;
}

export interface HeaderGradient {
  colors: string[];
  start: Point;
  end: Point;
}

export interface NavigationHeaderProps {
  /** Used to go back. */
  navigation: { goBack(): void };
  navigationTitleItem?: ReactNode;
  /** A string goes beside the back arrow, an element replaces it, "" or null removes it. */
  navigationLeftItem?: ReactNode;
  navigationRightItem?: ReactNode;
  /** Shown as they are; elements among them handle their own presses. */
  navigationRightItems?: ReactNode[];
  backgroundColor?: string | HeaderGradient;
  /** The back arrow stays, dimmed, and can't be pressed. */
  leftDisabled?: boolean;
  onLeftClickHandler?: () => void;
  onRightClickHandler?: () => void;
  statusBarStyle?: "default" | "light-content" | "dark-content";
  themeStyle?: "default" | "light-content";
  titleItemTextStyle?: StyleProp<TextStyle>;
  itemTextStyle?: StyleProp<TextStyle>;
  rightTitleStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

/** The bar at the top of a screen, with the area behind the phone's status bar. */
export function NavigationHeader(props: NavigationHeaderProps) {
  const { backgroundColor = "#fff", statusBarStyle = "dark-content" } = props;
  const height = headerHeight(useInsets().top, useIsLandscape());
  const color = props.themeStyle === "default" ? "#3d4245" : "#222";
  const title = props.navigationTitleItem;
  const fill =
    typeof backgroundColor === "string"
      ? { backgroundColor }
      : gradient(backgroundColor.colors, direction(backgroundColor));

  return (
    <View style={[styles.header, { height }, fill, props.style]}>
      <StatusBar
        translucent
        barStyle={statusBarStyle}
        backgroundColor={statusBarColor(statusBarStyle)}
      />
      <View style={styles.row}>
        <View style={[StyleSheet.absoluteFill, styles.center]}>
          {isValidElement(title) || !title ? (
            title
          ) : (
            <Text
              numberOfLines={1}
              role="heading"
              style={[styles.title, { color }, props.titleItemTextStyle ?? styles.titleLook]}
            >
              {title}
            </Text>
          )}
        </View>
        <LeftItem {...props} textStyle={[styles.itemText, { color }, props.itemTextStyle]} />
        <RightItem
          {...props}
          textStyle={[
            styles.itemText,
            { color },
            props.itemTextStyle,
            props.rightTitleStyle ?? styles.rightLook,
          ]}
        />
      </View>
    </View>
  );
}

type ItemProps = NavigationHeaderProps & { textStyle: StyleProp<TextStyle> };

function LeftItem({ navigationLeftItem: item, textStyle, ...props }: ItemProps) {
  if (isValidElement(item)) return <View style={styles.leftWidget}>{item}</View>;
  if (item !== undefined && !item) return <View />;
  return (
    <Pressable
      role="button"
      aria-label={item ? `返回 ${item}` : "返回"}
      disabled={props.leftDisabled}
      style={({ pressed }) => [styles.left, (pressed || props.leftDisabled) && styles.pressed]}
      onPress={props.onLeftClickHandler ?? (() => props.navigation.goBack())}
    >
      <Icon name="left" size={26} color={theme.color.text} style={styles.arrow} />
      {item ? <Text style={textStyle}>{item}</Text> : null}
    </Pressable>
  );
}

function RightItem({ navigationRightItem: item, textStyle, ...props }: ItemProps) {
  const items = props.navigationRightItems;
  if (!isValidElement(item) && items?.length) {
    return (
      <View style={styles.rightItems}>
        {items.map((one, index) =>
          isValidElement(one) ? (
            // biome-ignore lint/suspicious/noArrayIndexKey: an item has no key but its index
            <View key={index}>{one}</View>
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: as above
            <Text key={index} style={[textStyle, styles.rightText]}>
              {one}
            </Text>
          ),
        )}
      </View>
    );
  }
  if (!item) return null;
  return (
    <Pressable
      role="button"
      style={({ pressed }) => [styles.right, pressed && styles.pressed]}
      onPress={props.onRightClickHandler}
    >
      {isValidElement(item) ? item : <Text style={textStyle}>{item}</Text>}
    </Pressable>
  );
}

/** False until the phone is turned while the header is mounted. */
function useIsLandscape(): boolean {
  const [isLandscape, setIsLandscape] = useState(false);
  useEffect(() => {
    let tick: ReturnType<typeof setTimeout> | undefined;
    const stop = onOrientationChange((turned) => {
      clearTimeout(tick);
      // The window has its new size a moment after the phone was turned.
      tick = setTimeout(() => {
        const { width, height } = Dimensions.get("window");
        setIsLandscape(turned && width > height);
      }, 0);
    });
    return () => {
      clearTimeout(tick);
      stop();
    };
  }, []);
  return isLandscape;
}

/** Before Android 6 the status bar's icons are always white, so they need a dark background. */
export function statusBarColor(style: string): string {
  const { os, apiLevel } = deviceInfo();
  return os === "android" && apiLevel < 23 && style === "dark-content" ? "#000" : "transparent";
}

/** The corner or edge that the gradient runs to. */
function direction({ start, end }: HeaderGradient): string {
  const vertical = end.y > start.y ? " bottom" : end.y < start.y ? " top" : "";
  const horizontal = end.x > start.x ? " right" : end.x < start.x ? " left" : "";
  return `to${vertical}${horizontal}`;
}

const styles = StyleSheet.create({
  header: { width: "100%", justifyContent: "flex-end" },
  row: { height: 44, flexDirection: "row", justifyContent: "space-between" },
  center: { alignItems: "center", justifyContent: "center", paddingHorizontal: 64 },
  title: { fontSize: 18, textAlign: "center" },
  titleLook: { fontSize: 19, fontWeight: "bold", color: "#222" },
  itemText: { fontSize: 15, paddingLeft: 2 },
  rightLook: { fontSize: 16, color: "#222" },
  leftWidget: { justifyContent: "center", paddingLeft: 20 },
  /** The arrow is 20 from the edge; the touch area extends 16 beyond it. */
  left: { flexDirection: "row", alignItems: "center", paddingLeft: 20, paddingRight: 16 },
  arrow: { width: 12 },
  right: { minWidth: 44, alignItems: "flex-end", justifyContent: "center", paddingHorizontal: 12 },
  rightItems: { flexDirection: "row", alignItems: "center" },
  rightText: { marginRight: 12 },
  pressed: { opacity: 0.5 },
});
