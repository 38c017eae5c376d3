/*
 * Splits the unit tests by file ending, `.test.ts` or `.test.tsx`, into two projects that share
 * resolution and setup.
 */
import { defineConfig } from "vitest/config";

/**
 * Spread into each project, because an inline project without `extends` inherits nothing from the
 * root.
 */
const shared = {
  resolve: {
    alias: { "react-native": "react-native-web" },
    extensions: [".web.tsx", ".web.ts", ".tsx", ".ts", ".web.js", ".mjs", ".js", ".json"],
  },
  define: { __DEV__: "true" },
};

const setupFiles = ["src/testing/setup.ts"];
/**
 * Runs dependencies through Vite too, so that the alias also reaches their own `react-native`
 * imports.
 */
const server = { deps: { inline: true as const } };

// Rules, stores and protocols run in Node.js; files that draw components get a page.
export default defineConfig({
  test: {
    projects: [
      {
        ...shared,
        test: {
          name: "rules",
          include: ["{src,server,scripts}/**/*.test.ts"],
          environment: "node",
          setupFiles,
          server,
        },
      },
      {
        ...shared,
        test: {
          name: "components",
          include: ["src/**/*.test.tsx"],
          environment: "jsdom",
          setupFiles,
          server,
        },
      },
    ],
  },
});
