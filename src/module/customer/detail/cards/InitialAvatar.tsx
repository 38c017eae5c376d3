/*
 * Draws a picture of fixed size and changes to a coloured square with a letter once loading it
 * reports an error. The change goes through state, so the error itself causes the new render.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { gradient } from "@/core/platform/gradient";
import { initialOf } from "./initial";

interface InitialAvatarProps {
  name?: string | undefined;
  avatar?: string | undefined;
  /**
   * The letter's size follows from it: 52 × 0.42 is 21.84, rounded to 22.
   */
  size?: number;
  radius?: number;
}

/** The contact's picture, or the name's first character when there is none or it fails to load. */
export function InitialAvatar({ name, avatar, size = 52, radius = 16 }: InitialAvatarProps) {
  const [hasFailed, setFailed] = useState(false);
  // Shared by picture and square, so that the layout doesn't move when one replaces the other.
  const shape = { width: size, height: size, borderRadius: radius };
  if (avatar && !hasFailed) {
    return <Image aria-hidden source={avatar} style={shape} onError={() => setFailed(true)} />;
  }
  const { letter, colors } = initialOf(name);
  return (
    <View aria-hidden style={[styles.square, shape, gradient(colors, "to bottom right")]}>
      <Text style={[styles.letter, { fontSize: Math.round(size * 0.42) }]}>{letter}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  square: { alignItems: "center", justifyContent: "center" },
  letter: { fontWeight: "700", color: "#fff" },
});
