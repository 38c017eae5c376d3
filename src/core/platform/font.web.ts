/**
 * Roboto comes first; the browser tries the others for characters that it lacks.
 */
export const TEXT_FONT = "Roboto, 'Noto Sans CJK SC', system-ui, 'PingFang SC', sans-serif";
