import { type Fields, Malformed } from "../../call";
import { type Product, productSystems, products } from "../dictionaries";
import type { World } from "../world";
import { factsOf } from "./facts";
import type { Order, RenewalDue } from "./records";
import { chosenId, type Selection, select } from "./select";

/** A row of the product sales: a product line or one product. */
export interface Dimension {
  id: number;
  name: string;
  covers(product: Product): boolean;
}

const LINES: Dimension[] = productSystems().map(({ sysTypeBit, sysTypeName }) => ({
  id: sysTypeBit,
  name: sysTypeName,
  covers: (product) => product.sysTypeBit === sysTypeBit,
}));

const PRODUCTS: Dimension[] = products.map(({ devType, shortName }) => ({
  id: devType,
  name: shortName,
  covers: (product) => product.devType === devType,
}));

/** The rows that a request's `statType` asks for. */
export function dimensionsOf(fields: Fields): Dimension[] {
  const found = [LINES, PRODUCTS][chosenId(fields, "statType") ?? -1];
  if (!found) throw new Malformed("statType: 0 or 1 expected");
  return found;
}

/** The row that a request's `statDimensionId` names. */
export function dimensionOf(fields: Fields): Dimension {
  const found = dimensionsOf(fields).find(({ id }) => id === chosenId(fields, "statDimensionId"));
  if (!found) throw new Malformed("statDimensionId: unknown");
  return found;
}

type Sales = [newCustomers: Order[], oldCustomers: Order[], due: RenewalDue[], renewed: Order[]];

/** The records behind the four amounts of a row; `detType` is the index of one. */
export function salesBehind(world: World, selection: Selection, dimension?: Dimension): Sales {
  const isCovered = ({ product }: { product: Product }) => dimension?.covers(product) ?? true;
  const orders = select(factsOf(world).orders, selection).filter(isCovered);
  const ofKind = (kind: Order["kind"]) => orders.filter((one) => one.kind === kind);
  const due = select(factsOf(world).renewalsDue, selection).filter(isCovered);
  return [ofKind("first"), ofKind("addOn"), due, ofKind("renewal")];
}
