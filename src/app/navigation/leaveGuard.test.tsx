/*
 * Checks the leave guard against a real navigation container, with the overlay host in place to
 * show its question. Ordinary navigation has to wait for the user's answer, while the two ways to
 * the login must get through without one.
 */
import { NavigationContainer } from "@react-navigation/native";
import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, expect, it } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { overlays } from "@/component/overlay/overlays";
import { useLeaveGuard } from "@/component/useLeaveGuard";
import { NavigationService, navigationRef, openRoute } from "@/core/navigation/NavigationService";
import { navigateToExternalLoginEntry, resetToExternalLoginEntry } from "@/session/loginEntry";
import { createSwitchNavigator } from "./switchNavigator";

const Switch = createSwitchNavigator();

/**
 * Asks every time, as if there were always unsaved work.
 */
function Editor() {
  useLeaveGuard({ asks: () => true });
  return null;
}
const Blank = () => null;
const press = (name: string) =>
  act(async () => void fireEvent.click(screen.getByRole("button", { name })));

// The editor is listed first, so each test starts on it with the guard in force.
beforeEach(() => {
  render(
    <NavigationContainer ref={navigationRef}>
      <OverlayHost>
        <Switch.Navigator>
          <Switch.Screen name="Editor" component={Editor} />
          <Switch.Screen name="Other" component={Blank} />
          <Switch.Screen name="AuthStack" component={Blank} />
        </Switch.Navigator>
      </OverlayHost>
    </NavigationContainer>,
  );
});
afterEach(() => {
  cleanup();
  // Overlays live outside the React tree, so unmounting doesn't remove a question that is still
  // open.
  for (const layer of overlays.layers) overlays.remove(layer);
});

it.each([
  ["继续编辑", "Editor"],
  ["放弃", "Other"],
])("unsaved work is left only if the user confirms: %s", async (answer, route) => {
  await act(async () => openRoute("Other"));
  await press(answer);
  expect(NavigationService.getCurrentRouteName()).toBe(route);
});

it.each([navigateToExternalLoginEntry, resetToExternalLoginEntry])(
  "the way to the login is never held back (%#)",
  async (leave) => {
    // No button is pressed here: a question would leave the route at the editor and fail the test.
    await act(async () => leave());
    expect(NavigationService.getCurrentRouteName()).toBe("AuthStack");
  },
);
