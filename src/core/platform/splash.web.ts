// A browser shows no launch picture.
export const keepSplash = (): void => {};
export const hideSplash = (): void => {};
