// What the bar chart and the trend line share. Amounts are drawn in ten thousands.

const FAINT_LINE = { lineStyle: { color: "#F7F7F7" } };
const AXIS_LABEL = { fontSize: 9, color: "#999999" };

export const categoryAxis = (data: readonly string[]) => ({
  type: "category",
  data,
  axisTick: { show: false },
  axisLine: FAINT_LINE,
  axisLabel: AXIS_LABEL,
});

export const valueAxis = (formatter = "{value}") => ({
  type: "value",
  axisLine: { show: false },
  axisTick: { show: false },
  splitLine: FAINT_LINE,
  axisLabel: { ...AXIS_LABEL, formatter },
});

export const unitCaption = (left: string, top: string) => ({
  type: "text",
  left,
  top,
  style: { text: "单位：万元", fill: "#999", fontSize: 9 },
});
