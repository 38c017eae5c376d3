/** The address from which a file is really fetched: on the phone, the one that it was given. */
export const fetchAddress = (url: string): string => url;
