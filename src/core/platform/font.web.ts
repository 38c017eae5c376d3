export const TEXT_FONT = "Roboto, system-ui, 'Noto Sans CJK SC', 'PingFang SC', sans-serif";
