/** How a visit reaches into the phone's script. */
export interface UnderTest {
  tabs: string[];
  /** Loads every screen, and names the routes and tabs. */
  loadRoutes(): Promise<string[]>;
  /** The bundle leaves parts of its library out, and only a build with an address loads it. */
  loadCrashReporter(): Promise<unknown>;
  open(route: string, params?: object): void;
  back(): void;
  currentRoute(): string | undefined;
}
