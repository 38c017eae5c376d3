// npm run dev: the app with fast refresh, talking to a local work-phone server.
import { installPackages, printAddresses, startServer } from "./setup.mjs";

await installPackages();
const { createServer } = await import("vite");
const server = await startServer();
const proxy = Object.fromEntries(server.prefixes.map((prefix) => [prefix, server.url]));
const vite = await createServer({
  server: { host: "127.0.0.1", port: Number(process.env.PORT ?? 8790), proxy },
});
await vite.listen();
// Addresses that the server hands out lead through the page's own origin too.
server.world.origin = new URL(vite.resolvedUrls.local[0]).origin;
printAddresses(server.world.origin);
