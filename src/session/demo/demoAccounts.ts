/** Where the demo runs and who can log in there. */
export interface DemoConfig {
  workphoneUrl?: string;
  /** The account that logs in by itself. */
  name?: string;
  mobile?: string;
  password?: string;
  accounts?: Partial<DemoAccount>[] | null;
}

export interface DemoAccount {
  name: string;
  mobile: string;
  password: string | undefined;
}

/** The accounts to choose from: those of the list, else the configuration's own. */
export function demoAccounts(config: DemoConfig | null | undefined): DemoAccount[] {
  const listed = Array.isArray(config?.accounts) ? config.accounts : [];
  if (listed.length > 0) {
    return listed.flatMap(({ name, mobile, password }) =>
      mobile ? { name: name || mobile, mobile, password } : [],
    );
  }
  const { name, mobile, password } = config ?? {};
  return mobile ? [{ name: name || "演示账号", mobile, password }] : [];
}
