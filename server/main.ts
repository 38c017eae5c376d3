import { startServer, type WorkPhoneServer } from "./server";

/**
 * The server as `npm start` runs it: on the port of the setting PORT, else on 8790 or, where that
 * is taken, on a free one.
 */
export async function serve(web: string): Promise<WorkPhoneServer> {
  const port = Number(process.env.PORT ?? 8790);
  return startServer({ web, port }).catch((error: NodeJS.ErrnoException) => {
    if (error.code !== "EADDRINUSE" || process.env.PORT) throw error;
    return startServer({ web, port: 0 });
  });
}
