import { existsSync, readFileSync } from "node:fs";
import { createRequire } from "node:module";
import { fileURLToPath } from "node:url";
import react from "@vitejs/plugin-react";
import type { Plugin } from "vite";
import { defineConfig } from "vitest/config";

/** The browser form and the unit tests prefer `x.web.ts` to `x.ts`. */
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
 * Keeps the parts of react-native-web that only later screens use out of the start, some 15 kB.
 * Its index file would load them all, so each import is rewritten to name its own file. `Animated`
 * would bring two animated lists that nobody here uses: these are left out.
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
  // Far from UTC+8, so that a business day taken from the phone's clock fails a test. Hawaii has no
  // summer time: tests can count on days of 24 hours.
  env: { TZ: "Pacific/Honolulu" },
  setupFiles: ["src/testing/setup.ts"],
  // The timeouts only end what hangs: a busy machine isn't a failure.
  testTimeout: 30_000,
  hookTimeout: 300_000,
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
    // A small icon costs less in the script than as a request of its own.
    assetsInlineLimit: 1100,
    // Else the first screen carries a table of the files that every other screen needs: 6 kB.
    modulePreload: false,
    chunkSizeWarningLimit: 1000,
    rolldownOptions: {
      // Everybody needs the first tab: it comes as one file instead of some fifty shared ones.
      output: {
        codeSplitting: {
          groups: [
            { name: "start", tags: ["$initial"], priority: 1 },
            { name: "firstTab", test: /TaskTabScreen\.tsx$/ },
          ],
        },
      },
      onLog(level, log, handle) {
        // React's "use client" marks mean nothing in a page that is rendered only in the browser.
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
