/** The URL that a file is really fetched from: on the phone, the given one. */
export const fetchAddress = (url: string): string => url;
