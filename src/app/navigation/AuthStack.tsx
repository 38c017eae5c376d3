/*
 * Builds the stack for users who aren't logged in. It starts at the first screen listed, the
 * loading screen, and loads the others only when they are needed. The web screen comes from the
 * same `webRoute` as in the main stack, because a screen of one stack isn't available in the
 * other.
 */
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { lazyScreen } from "@/component/lazyScreen";
import { AUTH_ROUTES, WEB_SCREEN } from "@/core/navigation/routeNames";
import { IS_DEMO } from "@/core/settings/config";
import { AuthLoadingScreen } from "@/session/login/AuthLoadingScreen";
import { webRoute } from "./routes";
import { stackLook } from "./stackLook";

const Stack = createNativeStackNavigator();

const Guide = lazyScreen(() =>
  import("@/session/login/ManagementLoginGuideScreen").then(
    (file) => file.ManagementLoginGuideScreen,
  ),
);
/**
 * Outside the demo both the login and the guide route show the guide, so either name can be
 * opened.
 */
const Login = IS_DEMO
  ? lazyScreen(() => import("@/session/login/LoginScreen").then((file) => file.LoginScreen))
  : Guide;
const Web = lazyScreen(webRoute.load);

export function AuthStack() {
  return (
    <Stack.Navigator {...stackLook}>
      <Stack.Screen name={AUTH_ROUTES.loading} component={AuthLoadingScreen} />
      <Stack.Screen name={AUTH_ROUTES.login} component={Login} />
      <Stack.Screen name={AUTH_ROUTES.managementLoginGuide} component={Guide} />
      <Stack.Screen name={WEB_SCREEN} component={Web} options={webRoute.options} />
    </Stack.Navigator>
  );
}
