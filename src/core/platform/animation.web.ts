/** A browser has no native driver. */
export const useNativeDriver = false;
