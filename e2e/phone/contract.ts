/*
 * Reads the TypeScript declarations of the work phone's modules as a syntax tree and counts
 * arguments from the types alone, without running the file. The result maps a module's name to its
 * methods, and each method to its count.
 */
import { readFileSync } from "node:fs";
import { parse } from "@babel/parser";
import type { Any } from "./bridge";

const FILE = "src/core/platform/workPhoneModules.ts";

/** How many arguments each method of each of the work phone's modules takes. */
export function readContract(): Map<string, Map<string, number>> {
  const source = readFileSync(FILE, "utf8");
  const { program } = parse(source, { sourceType: "module", plugins: ["typescript"] });
  // An exported interface sits inside its export statement, so it is unwrapped here.
  const declarations = program.body.map((node: Any) => node.declaration ?? node);

  function membersOf(name: string): Any[] {
    const members = declarations.find((node) => node.id?.name === name)?.body?.body;
    if (!members) throw new Error(`${FILE} declares no interface ${name}`);
    return members;
  }

  return new Map(
    membersOf("WorkPhoneModules").map((module) => {
      const type = typeOf(module);
      // A module's type is either written out in place, with its own members, or names an
      // interface of the same file.
      const methods: Any[] = type.members ?? membersOf(type.typeName?.name);
      return [module.key.name, new Map(methods.map((one) => [one.key.name, argumentsOf(one)]))];
    }),
  );
}

const typeOf = (node: Any): Any => node.typeAnnotation.typeAnnotation;

/** Optional parameters count too: Android's bridge wants them all. */
function argumentsOf(method: Any): number {
  // `a(x): void` carries its parameters itself, while `a: (x) => void` has them in its type.
  const parameters: Any[] = method.parameters ?? typeOf(method).parameters;
  // A rest parameter must be typed as a tuple: `(id: string, ...rest: [string, number])` counts 1
  // + 2 = 3.
  const count = (one: Any) => (one.type === "RestElement" ? typeOf(one).elementTypes.length : 1);
  return parameters.reduce((sum, one) => sum + count(one), 0);
}
