/*
 * Shows a tile for each picture id, with a button to remove it, and an add tile while there are
 * fewer than the maximum. Nothing is stored here: adding and removing both build a new list from
 * `valueId` and report it as one joined string. The tiles change only when the owner passes the
 * new ids back in.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { useImageUpload } from "@/component/form/image/useImageUpload";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { hideKeyboard } from "@/core/platform/keyboard";
import { Picture } from "../Picture";

/** What the add tile asks for. */
const PLACEHOLDERS = {
  add_img_placeholder: "添加图片",
  upload_screenshot_friends: "好友数截图",
  upload_screenshot_fans: "粉丝数截图",
};

interface SelectImageItemProps {
  /**
   * Without `maxImgNum` the field takes one picture. `key` is handed back unchanged as the first
   * argument of `callBack`.
   */
  itemData: { maxImgNum?: number; key?: string; caption?: string };
  /** Document ids. */
  valueId?: string[] | undefined;
  placeholder?: keyof typeof PLACEHOLDERS;
  /** Gets the ids joined by ",", or "" when the last picture was removed. */
  callBack(key: string | undefined, value: string): void;
  directSelect?: boolean;
  /**
   * Stops both adding and removing; the pictures stay visible.
   */
  disabled?: boolean | undefined;
}

/** Uploaded pictures and a tile to add more. The owner keeps the ids. */
export function SelectImageItem(props: SelectImageItemProps) {
  const { valueId: ids = [], placeholder = "add_img_placeholder", directSelect, disabled } = props;
  const { maxImgNum: max = 1, key, caption } = props.itemData;
  // The report is the complete list, not the change: removing "b" from "a", "b", "c" gives "a,c".
  // Removal compares ids, so an id that is there twice loses both its tiles at once.
  const report = (changed: string[]) => props.callBack(key, changed.join(","));
  const add = useImageUpload({ ids, max, directSelect, onChange: report });

  return (
    <View>
      {caption ? <Text style={styles.caption}>{caption}</Text> : null}
      <View style={styles.tiles}>
        {ids.map((id, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: an id may be there twice
          <View key={index}>
            <Image source={getHttpImgUrl(id, true)} aria-label="截图" style={styles.tile} />
            <Pressable
              role="button"
              aria-label="删除截图"
              disabled={disabled}
              style={styles.remove}
              onPress={() => report(ids.filter((other) => other !== id))}
            >
              <Picture name="delete_img" size={20} />
            </Pressable>
          </View>
        ))}
        {ids.length < max && (
          <Pressable
            role="button"
            disabled={disabled}
            style={[styles.tile, styles.add]}
            onPress={() => {
              // The keyboard has to go first, or it could stay up over the choice of pictures.
              hideKeyboard();
              add();
            }}
          >
            <Picture name="digital_add" size={22} />
            <Text style={styles.hint}>{PLACEHOLDERS[placeholder]}</Text>
          </Pressable>
        )}
      </View>
    </View>
  );
}

/**
 * The remove button is 44 by 44 to be easy to hit, though its picture is only 20. The offsets of
 * -8 move it past the corner of the tile, and `flex-end` keeps the picture at that corner.
 */
const styles = StyleSheet.create({
  caption: { marginBottom: 8, fontSize: 13, color: colors.fontLabel },
  tiles: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  tile: { width: 80, height: 80, borderRadius: 4 },
  add: {
    alignItems: "center",
    justifyContent: "center",
    gap: 8,
    borderWidth: 1,
    borderStyle: "dashed",
    borderColor: colors.borderE0,
    backgroundColor: colors.bgF7,
  },
  hint: { fontSize: 11, color: colors.fontLabel },
  remove: {
    position: "absolute",
    top: -8,
    right: -8,
    width: 44,
    height: 44,
    alignItems: "flex-end",
  },
});
