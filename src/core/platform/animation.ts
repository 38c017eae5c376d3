/** Movements run on the phone's drawing thread, where a busy script can't make them jerk. */
export const useNativeDriver = true;
