import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, test } from "vitest";

/** A top folder of `src`, or one module. */
const homeOf = (path: string) => path.match(/^(module\/)?[^/]+/)?.[0];

// The linter judges an import by its text, so its layers and doors hold only while this does.
test("an import that leaves its top folder or its module is written with @/, and no other is", () => {
  const wrong = readdirSync("src", { recursive: true, encoding: "utf8" })
    .filter((file) => /\.tsx?$/.test(file))
    .flatMap((file) => {
      const code = readFileSync(join("src", file), "utf8").replace(/\/\*[\s\S]*?\*\//g, "");
      return [...code.matchAll(/(?:from |import |import\()"((?:\.{1,2}|@)\/[^"]+)"/g)]
        .map(([, path = ""]) => path)
        .filter((path) => {
          const byName = path.startsWith("@/");
          const target = byName ? path.slice(2) : join(dirname(file), path);
          // Tests may run against the local server, which lies outside.
          return !target.startsWith("..") && byName === (homeOf(target) === homeOf(file));
        })
        .map((path) => `${file}: ${path}`);
    });
  expect(wrong).toEqual([]);
});
