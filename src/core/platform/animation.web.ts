/** A browser has no such thread. */
export const useNativeDriver = false;
