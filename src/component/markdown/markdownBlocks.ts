import MarkdownIt, { type Env, type Token } from "markdown-it";
import cjkFriendly from "markdown-it-cjk-friendly";

// Without the plugin "**销售额：**12万元" keeps its asterisks: Chinese has no space after them.
const parser = new MarkdownIt({ html: false }).use(cjkFriendly);
// Addresses stay as written, because callers compare them with their own references.
parser.normalizeLink = (address) => address;

export interface MarkdownNode {
  /** The parser's name for it, such as "paragraph", "strong" or "fence". */
  type: string;
  /** Its HTML tag, which gives the level of a heading. */
  tag: string;
  /** Index among its siblings. */
  place: number;
  text: string;
  attributes: Record<string, string | number>;
  children: MarkdownNode[];
}

/**
 * Gives a function that turns a text into its blocks. When the text has only grown since the last
 * call, the finished blocks aren't parsed again and stay the same objects.
 */
export function createBlockReader(): (text: string) => MarkdownNode[] {
  let finishedText = "";
  let finished: MarkdownNode[] = [];

  return (given) => {
    const text = given.replace(/\r\n?/g, "\n");
    const startOver = () => {
      finishedText = "";
      finished = [];
    };
    if (!text.startsWith(finishedText)) startOver();

    const rest = text.slice(finishedText.length);
    const env: Env = {};
    const tokens = parser.parse(rest, env);
    if (env.references) {
      // A definition such as "[1]: address" holds for the links of every block.
      const whole = finishedText === "" ? tokens : parser.parse(text, {});
      startOver();
      return toNodes(whole);
    }

    const blocks = toNodes(tokens, finished);
    const open = firstOpenBlock(rest, tokens);
    finishedText += rest.slice(0, open.offset);
    finished = blocks.slice(0, finished.length + open.index);
    return blocks;
  };
}

/** The first block that further text can still change. */
function firstOpenBlock(text: string, tokens: Token[]): { index: number; offset: number } {
  const lines = text.split("\n");
  const starts = tokens.filter((token) => token.level === 0 && token.nesting !== -1);
  const index = starts.findLastIndex((token) => standsAlone(token, lines));
  if (index < 1) return { index: 0, offset: 0 };
  return { index, offset: lines.slice(0, firstLine(starts[index])).join("\n").length + 1 };
}

const firstLine = (token: Token | undefined) => token?.map?.[0] ?? 0;

/** An unfinished line that may yet become something else: "2" a list's next item, "#" a word. */
const UNDECIDED_LINE = /^[\s\d.)*+\-_#]*$|```/;

/** Whether a block can no longer turn out to belong to the one before it. */
function standsAlone(start: Token, lines: string[]): boolean {
  const finishedLines = lines.length - 1 - firstLine(start);
  // Only its second line makes a table.
  if (start.type === "table_open") return finishedLines >= 2;
  return finishedLines >= 1 || !UNDECIDED_LINE.test(lines.at(-1) ?? "");
}

/**
 * The parser limits how deep blocks are nested, but not marks such as bold. Thousands of levels
 * would overflow the stack while rendering, where no error boundary can catch it.
 */
const DEEPEST_MARK = 20;

function toNodes(tokens: Token[], before: MarkdownNode[] = []): MarkdownNode[] {
  const top = [...before];
  const open: MarkdownNode[] = [];
  for (const token of tokens) {
    if (token.nesting === -1) {
      open.pop();
      continue;
    }
    const parent = open.at(-1);
    if (parent && token.nesting === 1 && !token.block && open.length >= DEEPEST_MARK) {
      open.push(parent);
      continue;
    }
    const siblings = parent?.children ?? top;
    const children = toNodes(token.children ?? []);
    if (token.type === "inline") {
      for (const child of children) siblings.push(child);
      continue;
    }
    const node = {
      type: token.type.replace(/_open$/, ""),
      tag: token.tag,
      place: siblings.length,
      text: token.content,
      attributes: Object.fromEntries(token.attrs ?? []),
      children,
    };
    siblings.push(node);
    if (token.nesting === 1) open.push(node);
  }
  return top;
}
