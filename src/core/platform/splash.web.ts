// A browser shows no launch picture.
export const hideSplash = (): void => {};
