/*
 * Drives Logout with fake steps that write their names into a list, so each test can check which
 * steps ran and in what order. The fake server call stays open until `finish` is called, which
 * leaves room to act in between.
 */
import { beforeEach, expect, it } from "vitest";
import { toast } from "@/core/look/toast";
import { raiseLoginCount } from "@/core/storage/login";
import { Logout } from "./Logout";

beforeEach(() => toast.show(""));

function slowLogout(keyboardAgrees = true) {
  const steps: string[] = [];
  // Does nothing until `stopPush` has been called, which puts the promise's resolver here.
  let answer = () => {};
  const logout = new Logout({
    stopPush: () => {
      steps.push("stopPush");
      return new Promise((resolve) => {
        answer = resolve;
      });
    },
    startPush: async () => void steps.push("startPush"),
    exit: () => {
      // Throws before the step is noted, so a refused exit leaves no "exit" in the list.
      if (!keyboardAgrees) throw new Error("refused");
      steps.push("exit");
    },
    leave: () => void steps.push("leave"),
  });
  const running = logout.run();
  const finish = () => {
    answer();
    return running;
  };
  return { logout, steps, finish };
}

it("waits for the server under the loading toast, however often it is chosen", async () => {
  const { logout, steps, finish } = slowLogout();
  // This second run ends at once and sends nothing, as the first is still open.
  await logout.run();
  expect([steps, toast.current?.kind]).toEqual([["stopPush"], "loading"]);
  await finish();
  expect([steps, toast.current]).toEqual([["stopPush", "exit", "leave"], null]);
});

it("a user who stays logged in gets pushes again", async () => {
  const { steps, finish } = slowLogout(false);
  await finish();
  expect(steps).toEqual(["stopPush", "startPush"]);
  expect(toast.current?.text).toBe("账号状态更新失败，请重试");
});

it("leaves alone somebody who has logged in meanwhile", async () => {
  const { steps, finish } = slowLogout();
  // A login during the wait must cancel the rest: neither the exit nor the change of screen may
  // hit the new session.
  raiseLoginCount();
  await finish();
  expect(steps).toEqual(["stopPush"]);
});
