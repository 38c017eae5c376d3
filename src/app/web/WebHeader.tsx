import { Image, Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Icon } from "@/component/Icon";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { WebScreenStore } from "./WebScreenStore";

interface WebHeaderProps {
  page: WebScreenStore;
  title: string;
}

/** Its arrow steps back in the page first; "关闭" leaves the page at once. */
export function WebHeader({ page, title }: WebHeaderProps) {
  const { navBgColor, showCloseBtn, rightNav } = page.params;
  // The title stands in the middle and ends where the wider side begins.
  const paddingHorizontal = Math.max(showCloseBtn ? CLOSE_WIDTH : 0, (rightNav.length - 1) * 50);
  return (
    <NavigationHeader
      navigation={page.navigation}
      backgroundColor={navBgColor}
      themeStyle="default"
      navigationTitleItem={title}
      titleItemTextStyle={[styles.title, { paddingHorizontal }]}
      navigationLeftItem={
        <View style={styles.left}>
          <Pressable
            role="button"
            aria-label="返回"
            style={({ pressed }) => [styles.back, pressed && styles.pressed]}
            onPress={page.onBack}
          >
            <Icon name="left" size={26} color={theme.color.text} style={styles.arrow} />
          </Pressable>
          {showCloseBtn && (
            <Pressable
              role="button"
              style={({ pressed }) => [styles.close, pressed && styles.pressed]}
              onPress={page.closeByUser}
            >
              <Text style={styles.closeText}>关闭</Text>
            </Pressable>
          )}
        </View>
      }
      navigationRightItems={rightNav.map((item, index) => (
        <Pressable
          // biome-ignore lint/suspicious/noArrayIndexKey: an icon has no other name than its place
          key={index}
          role="button"
          aria-label="分享"
          style={({ pressed }) => [styles.right, pressed && styles.pressed]}
          onPress={() => page.pressRightNav(item)}
        >
          <Image source={item.iconPath} style={styles.icon} />
        </Pressable>
      ))}
    />
  );
}

const CLOSE_WIDTH = 24;

const styles = StyleSheet.create({
  title: { fontSize: 19, fontWeight: "bold", color: "#222" },
  left: { flexDirection: "row", alignItems: "center" },
  /** The arrow is 20 from the edge, and the touch area reaches to the edge. */
  back: { ...reach(9, 16), paddingLeft: 20, marginLeft: -20 },
  arrow: { width: 12 },
  close: { ...reach(12, 7), marginLeft: 8 },
  closeText: { fontSize: 15, color: theme.color.text },
  right: { ...reach(7, 7), marginRight: 13 },
  icon: { width: 30, height: 30 },
  pressed: { opacity: 0.5 },
});
