import { asList, asRows, asTextOrEmpty, maybe, text, withDefault } from "@/core/reading/answer";

const textOrEmpty = withDefault(maybe(text), "");

/** A field that is missing or of the wrong kind counts as empty. */
const readMaterials = asRows({
  productRef: asTextOrEmpty,
  title: textOrEmpty,
  facts: asList(text),
  text: textOrEmpty,
  imageUrls: asList(text),
  issues: asRows({ code: textOrEmpty, message: textOrEmpty }),
});

type Material = ReturnType<typeof readMaterials>[number];

export interface PresentedProduct {
  productRef: string;
  title: string;
  /** What is copied for the customer. */
  text: string;
  /** What the employee reads. */
  body: string;
  imageUrls: string[];
  issues: { code: string; message: string }[];
}

/** One card for each product, however often it was bought, with nothing on it twice. */
export function presentMaterials(materials: unknown[]): PresentedProduct[] {
  const items = readMaterials(materials);
  const products = new Set(items.map((item) => item.productRef));
  return [...products].map((productRef) => ({
    productRef,
    ...present(items.filter((item) => item.productRef === productRef)),
  }));
}

const distinct = (texts: string[]) => [...new Set(texts.map((one) => one.trim()).filter(Boolean))];
const linesOf = (texts: string[]) => distinct(texts.flatMap((one) => one.split(/\r?\n/)));

function present(items: Material[]): Omit<PresentedProduct, "productRef"> {
  const titles = distinct(items.map((item) => item.title));
  const [base = ""] = titles;
  const facts = linesOf(items.flatMap((item) => item.facts));
  const lines = linesOf(items.map((item) => item.text));
  // Many products have their style number for a title, and repeat it with this label.
  const styleLabel = `款号：${base}`;
  const title = base && [...facts, ...lines].includes(styleLabel) ? styleLabel : base;
  const sent = lines.includes(styleLabel) ? lines.filter((line) => line !== base) : lines;
  const shown = distinct([...facts, ...sent, ...titles]);
  const issues = items
    .flatMap((item) => item.issues)
    .map(({ code, message }) => ({ code, message: message.trim() }));
  return {
    title,
    text: sent.join("\n"),
    body: shown.filter((line) => line !== title && line !== base).join("\n"),
    imageUrls: distinct(items.flatMap((item) => item.imageUrls)),
    issues: [...new Map(issues.map((issue) => [JSON.stringify(issue), issue])).values()],
  };
}
