/** The filter panel's width; its grids fill it. */
export const PANEL_WIDTH = 300;
