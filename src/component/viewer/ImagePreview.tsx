/*
 * Shows one picture in an overlay, with buttons to close it and to download it. The picture is
 * measured first, and the result picks what is drawn: a spinner, a retry button, a scrolling image
 * or, for very tall pictures on Android, a web page. A successful download closes the preview
 * through the same callback as the close button.
 */
import { lazy, Suspense, useEffect, useRef, useState } from "react";
import {
  ActivityIndicator,
  Image,
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
} from "react-native";
import { toast } from "@/core/look/toast";
import { deviceInfo } from "@/core/platform/device";
import { fetchAddress } from "@/core/platform/fetchAddress";
import { failureText } from "@/core/reading/failureText";
import { systemAlert } from "../alert/AppAlert";
import { useClearArea } from "../insets";
import { OverlayLayer } from "../overlay/OverlayLayer";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { useOneRun } from "../useOneRun";
import type { Size } from "./panZoom";
import { picturePage } from "./picturePage";
import { SharpPicture } from "./SharpPicture";
import { savePicture } from "./savePicture";
import { ViewerButton, viewerButtonsStyle } from "./ViewerButton";

/**
 * `lazy` needs a default export, so the named one is wrapped. The module is loaded only when a
 * picture first needs the page.
 */
const StaticPage = lazy(async () => {
  const { StaticPage } = await import("@/core/platform/staticPage");
  return { default: StaticPage };
});

interface ImagePreviewProps {
  imageUrl: string;
  visible: boolean;
  downloadable?: boolean;
  onClose: () => void;
}

/** One picture at the full width of the screen; a tall one scrolls. */
export function ImagePreview({ visible, ...props }: ImagePreviewProps) {
  // The key remounts everything for a new address, so no size or running download carries over
  // from the picture before.
  return visible ? <Preview key={props.imageUrl} {...props} /> : null;
}

/** Android can't draw a picture of this height or more in one piece. */
const TALLEST = 4096;

function Preview({ imageUrl, downloadable = true, onClose }: Omit<ImagePreviewProps, "visible">) {
  return (
    <OverlayLayer onBack={onClose}>
      <View
        role="dialog"
        aria-label="图片预览"
        style={[StyleSheet.absoluteFill, styles.background]}
      >
        <Picture url={fetchAddress(imageUrl)} />
        <View pointerEvents="box-none" style={useClearArea()}>
          <View style={viewerButtonsStyle}>
            <ViewerButton text="关闭" onPress={onClose} />
            {downloadable && <DownloadButton url={imageUrl} onSaved={onClose} />}
          </View>
        </View>
      </View>
    </OverlayLayer>
  );
}

function Picture({ url }: { url: string }) {
  const { width } = useWindowDimensions();
  const [size, setSize] = useState<Size | "failed">();
  // Also the retry: clearing the size brings the spinner back and, after a failed page, unmounts
  // it until the picture has been measured anew.
  const measure = () => {
    setSize(undefined);
    Image.getSize(
      url,
      (pictureWidth, pictureHeight) => setSize({ width: pictureWidth, height: pictureHeight }),
      () => setSize("failed"),
    );
  };
  useEffect(measure, [url]);

  if (size === undefined) return <ActivityIndicator size="large" color="#fff" />;
  if (size === "failed") {
    return (
      <Pressable role="button" style={styles.retry} onPress={measure}>
        <Text style={styles.retryText}>图片加载失败，点击重试</Text>
      </Pressable>
    );
  }
  // The height that keeps the proportions at full width: 1000 × 3000 on a screen 400 wide gives
  // 1200 and scrolls, while 1000 × 11000 gives 4400 and takes the page on Android.
  const height = width * (size.height / size.width);
  if (height >= TALLEST && deviceInfo().os === "android") {
    return (
      <Suspense fallback={<ActivityIndicator size="large" color="#fff" />}>
        <StaticPage html={picturePage(url)} style={styles.page} onGone={() => setSize("failed")} />
      </Suspense>
    );
  }
  // "stretch" doesn't distort here, as the box already has the picture's proportions.
  return (
    <ScrollView style={styles.scroll} contentContainerStyle={styles.scrolled}>
      <SharpPicture uri={url} size={size} resizeMode="stretch" style={{ width, height }} />
    </ScrollView>
  );
}

function DownloadButton({ url, onSaved }: { url: string; onSaved: () => void }) {
  const [running, run] = useOneRun();
  const onView = useRef(true);
  useEffect(() => {
    // Set again because React can re-run the effect on a component that stays mounted, after the
    // cleanup has cleared it.
    onView.current = true;
    return () => {
      onView.current = false;
    };
  }, []);

  // Catches its own failures, since `run` would pass a rejection on to nobody. The toast and the
  // alerts appear even if the preview has been closed meanwhile.
  const save = async () => {
    try {
      if (await savePicture(url)) {
        // The owner may show another picture by now.
        if (onView.current) onSaved();
        toast.show("图片下载成功, 请前往相册查看！");
      } else {
        systemAlert("下载失败", "下载图片失败。");
      }
    } catch (error) {
      systemAlert("下载错误", `下载图片时发生错误：${failureText(error, "请重试")}`);
    }
  };
  return <ViewerButton text="下载" disabled={running} onPress={() => run(save)} />;
}

const styles = StyleSheet.create({
  background: {
    alignItems: "center",
    justifyContent: "center",
    backgroundColor: "rgba(0, 0, 0, 0.7)",
  },
  scroll: { width: "100%" },
  scrolled: { flexGrow: 1, justifyContent: "center" },
  page: { flex: 1, alignSelf: "stretch", backgroundColor: "transparent" },
  retry: { minHeight: 44, padding: 12, justifyContent: "center" },
  retryText: { fontSize: 14, color: "#fff" },
});
