import type { ComponentType } from "react";

export interface SectionProps {
  onBack: () => void;
}

export interface GallerySection {
  /** Also used in the address: `/?gallery=浮层` opens the section directly. */
  title: string;
  load: () => Promise<ComponentType<SectionProps>>;
  /** It fills the screen itself, as a list does; others stand in a scrolling page. */
  fills?: boolean;
  /** It fills the screen and brings a header of its own, as a navigator does. */
  bare?: boolean;
}

/** One line for each family of components. */
export const sections: GallerySection[] = [
  { title: "浮层", load: () => import("./sections/Overlays").then((file) => file.Overlays) },
  { title: "表单面板", load: () => import("./sections/Sheets").then((file) => file.Sheets) },
  { title: "列表", load: () => import("./sections/Lists").then((file) => file.Lists), fills: true },
  {
    title: "长列表",
    load: () => import("./sections/LongList").then((file) => file.LongList),
    fills: true,
  },
  { title: "文字与按钮", load: () => import("./sections/Labels").then((file) => file.Labels) },
  {
    title: "Markdown",
    load: () => import("./sections/MarkdownTexts").then((file) => file.MarkdownTexts),
  },
  { title: "标签栏", load: () => import("./sections/Tabs").then((file) => file.TabBars) },
  { title: "日期", load: () => import("./sections/Calendars").then((file) => file.Calendars) },
  { title: "输入", load: () => import("./sections/Inputs").then((file) => file.Inputs) },
  { title: "录音与图片", load: () => import("./sections/Media").then((file) => file.Media) },
  {
    title: "选择与表单",
    load: () => import("./sections/Picking").then((file) => file.Picking),
    bare: true,
  },
  { title: "统计表格", load: () => import("./sections/Tables").then((file) => file.Tables) },
  {
    title: "长表格",
    load: () => import("./sections/Tables").then((file) => file.LongTable),
    fills: true,
  },
  {
    title: "统计卡片",
    load: () => import("./sections/StatisticsCards").then((file) => file.StatisticsCards),
  },
];
