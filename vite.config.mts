import { existsSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";

/** Of `x.ts` and `x.web.ts` the browser form takes the latter, and so do the unit tests. */
const extensions = [".web.tsx", ".web.ts", ".tsx", ".ts", ".web.js", ".mjs", ".js", ".json"];

const alias = {
  "react-native": "react-native-web",
  "@": fileURLToPath(new URL("src", import.meta.url)),
};

/** Pictures come in three sizes; today's screens all want the sharpest. */
const sharpPictures: Plugin = {
  name: "sharp-pictures",
  enforce: "pre",
  async resolveId(source, importer) {
    if (!source.endsWith(".png")) return null;
    const found = await this.resolve(source, importer, { skipSelf: true });
    const sharp = found?.id.replace(/\.png$/, "@3x.png");
    return sharp && existsSync(sharp) ? sharp : found;
  },
};

/**
 * Keeps out of the start what only later screens take of react-native-web, some 15 kB. Through its
 * index file all of that would come with the first import, so each import names its own file. And
 * `Animated` brings two kinds of long lists that nobody here animates.
 */
function leanReactNative(): Plugin {
  const index = createRequire(import.meta.url).resolve("react-native-web/dist/index.js");
  const exported = readFileSync(index, "utf8").matchAll(/default as (\w+) \} from '\.\/(.+)'/g);
  const files = new Map([...exported].map(([, name, path]) => [name, path]));
  return {
    name: "lean-react-native",
    enforce: "post",
    // The bench's bare app takes the library as it comes.
    apply: ({ root }, { command }) => command === "build" && !root?.endsWith("bench/bare"),
    load: (id) => (/Animated(Flat|Section)List\.js$/.test(id) ? "export default undefined" : null),
    transform: (code) =>
      code.replace(/import \{([^}]*)\} from ['"]react-native['"]/g, (whole, list: string) => {
        const names = list.split(",").flatMap((one) => one.trim() || []);
        const imports = names.map((one) => {
          const [name = "", local = name] = one.split(" as ");
          return (
            files.has(name) && `import ${local} from "react-native-web/dist/${files.get(name)}"`
          );
        });
        return imports.every(Boolean) ? imports.join(";") : whole;
      }),
  };
}

const test = {
  setupFiles: ["src/testing/setup.ts"],
  // A limit is there to end what hangs; a busy machine is no failure.
  testTimeout: 30_000,
  server: { deps: { inline: true as const } },
};

/** The browser form, the local page for development and the unit tests. */
export default defineConfig(({ mode }) => ({
  plugins: [react(), sharpPictures, leanReactNative()],
  resolve: { alias, extensions },
  define: { __DEV__: JSON.stringify(mode !== "production"), global: "globalThis" },
  optimizeDeps: { rolldownOptions: { resolve: { extensions } } },
  build: {
    outDir: "dist/web",
    // A small sign costs less in the script than as a request of its own.
    assetsInlineLimit: 1100,
    // Else the first screen carries a table of the files that every other screen needs: 6 kB.
    modulePreload: false,
    chunkSizeWarningLimit: 1000,
    rolldownOptions: {
      // Everybody needs the first tab: it comes as one file, and not as some fifty that it shares.
      output: {
        codeSplitting: {
          groups: [
            { name: "start", tags: ["$initial"], priority: 1 },
            { name: "firstTab", test: /TaskTabScreen\.tsx$/ },
          ],
        },
      },
      onLog(level, log, handle) {
        // React's "use client" marks mean nothing in a page that is drawn in the browser alone.
        if (log.code !== "MODULE_LEVEL_DIRECTIVE") handle(level, log);
      },
    },
  },
  test: {
    projects: [
      {
        extends: true,
        test: {
          ...test,
          name: "rules",
          include: ["{src,server,scripts}/**/*.test.ts"],
          environment: "node",
        },
      },
      {
        extends: true,
        test: {
          ...test,
          name: "components",
          include: ["src/**/*.test.tsx"],
          environment: "jsdom",
        },
      },
    ],
  },
}));
