import { render, screen, waitFor } from "@testing-library/react";
import userEvent from "@testing-library/user-event";
import { expect, test } from "vitest";
import { workPhone } from "@/core/platform/workPhone.web";
import { ManagementLoginGuideScreen } from "./ManagementLoginGuideScreen";

const OPEN = "打开客户工作机管理端";
const launches = () => workPhone.calls.filter(({ module }) => module === "ManagementAppLauncher");

test("the management app opens automatically once, then at each press", async () => {
  let launched = () => {};
  const launch = () => new Promise<void>((resolve) => (launched = resolve));
  workPhone.answer("ManagementAppLauncher", "open", launch);
  render(<ManagementLoginGuideScreen />);
  const button = screen.getByRole("button", { name: OPEN });
  expect(button.getAttribute("aria-disabled")).toBe("true");
  expect(launches()).toHaveLength(1);

  launched();
  await waitFor(() => expect(button.getAttribute("aria-disabled")).not.toBe("true"));
  await userEvent.click(button);
  expect(launches()).toHaveLength(2);
  launched();
});

test("if the management app doesn't open, the guide says why and lets one retry", async () => {
  const missing = Object.assign(new Error("none"), { code: "MANAGEMENT_APP_NOT_INSTALLED" });
  workPhone.answer("ManagementAppLauncher", "open", missing);
  render(<ManagementLoginGuideScreen />);
  await screen.findByText("暂时无法打开客户工作机管理端，请确认管理端已正确安装");

  workPhone.answer("ManagementAppLauncher", "open", new Error("busy"));
  await userEvent.click(screen.getByRole("button", { name: OPEN }));
  await screen.findByText("打开客户工作机管理端失败，请稍后重试");

  workPhone.answer("ManagementAppLauncher", "open", true);
  await userEvent.click(screen.getByRole("button", { name: OPEN }));
  await waitFor(() => expect(screen.queryByRole("alert")).toBeNull());
});
