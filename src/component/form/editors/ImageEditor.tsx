import { useRef } from "react";
import { Image, Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/colors";
import { envConfig } from "@/core/config";
import { getHttpImgUrl } from "@/core/data";
import { failureText } from "@/core/failureText";
import { LatestLoads } from "@/core/latest";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { toast } from "@/core/toast";
import { Icon } from "../../Icon";
import { useOwned } from "../../useOwned";
import { type Chosen, ImageChooser } from "../image/ImageChooser";
import { ImageUploader } from "../image/ImageUploader";
import type { FormRowProps } from "../types";

const SIZE = 500;

/** Stored pictures with their thumbnails, and a tile to add more. */
export function ImageEditor({ item, valueId, callBack, onPreviewImage }: FormRowProps) {
  const ids = Array.isArray(valueId) ? (valueId as string[]) : [];
  const { key, max = 1 } = item;
  const latest = useRef({ ids, callBack });
  latest.current = { ids, callBack };

  const change = (changed: string[]) => latest.current.callBack(key, changed, changed);
  const addIds = (added: string[]) => change([...latest.current.ids, ...added].slice(0, max));

  const uploads = useOwned(() => new LatestLoads());
  const upload = async (chosen: Chosen) => {
    const load = uploads.join();
    try {
      const paths = [chosen].flat().map(({ path }) => path);
      const added = await load.underToast(uploadAll(paths), "上传中");
      if (!load.late) addIds(added);
    } catch (error) {
      if (!load.late) toast.show(failureText(error, "上传失败"));
    }
  };
  const room = max - ids.length;
  const add = () =>
    ImageChooser.chooseImage(
      { width: SIZE, height: SIZE, multiple: room > 1, maxFiles: room },
      upload,
    );

  return (
    <View style={styles.images}>
      {ids.map((id, index) => {
        const url = getHttpImgUrl(id, true);
        return (
          <View key={id}>
            <Pressable
              accessibilityRole="imagebutton"
              accessibilityLabel={`查看图片${index + 1}`}
              disabled={!onPreviewImage}
              onPress={() => onPreviewImage?.(url)}
            >
              <Image source={{ uri: fetchAddress(url) }} style={styles.image} />
            </Pressable>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`删除图片${index + 1}`}
              style={styles.remove}
              onPress={() => change(ids.filter((other) => other !== id))}
            >
              <Icon name="clear" size={18} color={colors.fontGray} />
            </Pressable>
          </View>
        );
      })}
      {room > 0 && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="添加图片"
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

/** All ids, or the first failure: a part of the choice isn't added. */
async function uploadAll(paths: string[]): Promise<string[]> {
  const { imageUrls } = envConfig;
  const [only] = paths;
  if (paths.length !== 1 || only === undefined) {
    return Promise.all(paths.map((path) => ImageUploader.newUploadFilePromise(path, imageUrls)));
  }
  return new Promise((resolve, reject) => {
    ImageUploader.newUploadFile(only, imageUrls, (...[stored, outcome]) =>
      stored ? resolve([outcome]) : reject(outcome),
    );
  });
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
