import type { Ref } from "react";

/** Takes a chart's whole option as JSON. What is posted before the page has loaded is lost. */
export interface ChartHandle {
  postMessage(option: string): void;
}

export interface ChartPageProps {
  webRef: Ref<ChartHandle>;
  /** Called after every load, also when the system has reloaded the page. */
  onload: () => void;
  /** Android has ended the page's process: only a new page can show the chart again. */
  onGone: () => void;
  minHeight: number;
  /** What the chart shows, for a screen reader. */
  label: string;
}

/**
 * A page that holds one chart and can't load anything. Options arrive only as messages, so nothing
 * from the server becomes part of its HTML.
 */
export function chartDocument(library: string, minHeight: number): string {
  return `<!doctype html>
<html lang="zh-CN">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1.0">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline'; style-src 'unsafe-inline'; img-src data:">
<title>图表</title>
<style>
html, body, #chart { width: 100%; height: 100%; margin: 0; background: transparent; }
html { overflow: hidden; }
#chart { min-height: ${minHeight}px; }
</style>
</head>
<body>
<div id="chart"></div>
<script>${library}</script>
<script>
// Left to itself the library lays the legend over the labels of the lower axis.
var theme = { legend: { top: 0, bottom: null } };
var chart = echarts.init(document.getElementById("chart"), theme, { renderer: "svg" });
function draw(message) { chart.setOption(JSON.parse(message.data), true); }
// Android's web view delivers to the document, everything else to the window.
window.addEventListener("message", draw);
document.addEventListener("message", draw);
function fit() { chart.resize(); }
window.addEventListener("resize", fit);
// A page that loads while hidden gets its size later, and without a "resize" event.
if (window.ResizeObserver) new ResizeObserver(fit).observe(document.body);
</script>
</body>
</html>`;
}
