import { useState } from "react";
import placeholder from "@/resource/contacts/default_avatar.png";
import { Image } from "./Image";

interface ContactAvatarProps {
  uri: string | undefined;
  size: number;
  /** By default a circle. */
  radius?: number;
}

/** A contact's picture, or the placeholder when there is none or it fails to load. */
export function ContactAvatar({ uri, size, radius = size / 2 }: ContactAvatarProps) {
  // The address, not a flag: a list may reuse the row for another contact.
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
