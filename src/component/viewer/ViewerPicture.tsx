/*
 * Draws one picture of a viewer and lays a spinner or a failure text over it until it has loaded.
 * SharpPicture's load and error callbacks drive that state. A successful load also asks for the
 * picture's own size and hands it to the parent through `onSize`.
 */
import { useState } from "react";
import { ActivityIndicator, Image, StyleSheet, View } from "react-native";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { Text } from "../Text";
import type { Size } from "./panZoom";
import { SharpPicture } from "./SharpPicture";

interface ViewerPictureProps {
  url: string;
  style: object;
  size: Size | undefined;
  onSize: (size: Size) => void;
}

/** A viewer's picture, which also shows that it is loading or has failed. */
export function ViewerPicture({ url, style, size, onSize }: ViewerPictureProps) {
  const uri = fetchAddress(url);
  const [state, setState] = useState<"loading" | "loaded" | "failed">("loading");
  return (
    <>
      <SharpPicture
        uri={uri}
        size={size}
        resizeMode="contain"
        style={style}
        onLoad={() => {
          setState("loaded");
          // The size is asked for only after the picture has loaded. If that fails, the picture
          // stays visible and `onSize` just isn't called.
          Image.getSize(
            uri,
            (width, height) => onSize({ width, height }),
            () => {},
          );
        }}
        onError={() => setState("failed")}
      />
      {state !== "loaded" && (
        <View style={[StyleSheet.absoluteFill, styles.state]}>
          {state === "loading" ? (
            <ActivityIndicator size="large" color="#fff" />
          ) : (
            <Text style={styles.failed}>图片加载失败</Text>
          )}
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  state: { alignItems: "center", justifyContent: "center", pointerEvents: "none" },
  failed: { fontSize: 14, color: "#fff" },
});
