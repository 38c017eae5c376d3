// Arithmetic on a number's decimal digits: 0.1 plus 0.2 is 0.3, and 1.005 rounds to 1.01.

/** Moves the decimal point, which multiplying by a power of ten doesn't do exactly. */
function shift(value: number, places: number): number {
  const [digits, exponent = 0] = String(value).split("e");
  return Number(`${digits}e${Number(exponent) + places}`);
}

function decimalPlaces(value: number): number {
  const [digits = "", exponent = 0] = String(value).split("e");
  return Math.max(0, (digits.split(".")[1] ?? "").length - Number(exponent));
}

export const decimal = {
  /** Rounds halves away from zero. */
  round(value: number, places: number): number {
    const rounded = shift(Math.round(shift(Math.abs(value), places)), -places);
    return value < 0 ? -rounded : rounded;
  },

  plus(one: number, other: number): number {
    const places = Math.max(decimalPlaces(one), decimalPlaces(other));
    return shift(Math.round(shift(one, places) + shift(other, places)), -places);
  },

  times(...values: number[]): number {
    return values.reduce((product, value) => {
      const [first, second] = [decimalPlaces(product), decimalPlaces(value)];
      return shift(shift(product, first) * shift(value, second), -(first + second));
    }, 1);
  },
};
