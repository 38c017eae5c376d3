let end = () => {};

/**
 * Resolves some time after the first screen has opened. Work that nobody waits for starts after it,
 * so as not to slow that screen down.
 */
export const firstLook = new Promise<void>((resolve) => {
  end = resolve;
});

export const endFirstLook = (): void => end();
