// npm start: from a fresh machine to the address of the running app.
import { build, buildFolder, installPackages, isBuilt } from "./setup.mjs";

await installPackages();
if (!isBuilt("web")) {
  console.log("Building the app …");
  await build("web").catch((error) => {
    console.error(error.output);
    process.exit(1);
  });
}
const { tsImport } = await import("tsx/esm/api");
const { serve } = await tsImport("../server/main.ts", import.meta.url);
await serve({ web: buildFolder("web") });
