import { startServer, type WorkPhoneServer } from "./server";

/**
 * The server as people start it: on the port of the setting PORT, else on 8790 or, where that is
 * taken, on a free one. It prints where to open the app.
 */
export async function serve(options: { web?: string }): Promise<WorkPhoneServer> {
  const port = Number(process.env.PORT ?? 8790);
  const server = await startServer({ ...options, port }).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE" || process.env.PORT) throw error;
    return startServer({ ...options, port: 0 });
  });
  if (options.web) console.log(`\n  Open ${server.url}  (Ctrl+C ends it)\n`);
  return server;
}
