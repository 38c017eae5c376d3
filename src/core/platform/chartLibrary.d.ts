/** The phone's bundler turns this file into a string (`scripts/libraryAsText.cjs`). */
declare module "echarts/dist/echarts.common.min.js" {
  const source: string;
  export default source;
}

declare module "echarts/dist/echarts.common.min.js?raw" {
  const source: string;
  export default source;
}
