/** Animations run on the phone's UI thread, where busy JavaScript can't make them stutter. */
export const useNativeDriver = true;
