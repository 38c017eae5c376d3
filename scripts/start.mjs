// npm start: from a fresh machine to the address of the running app.
import {
  buildFolder,
  buildWeb,
  installPackages,
  isWebBuilt,
  printAddresses,
  startServer,
} from "./setup.mjs";

await installPackages();
if (!isWebBuilt()) {
  console.log("Building the app …");
  await buildWeb();
}

/** Uses the port in PORT; without it 8790 or, if that is taken, any free one. */
const start = (port) => startServer({ web: buildFolder("web"), port, withReminder: true });
const server = await start(Number(process.env.PORT ?? 8790)).catch((error) => {
  if (error.code !== "EADDRINUSE" || process.env.PORT) throw error;
  return start(0);
});
printAddresses(server.url);
