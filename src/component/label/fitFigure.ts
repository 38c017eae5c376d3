import { decimal } from "@/core/numbers/decimal";
import { fmtThousands } from "@/core/numbers/thousands";

/** Where a line may break: after a space or a "/", and before a Chinese unit. */
const BREAKS = /(?<=[\s/])|(?=[\u3400-\u9fff])/;

/** A number with its unit: "1,002.5 km", "12万元", "8元/件". The "k" of "7k3j" isn't a unit. */
const AMOUNT =
  /\d[\d.,]*\s?(?:[a-z]{1,6}(?![a-z\d])|[\u3400-\u9fff]{1,2}(?:\/[\u3400-\u9fff])?)?/gi;

/** Numbers, their units and punctuation only. Other text may be a name, a word or an item code. */
const isFigure = (text: string) => !/[a-z_\u3400-\u9fff]/i.test(text.replace(AMOUNT, ""));

/** Neither the phone nor the browser breaks a line in "12/30" by itself. */
const breakable = (text: string) => text.replaceAll("/", "/\u200b");

export const rounded = (text: string) =>
  text.replace(/(?<![\d.,])\d[\d,]*\.\d{3,}(?!\.?\d)/g, (number) => {
    const value = decimal.round(Number(number.replaceAll(",", "")), 2);
    return number.includes(",") ? fmtThousands(value) : String(value);
  });

const countOf = (signs: RegExp, text: string) => text.match(signs)?.length ?? 0;

/** The width in ems, by the widest font that the phone or the browser uses. */
export const widthOf = (text: string): number =>
  text.length -
  0.41 * countOf(/[\d¥]/g, text) -
  0.67 * countOf(/[\s.,:]/g, text) -
  0.6 * countOf(/[-/()]/g, text);

/** The smallest readable font size, for a figure whose normal size is `size`. */
export const leastSize = (size: number) => (size > 14 ? 13 : Math.min(size, 10));

interface Place {
  width: number;
  /** The figure's font size if there is room. */
  size: number;
  /** The font size of a unit that keeps its own. */
  unitSize?: number | undefined;
}

/** The font size at which every piece fits. The first `signs` characters are the figure's. */
function sizeFor(pieces: string[], signs: number, { width, size, unitSize }: Place): number {
  let left = unitSize ? signs : Number.POSITIVE_INFINITY;
  const sizes = pieces.map((piece) => {
    const own = piece.slice(0, left);
    left -= own.length;
    const room = width - widthOf(piece.slice(own.length)) * (unitSize ?? 0);
    return own ? Math.floor(room / widthOf(own)) : size;
  });
  return Math.max(1, Math.min(size, ...sizes));
}

const inOneLine = (figure: string, unit: string, place: Place) => ({
  figure,
  unit,
  size: sizeFor([figure + unit], figure.length, place),
  isBroken: false,
});

const inLines = (figure: string, unit: string, place: Place) => ({
  figure: breakable(figure),
  unit: breakable(unit),
  size: sizeFor((figure + unit).split(BREAKS), figure.length, place),
  isBroken: true,
});

/**
 * Fits a figure and its unit into the given width without cutting or breaking a number: smaller,
 * then in several lines, then rounded, and at last as small as it takes. Text that isn't a figure
 * stays as it is.
 */
export function fitFigure(figure: string, unit: string, place: Place) {
  const { width, size, unitSize = size } = place;
  const text = figure + unit;
  const isShort = text.length * Math.max(size, unitSize) <= width;
  const canStay = isShort || !/\d/.test(text) || !isFigure(figure);
  if (canStay) return { figure, unit, size, isBroken: false };

  const least = leastSize(size);
  const [shortFigure, shortUnit] = [rounded(figure), rounded(unit)];
  const smallest = inLines(shortFigure, shortUnit, place);
  const ways = [
    inOneLine(figure, unit, place),
    inLines(figure, unit, place),
    inOneLine(shortFigure, shortUnit, place),
  ];
  return ways.find((way) => way.size >= least) ?? smallest;
}
