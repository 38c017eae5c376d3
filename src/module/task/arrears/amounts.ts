export const NO_AMOUNT = "--";

const WAN = 10_000;
const YI = 100_000_000;
const HALF_A_FEN = 0.005;

interface ShownAmount {
  text: string;
  unit: "元" | "万元" | "亿元" | "";
  /** The exact amount in 元. */
  fullText: string;
  abbreviated: boolean;
}

export function formatExactAmount(value: unknown): string {
  if (typeof value !== "number" || !Number.isFinite(value)) return NO_AMOUNT;
  return Number.isInteger(value) ? String(value) : value.toFixed(2);
}

const inUnitsOf = (divisor: number, value: number) => Number((value / divisor).toFixed(2));

/** An amount in a unit that keeps it short, with "≈" if rounding changed it by over half a fen. */
export function formatArrearsAmount(value: number | undefined): ShownAmount {
  const fullText = formatExactAmount(value);
  if (value === undefined || fullText === NO_AMOUNT) {
    return { text: NO_AMOUNT, unit: "", fullText, abbreviated: false };
  }
  if (Math.abs(value) < WAN) return { text: fullText, unit: "元", fullText, abbreviated: false };

  // Decided after the rounding, so that nothing reads "10000 万元".
  const divisor = inUnitsOf(WAN, Math.abs(value)) >= WAN ? YI : WAN;
  const scaled = inUnitsOf(divisor, value);
  const about = Math.abs(scaled * divisor - value) > HALF_A_FEN ? "≈" : "";
  const unit = divisor === YI ? "亿元" : "万元";
  return { text: `${about}${scaled}`, unit, fullText, abbreviated: true };
}
