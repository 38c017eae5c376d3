/** How a visit reaches into the phone's script. */
export interface UnderTest {
  tabs: string[];
  /** Loads every screen, and names the routes and tabs. */
  loadRoutes(): Promise<string[]>;
  open(route: string, params?: object): void;
  back(): void;
  currentRoute(): string | undefined;
}
