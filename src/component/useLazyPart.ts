import { useEffect, useState } from "react";
import { logFailure } from "@/core/log/failure";
import { toast } from "@/core/look/toast";

/**
 * A sheet whose code is loaded when it is first wanted; undefined until it has loaded. On a
 * failure, `onFailure` has to reset `isWanted`, so that the next press tries again.
 *
 *     const loadSheet = () => import("./NoteSheet").then((file) => file.NoteSheet);
 *     const NoteSheet = useLazyPart(loadSheet, isOpen, close);
 */
export function useLazyPart<Part>(
  load: () => Promise<Part>,
  isWanted: boolean,
  onFailure: () => void,
): Part | undefined {
  const [part, setPart] = useState<Part>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: one load each time that it is wanted
  useEffect(() => {
    if (!isWanted || part) return;
    load().then(
      (loaded) => setPart(() => loaded),
      (error) => {
        logFailure("loading a sheet", error);
        toast.show("加载失败，请重试");
        onFailure();
      },
    );
  }, [isWanted]);
  return part;
}
