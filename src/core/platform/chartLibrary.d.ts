/** The phone's bundler makes a text of this file (`scripts/libraryAsText.cjs`). */
declare module "echarts/dist/echarts.common.min.js" {
  const source: string;
  export default source;
}

declare module "echarts/dist/echarts.common.min.js?raw" {
  const source: string;
  export default source;
}
