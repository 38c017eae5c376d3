/** How a visit reaches into the phone's script. */
export interface UnderTest {
  tabs: string[];
  /** Loads every screen, and names the routes and tabs. */
  loadRoutes(): Promise<string[]>;
  /**
   * Shows that its library loads without the parts that the bundle leaves out. The app itself loads
   * it only in a build with a `crashReportUrl`.
   */
  loadCrashReporter(): Promise<unknown>;
  open(route: string, params?: object): void;
  back(): void;
  currentRoute(): string | undefined;
}
