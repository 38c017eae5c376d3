/**
 * The app accepts media only from https addresses, but this server speaks plain http. So files get
 * this made-up origin, which the app's browser form replaces with the server's own.
 */
export const FILES_ORIGIN = "https://files.invalid";

/** The address of a document for the app, by the id from `storeDocument`. */
export const documentAddress = (id: string): string => `${FILES_ORIGIN}/doc/stream/${id}`;
