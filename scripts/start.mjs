// npm start: from a fresh machine to the address of the running app.
import { buildFolder, buildWeb, installPackages, isWebBuilt } from "./setup.mjs";

await installPackages();
if (!isWebBuilt()) {
  console.log("Building the app …");
  await buildWeb();
}
const { tsImport } = await import("tsx/esm/api");
const { serve } = await tsImport("../server/main.ts", import.meta.url);
const server = await serve(buildFolder("web"));
console.log(`\n  Open ${server.url}  (Ctrl+C ends it)\n`);
