/*
 * Turns an unknown bundle into a title, a tree of blocks and a footer, or throws one and the same
 * error for whatever does not fit. The fields are checked first; then the flat list of blocks is
 * linked into a tree through the ids in `children`. The display of each block is looked up by id
 * and checked by the block's type while the tree is built.
 */
import {
  anything,
  type Checked,
  isRecord,
  mismatch,
  oneOf,
  parse,
  record,
  rule,
  where,
  withDefault,
} from "@/core/reading/answer";
import { absentOr } from "../protocol";
import {
  type BlockType,
  DISPLAYS,
  type Display,
  listOf,
  REPORT_BLOCK_TYPES,
  text,
  texts,
} from "./blocks";

export const INVALID_REPORT = "报告内容暂不可展示，请重新打开原报告";

/**
 * A union with one member per block type, so that testing `type` also narrows `display`.
 */
export type BlockNode = {
  [Type in BlockType]: {
    id: string;
    type: Type;
    /** Only for a grid. */
    columns: number | undefined;
    display: Display<Type>;
    children: BlockNode[];
  };
}[BlockType];

export interface ReportModel {
  title: string;
  subtitle: string;
  blocks: BlockNode[];
  footer: string[];
}

/**
 * Counted from the roots at depth 0, so a tree has at most 21 levels.
 */
const DEEPEST = 20;

/**
 * Sections and grids must have a list of children, even if it is empty, and the other types must
 * not have one.
 */
const blockSpec = where(
  record({
    block_id: where(text, (id) => id !== ""),
    type: oneOf(REPORT_BLOCK_TYPES),
    children: absentOr(texts()),
    columns: anything,
  }),
  ({ type, children }) => (type === "section" || type === "grid") === (children !== undefined),
);
type BlockSpec = Checked<typeof blockSpec>;

const gridColumns = oneOf([1, 2, 3, 4]);

const bundleFields = record({
  schema_version: oneOf([1]),
  title: text,
  subtitle: withDefault(text, ""),
  spec: record({ blocks: listOf(blockSpec, 200) }),
  display: record({ blocks: rule(isRecord) }),
  footer: record({ lines: texts() }),
});

/** Each block has to be visited exactly once: no duplicate ids, second parents or cycles. */
function treeOf(specs: BlockSpec[], displays: Record<string, unknown>): BlockNode[] {
  // The blocks not visited yet. Repeated ids collapse into one entry, which makes the map smaller
  // than the list.
  const unmet = new Map(specs.map((spec) => [spec.block_id, spec]));
  if (unmet.size < specs.length) mismatch();

  function nodeOf(id: string, depth: number): BlockNode {
    const spec = unmet.get(id);
    // Ids come from outside, and "constructor" is a possible one.
    if (!spec || depth > DEEPEST || !Object.hasOwn(displays, id)) return mismatch();
    // Removed before the children are visited, so that a cycle or a second parent finds no spec
    // and is refused.
    unmet.delete(id);
    const { type, children = [] } = spec;
    return {
      id,
      type,
      columns: type === "grid" ? gridColumns(spec.columns) : undefined,
      display: DISPLAYS[type](displays[id]),
      children: children.map((child) => nodeOf(child, depth + 1)),
    } as BlockNode;
  }

  const childIds = new Set(specs.flatMap(({ children = [] }) => children));
  // The keys are copied before `nodeOf` starts deleting them, and the roots keep the order of the
  // list.
  const roots = [...unmet.keys()].filter((id) => !childIds.has(id)).map((id) => nodeOf(id, 0));
  // In a closed cycle each block is a child of another, so none becomes a root and they are left
  // over here.
  return unmet.size === 0 ? roots : mismatch();
}

function modelOf(bundle: unknown): ReportModel {
  const { title, subtitle, spec, display, footer } = bundleFields(bundle);
  // Looks at the flat list, so a source footer deep in the tree also replaces the footer of the
  // bundle.
  const namesItsSources = spec.blocks.some(({ type }) => type === "source_footer");
  return {
    title,
    subtitle,
    blocks: treeOf(spec.blocks, display.blocks),
    footer: namesItsSources ? [] : footer.lines,
  };
}

/** The whole report or none of it: figures with a part missing would mislead. */
export const reportModel = (bundle: unknown): ReportModel =>
  parse(modelOf, bundle, () => new Error(INVALID_REPORT));
