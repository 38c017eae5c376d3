import "../../src/app/index";
import { mainRoutes } from "../../src/app/navigation/routes";
import { NavigationService, openRoute } from "../../src/core/navigation";

/** The app as the phone starts it, with a way in for the test. */
Object.assign(globalThis, {
  underTest: {
    routes: mainRoutes.map(({ name }) => name),
    navigate: openRoute,
    currentRoute: NavigationService.getCurrentRouteName,
  },
});
