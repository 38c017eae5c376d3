import { asRecord, asRows, asText } from "@/core/reading/answer";

const login = { name: asText, mobile: asText, password: asText };

/** Where the demo runs, the account that is logged in automatically, and the other accounts. */
export const readDemoConfig = asRecord({ workphoneUrl: asText, ...login, accounts: asRows(login) });

export interface DemoAccount {
  name: string;
  mobile: string;
  password: string | undefined;
}

/** The accounts to choose from: those of the list, else the configuration's own. */
export function demoAccounts(config: unknown): DemoAccount[] {
  const { accounts: listed, name, mobile, password } = readDemoConfig(config);
  if (listed.length > 0) {
    return listed.flatMap((one) =>
      one.mobile
        ? { name: one.name || one.mobile, mobile: one.mobile, password: one.password }
        : [],
    );
  }
  return mobile ? [{ name: name || "演示账号", mobile, password }] : [];
}
