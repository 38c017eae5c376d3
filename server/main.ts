import { startServer } from "./server";

/** Started by `npm start` and `npm run dev`: the folder of the browser build, if there is one. */
const [web] = process.argv.slice(2);
const wanted = Number(process.env.PORT ?? 8790);

const start = (port: number) => startServer(web ? { port, web } : { port });

start(wanted)
  .catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE" || process.env.PORT) throw error;
    return start(0);
  })
  .then((server) => {
    console.log(`\n  Open ${server.url}  (Ctrl+C ends it)\n`);
    process.on("SIGINT", () => server.close().finally(() => process.exit()));
  })
  .catch((error: Error) => {
    console.error(error.message);
    process.exitCode = 1;
  });
