import { useState } from "react";
import {
  Image as NativeImage,
  type ImageProps as NativeImageProps,
  StyleSheet,
  View,
} from "react-native";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { theme } from "./theme";

interface ImageProps extends Omit<NativeImageProps, "source"> {
  /** An address, or a picture that ships with the app. */
  source: NativeImageProps["source"] | string | undefined;
}

/** A picture; if it is missing or fails to load, a plain grey area takes its place. */
export function Image({ source, style, ...props }: ImageProps) {
  const [failed, setFailed] = useState<ImageProps["source"]>();
  if (!source || failed === source) {
    return <View style={[styles.missing, StyleSheet.flatten(style) as object]} />;
  }
  return (
    <NativeImage
      {...props}
      style={style}
      source={fetchable(source)}
      onError={(event) => {
        setFailed(source);
        props.onError?.(event);
      }}
    />
  );
}

function fetchable(source: NonNullable<ImageProps["source"]>) {
  if (typeof source === "string") return { uri: fetchAddress(source) };
  const isAddress = typeof source === "object" && "uri" in source;
  return isAddress && source.uri ? { ...source, uri: fetchAddress(source.uri) } : source;
}

const styles = StyleSheet.create({ missing: { backgroundColor: theme.color.line } });
