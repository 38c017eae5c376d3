/*
 * Shows a row's stored picture ids as a wrapping strip of thumbnails, followed by an add tile
 * while there is room. The ids stay with the caller, and no copy is kept here. Removing a picture
 * and finishing an upload both go through one function, which reports the complete new list, so
 * the strip changes only when the caller passes that list back in.
 */
import { Image, Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { Icon } from "../../Icon";
import { useImageUpload } from "../image/useImageUpload";
import type { FormRowProps } from "../types";

/** Stored pictures with their thumbnails, and a tile to add more. */
export function ImageEditor({ item, valueId, callBack, onPreviewImage }: FormRowProps) {
  // Anything but an array, such as undefined or an empty string, counts as no pictures. The cast
  // doesn't check the elements.
  const ids = Array.isArray(valueId) ? (valueId as string[]) : [];
  // A row without a limit holds one picture, so the add tile goes away after the first.
  const { key, max = 1 } = item;
  // Pictures have no separate text, so the ids are passed as both stored value and shown value.
  const change = (changed: string[]) => callBack(key, changed, changed);
  const add = useImageUpload({ ids, max, onChange: change });

  return (
    <View style={styles.images}>
      {ids.map((id, index) => {
        // The preview gets this address as it is, while the thumbnail loads it through
        // fetchAddress.
        const url = getHttpImgUrl(id, true);
        // The id is the React key, and removal filters by id, so an id listed twice would clash as
        // a key and lose both entries at once.
        return (
          <View key={id}>
            <Pressable
              role="button"
              aria-label={`查看图片${index + 1}`}
              disabled={!onPreviewImage}
              onPress={() => onPreviewImage?.(url)}
            >
              <Image source={{ uri: fetchAddress(url) }} style={styles.image} />
            </Pressable>
            <Pressable
              role="button"
              aria-label={`删除图片${index + 1}`}
              style={styles.remove}
              onPress={() => change(ids.filter((other) => other !== id))}
            >
              <Icon name="clear" size={18} color={colors.fontGray} />
            </Pressable>
          </View>
        );
      })}
      {ids.length < max && (
        <Pressable
          role="button"
          aria-label="添加图片"
          style={[styles.image, styles.add]}
          onPress={add}
        >
          <View style={styles.stroke} />
          <View style={[styles.stroke, styles.upright]} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  images: { flex: 1, flexDirection: "row", flexWrap: "wrap", gap: 14, paddingVertical: 12 },
  image: { width: 68, height: 68, borderRadius: 6, backgroundColor: colors.bgF7 },
  remove: {
    position: "absolute",
    top: -18,
    right: -18,
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
  },
  add: { alignItems: "center", justifyContent: "center" },
  stroke: { position: "absolute", width: 24, height: 2, backgroundColor: colors.fontGray },
  upright: { transform: [{ rotate: "90deg" }] },
});
