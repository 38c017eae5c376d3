/** Where links may lead. The shell knows all routes and fills this in when it starts. */
export const linkTargets = {
  routeNames: [] as readonly string[],
  openLogin: (): void => {},
};
