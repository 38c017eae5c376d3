export interface ResizeOptions {
  /** Pixels of the frame that the picture is fitted into. */
  maxWidth: number;
  maxHeight: number;
  /** JPEG quality, 0 to 100. `uploadImage` takes a fraction. */
  quality: number;
}

interface Size {
  width: number;
  height: number;
}

/** The size of a picture fitted into a frame; a smaller picture keeps its own. */
export function fittedSize({ width, height }: Size, { maxWidth, maxHeight }: ResizeOptions): Size {
  const scale = Math.min(1, maxWidth / width, maxHeight / height);
  return { width: Math.round(width * scale), height: Math.round(height * scale) };
}
