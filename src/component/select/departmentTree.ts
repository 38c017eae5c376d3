import type { DepartmentNode } from "@/core/list/dictionary";

export interface Crumb {
  label: string;
  value: number | string;
}

const TOP_CRUMB: Crumb = { label: "所有部门", value: 0 };

const childrenOf = (node: DepartmentNode) => node.childList ?? [];

/** From the top-level ancestor down to the department, or nothing. */
export function findPath(
  tree: DepartmentNode[],
  id: DepartmentNode["id"],
): DepartmentNode[] | undefined {
  for (const node of tree) {
    if (node.id === id) return [node];
    const below = findPath(childrenOf(node), id);
    if (below) return [node, ...below];
  }
  return undefined;
}

export function findChildrenById(
  tree: DepartmentNode[],
  id: DepartmentNode["id"],
): DepartmentNode[] | undefined {
  const node = findPath(tree, id)?.at(-1);
  return node && childrenOf(node);
}

/** Departments of every level whose name holds the text, parents first. Case doesn't matter. */
export function searchTreeByName(tree: DepartmentNode[], text: string): DepartmentNode[] {
  const wanted = text.toLowerCase();
  const search = (nodes: DepartmentNode[]): DepartmentNode[] =>
    nodes.flatMap((node) => [
      ...(node.depName.toLowerCase().includes(wanted) ? [node] : []),
      ...search(childrenOf(node)),
    ]);
  return search(tree);
}

/** What the screen lists, and the trail that leads there. */
export interface Level {
  trail: Crumb[];
  nodes: DepartmentNode[];
}

const crumb = ({ depName, id }: DepartmentNode): Crumb => ({ label: depName, value: id });

export const topLevel = (tree: DepartmentNode[]): Level => ({ trail: [TOP_CRUMB], nodes: tree });

/** The level to open for an earlier choice: its children, or without any, its siblings. */
export function levelOf(tree: DepartmentNode[], id: DepartmentNode["id"] | undefined): Level {
  const path = id === undefined ? undefined : findPath(tree, id);
  const chosen = path?.at(-1);
  if (!path || !chosen) return topLevel(tree);
  const open = childrenOf(chosen).length > 0 ? path : path.slice(0, -1);
  const last = open.at(-1);
  return last
    ? { trail: [TOP_CRUMB, ...open.map(crumb)], nodes: childrenOf(last) }
    : topLevel(tree);
}

export const levelBelow = ({ trail }: Level, node: DepartmentNode): Level => ({
  trail: [...trail, crumb(node)],
  nodes: childrenOf(node),
});

/** The level of an earlier crumb; the last crumb is the current level. */
export function levelAt(tree: DepartmentNode[], level: Level, index: number): Level {
  const chosen = level.trail[index];
  if (!chosen || index === level.trail.length - 1) return level;
  if (index === 0) return topLevel(tree);
  return {
    trail: level.trail.slice(0, index + 1),
    nodes: findChildrenById(tree, chosen.value) ?? [],
  };
}
