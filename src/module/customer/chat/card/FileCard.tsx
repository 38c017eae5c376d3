/*
 * Draws a chat file as one pressable card: its name, a line of facts, and a coloured tile that
 * bears its type. The `card` it is given decides whether the file can be opened; if not, the card
 * is dimmed and takes no press. A press calls `onOpen`, and `opening` comes back down as a prop to
 * lock the card and change its footer.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ChatIcon } from "../ChatIcon";
import { BLUE, GREY } from "../look";
import { common, type LayoutProps, OPENING } from "./layout";
import { FILE_UNAVAILABLE } from "./presentation";
import { extensionOf } from "./safeValues";

const PDF_RED = "#E5484D";

/** A file: the whole card opens it. */
export function FileCard({ card, opening, onOpen }: LayoutProps) {
  const { title, description, fileAvailable } = card;
  // Read from the shown title, so `报价.pdf` gives PDF. A name without an ending, such as the
  // default title, gives 文件.
  const type = extensionOf(title).toUpperCase() || "文件";
  // The footer says that already.
  const facts = !fileAvailable && description === FILE_UNAVAILABLE ? "" : description;
  // Availability outweighs type: a PDF that can't be opened gets the grey tile, not the red one.
  const look = fileAvailable
    ? { name: "打开文件", footer: "微信文件", tile: type === "PDF" ? PDF_RED : BLUE }
    : { name: FILE_UNAVAILABLE, footer: FILE_UNAVAILABLE, tile: GREY };
  return (
    <Pressable
      role="button"
      aria-label={`${look.name}：${title}`}
      disabled={!fileAvailable || opening}
      style={({ pressed }) => [common.card, (pressed || !fileAvailable) && common.pressed]}
      onPress={onOpen}
    >
      <View style={common.head}>
        <View style={common.texts}>
          <Text numberOfLines={2} style={common.title}>
            {title}
          </Text>
          <Text numberOfLines={1} style={common.small}>
            {facts || type}
          </Text>
        </View>
        <View style={[styles.tile, { backgroundColor: look.tile }]}>
          <ChatIcon name="document" size={20} color={theme.color.textOnAccent} />
          <Text numberOfLines={1} style={styles.type}>
            {type}
          </Text>
        </View>
      </View>
      <View style={common.footer}>
        <Text style={common.small}>{opening ? OPENING : look.footer}</Text>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  tile: { width: 44, height: 50, alignItems: "center", justifyContent: "center", borderRadius: 6 },
  type: { maxWidth: 40, fontSize: 10, fontWeight: "700", color: theme.color.textOnAccent },
});
