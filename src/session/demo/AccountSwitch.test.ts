import { expect, test, vi } from "vitest";
import { toast } from "@/core/look/toast";
import { AccountSwitch } from "./AccountSwitch";
import { demoAccounts } from "./demoAccounts";

const own = { name: "小陈", mobile: "1", password: "pw" };

test.each([
  [
    "the listed accounts",
    { ...own, accounts: [null, { mobile: 2 }, { name: "无号码" }] },
    [["2", "2"]],
  ],
  ["else the configuration's own", { ...own, accounts: [] }, [["小陈", "1"]]],
  ["which may have no name", { mobile: "1" }, [["演示账号", "1"]]],
  ["else none", { accounts: null }, []],
  ["nor without a configuration", undefined, []],
])("the sheet offers %s", (_, config, expected) => {
  expect(demoAccounts(config).map(({ name, mobile }) => [name, mobile])).toEqual(expected);
});

test("the current account's data stays until the other account is logged in", async () => {
  const steps: string[] = [];
  const step = (name: string) => () => void steps.push(name);
  const logIn = vi.fn(async () => step("login")());
  const accountSwitch = new AccountSwitch({
    fetchConfig: async () => ({ data: own }),
    logIn,
    overlays: { reset: step("reset") } as never,
    common: { setLastTaskUpdateTime: step("task"), setLastBindUpdateTime: step("bind") } as never,
    openMainStack: step("tabs"),
  });
  await accountSwitch.open();
  expect(accountSwitch.accounts).toEqual([own]);

  logIn.mockRejectedValueOnce(new Error("网络未连接")).mockRejectedValueOnce(new Error());
  for (const text of ["网络未连接", "切换失败"]) {
    await accountSwitch.choose(own);
    expect(toast.current).toMatchObject({ kind: "text", text });
  }
  expect([steps, accountSwitch.visible]).toEqual([[], true]);

  await Promise.all([accountSwitch.choose(own), accountSwitch.choose(own)]);
  expect(steps).toEqual(["login", "reset", "task", "bind", "tabs"]);
  expect(accountSwitch.visible).toBe(false);
  expect(toast.current?.text).toBe("已切换到 小陈");
});
