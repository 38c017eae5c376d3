/** The value, kept between the two limits. Where they cross, the upper one holds. */
export const clamp = (value: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, value));
