import { useState } from "react";
import {
  Image as NativeImage,
  type ImageProps as NativeImageProps,
  StyleSheet,
  View,
} from "react-native";
import { theme } from "./theme";

interface ImageProps extends Omit<NativeImageProps, "source"> {
  /** An address, or a picture that ships with the app. */
  source: NativeImageProps["source"] | string | undefined;
}

/** A picture; while it can't be had, a quiet area keeps its place. */
export function Image({ source, style, ...props }: ImageProps) {
  const [failed, setFailed] = useState<ImageProps["source"]>();
  if (!source || failed === source) {
    return <View style={[styles.missing, StyleSheet.flatten(style) as object]} />;
  }
  return (
    <NativeImage
      {...props}
      style={style}
      source={typeof source === "string" ? { uri: source } : source}
      onError={(event) => {
        setFailed(source);
        props.onError?.(event);
      }}
    />
  );
}

const styles = StyleSheet.create({ missing: { backgroundColor: theme.color.line } });
