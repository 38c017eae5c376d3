import { type CSSProperties, useEffect, useImperativeHandle, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import type { WebViewMessageEvent, WebViewNavigation } from "react-native-webview";
import type { WebPageProps } from "./types";

/** The window of a page, as far as the browser lets this app into it. */
type PageWindow = Window & typeof globalThis & { navigation?: Navigation };
interface Navigation extends EventTarget {
  canGoBack: boolean;
}

/** The channel that the phone's web view gives to every page. */
const CHANNEL = `window.ReactNativeWebView ??= {
  postMessage: (text) => parent.postMessage(String(text), "*"),
};`;

/**
 * A web page in a frame. The app can run scripts only in pages of its own origin, and only after
 * they have loaded: a page that has a message before then posts it to its parent window. Pages from
 * elsewhere are just shown.
 */
export function PlatformWebView({ ref, source, ...props }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(props);
  latest.current = props;
  /** Why the frame loads: the app opens its URL, the user goes back, or the page follows a link. */
  const cause = useRef<"app" | "back" | "page">("app");
  /** How many pages the user can go back. */
  const depth = useRef(0);
  const [state, setState] = useState<"loading" | "shown" | "failed">("loading");

  useImperativeHandle(ref, () => ({
    injectJavaScript: (script) => void pageIn(frame.current)?.eval(script),
    reload() {
      setState("loading");
      const page = pageIn(frame.current);
      cause.current = "app";
      if (page) page.location.reload();
      else if (frame.current) frame.current.src = source.uri;
    },
    goBack() {
      cause.current = "back";
      // The frame's pages and the app's own page share one history, and the app adds nothing to it.
      history.back();
    },
  }));

  useEffect(() => {
    const receive = ({ data, origin, source: sender }: MessageEvent) => {
      if (typeof data !== "string" || !sender || sender !== frame.current?.contentWindow) return;
      const event = { nativeEvent: { data, url: origin } } as WebViewMessageEvent;
      latest.current.onMessage?.(event);
    };
    window.addEventListener("message", receive);
    return () => window.removeEventListener("message", receive);
  }, []);

  const loaded = () => {
    const page = pageIn(frame.current);
    const failed = !page && cause.current === "app" && isOwn(source.uri);
    depth.current += { app: 0, back: -1, page: 1 }[cause.current];
    cause.current = "page";
    setState(failed ? "failed" : "shown");
    if (failed) {
      const details = { url: source.uri, code: -1, description: "page not reached" };
      latest.current.onError?.({ nativeEvent: details } as never);
      return;
    }
    const report = () => {
      const url = page?.location.href ?? "";
      const canGoBack = page?.navigation?.canGoBack ?? depth.current > 0;
      latest.current.onNavigationStateChange?.({ url, canGoBack } as WebViewNavigation);
    };
    report();
    page?.navigation?.addEventListener("currententrychange", () => {
      cause.current = "page";
      report();
    });
    const { injectedJavaScriptBeforeContentLoaded = "", injectedJavaScript = "" } = latest.current;
    for (const script of [CHANNEL, injectedJavaScriptBeforeContentLoaded, injectedJavaScript]) {
      page?.eval(script);
    }
  };

  return (
    <View style={[styles.page, props.style]}>
      <iframe ref={frame} src={source.uri} title="网页" style={frameStyle} onLoad={loaded} />
      {state === "loading" && props.startInLoadingState && (
        <View style={[StyleSheet.absoluteFill, styles.cover]}>
          <ActivityIndicator accessibilityLabel="加载中" />
        </View>
      )}
      {state === "failed" && (
        <View style={[StyleSheet.absoluteFill, styles.cover]}>
          {props.renderError?.(undefined, -1, "")}
        </View>
      )}
    </View>
  );
}

/** Nothing when the frame shows a page of another origin, or none at all. */
function pageIn(frame: HTMLIFrameElement | null): PageWindow | undefined {
  try {
    const page = frame?.contentWindow as PageWindow | null;
    return page?.document ? page : undefined;
  } catch {
    return undefined;
  }
}

const isOwn = (address: string): boolean => new URL(address, location.href).origin === origin;

const frameStyle: CSSProperties = { flex: 1, width: "100%", borderWidth: 0 };

const styles = StyleSheet.create({
  page: { flex: 1 },
  cover: { justifyContent: "center", backgroundColor: "#fff" },
});
