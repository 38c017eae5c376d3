let end = () => {};

/**
 * Lasts until the first screen's content has come and is being read. What nobody waits for begins
 * after it, and so is in nobody's way.
 */
export const firstLook = new Promise<void>((resolve) => {
  end = resolve;
});

export const endFirstLook = (): void => end();
