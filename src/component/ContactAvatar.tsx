import { useState } from "react";
import placeholder from "@/resource/contacts/default_avatar.png";
import { Image } from "./Image";

interface ContactAvatarProps {
  uri: string | undefined;
  size: number;
  /** A circle without it. */
  radius?: number;
}

/** A contact's picture, or the placeholder when there is none or it can't be had. */
export function ContactAvatar({ uri, size, radius = size / 2 }: ContactAvatarProps) {
  // The address and not a flag: a list uses the row again for another contact.
  const [failed, setFailed] = useState<string>();
  return (
    <Image
      aria-hidden
      source={uri && uri !== failed ? uri : placeholder}
      style={{ width: size, height: size, borderRadius: radius }}
      onError={() => setFailed(uri)}
    />
  );
}
