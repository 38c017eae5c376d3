/** Colours of the chat that `theme` doesn't have. */
export const BLUE = "#1B78FE";
export const LIGHT_BLUE = "#E8F2FF";
export const AMBER = "#B9690E";
export const LIGHT_AMBER = "#FFF4E3";
export const GREY = "#6B7280";
