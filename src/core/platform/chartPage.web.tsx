/*
 * Shows the chart document in a sandboxed iframe and gives the parent a handle whose messages go
 * to that iframe's window.
 */
import library from "echarts/dist/echarts.common.min.js?raw";
import { useImperativeHandle, useMemo, useRef } from "react";
import { type ChartPageProps, chartDocument } from "./chartDocument";

export function ChartPage({ webRef, onload, minHeight, label }: ChartPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  useImperativeHandle(webRef, () => ({
    // A sandboxed page has no origin that could be given here as the target.
    postMessage: (text) => frame.current?.contentWindow?.postMessage(text, "*"),
  }));
  // The memo spares building the long string, library included, on every render; a changed
  // minHeight gives a new document and so a reload.
  const page = useMemo(() => chartDocument(library, minHeight), [minHeight]);
  return (
    <iframe
      ref={frame}
      srcDoc={page}
      sandbox="allow-scripts"
      title={label}
      style={{ width: "100%", height: "100%", border: 0 }}
      onLoad={onload}
    />
  );
}
