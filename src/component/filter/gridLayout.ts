/** The filter panel's width; its grids fill it. */
export const PANEL_WIDTH = 300;

export interface GridContainer {
  width?: number;
  padding?: number;
  paddingLeft?: number;
  paddingRight?: number;
}

/** The size and margins of a cell in a grid of fixed columns. Cells are square unless set otherwise. */
export function cellLayout(
  position: number,
  columns: number,
  margin: number,
  container: GridContainer,
  windowWidth: number,
  themeSpacing: number,
) {
  const { width = windowWidth, padding = themeSpacing } = container;
  const { paddingLeft = padding, paddingRight = padding } = container;
  const size = (width - (columns - 1) * margin - paddingLeft - paddingRight) / columns;
  return {
    width: size,
    height: size,
    marginLeft: position % columns === 0 ? 0 : margin - 1,
    marginTop: position < columns ? 0 : margin,
  };
}
