import type { Fields } from "../../call";

/** A block together with its contents and its inner blocks. */
export interface Block extends Fields {
  type: string;
  blocks?: Block[];
  /** How many columns a grid has. */
  across?: number;
}

/** A report as it travels: the structure in `spec`, apart from the contents in `display`. */
export function bundleOf(title: string, roots: Block[], subtitle = "", footer: string[] = []) {
  const specs: Fields[] = [];
  const displays: Record<string, Fields> = {};

  function add({ type, blocks, across, ...display }: Block): string {
    const spec: Fields = { block_id: `${type}-${specs.length + 1}`, type, columns: across };
    const id = String(spec.block_id);
    specs.push(spec);
    displays[id] = display;
    spec.children = blocks?.map(add);
    return id;
  }

  roots.forEach(add);
  return {
    schema_version: 1,
    title,
    subtitle,
    spec: { blocks: specs },
    display: { blocks: displays },
    footer: { lines: footer },
  };
}

/** A table's column under its header path, from the top level down. */
export const column = (...path: string[]) => ({
  label: path.at(-1),
  field_id: path.join("."),
  header_rows: path,
});
