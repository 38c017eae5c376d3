/**
 * The app takes media only from https addresses, and this server speaks plain http. Its browser
 * form fetches what lies under this origin from the server that it talks to.
 */
export const FILES_ORIGIN = "https://files.invalid";

/** Where the app gets the document that `storeDocument` gave this id. */
export const documentAddress = (id: string): string => `${FILES_ORIGIN}/doc/stream/${id}`;
