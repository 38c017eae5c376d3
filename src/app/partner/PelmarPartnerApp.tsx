/*
 * Runs the partner build as one native stack whose screens depend on a login flag held in memory.
 * Before the login the stack has just the login form; after it, the tabs and three feature routes.
 * Logging out travels from the root through a context to the customers tab, and clearing the flag
 * takes the logged-in screens away again.
 */
import { createNativeStackNavigator } from "@react-navigation/native-stack";
import { createContext, useCallback, useContext, useEffect, useState } from "react";
import { InsetsProvider } from "@/component/insets";
import { ToastHost } from "@/component/ToastHost";
import { hideSplash } from "@/core/platform/splash";
import { raiseLoginCount } from "@/core/storage/login";
import { bindCustomerRoute } from "@/module/customer/binding/routes";
import { friendDetailRoute } from "@/module/customer/detail/routes";
import { PartnerLogin } from "@/partner/PartnerLogin";
import { pelmarRoute } from "@/partner/routes";
import { getPartnerCustomers } from "@/partner/sampleFriends";
import { endPelmarPartnerSession } from "@/session/api/partner";
import { NavigationFrame } from "../navigation/NavigationFrame";
import { stackLook, tabsLayout } from "../navigation/stackLook";
import { stackScreen } from "../navigation/stackScreen";
import { BottomTabNavigator } from "../tabs/BottomTabNavigator";

const Stack = createNativeStackNavigator();

const loadDetail = () => import("./PartnerFriendDetail").then((file) => file.PartnerFriendDetail);
/**
 * The detail route keeps its name and options but loads the partner's component. The list is made
 * once, outside the component, since new component identities at each render would remount the
 * open screens.
 */
const screens = [{ ...friendDetailRoute, load: loadDetail }, bindCustomerRoute, pelmarRoute].map(
  stackScreen,
);

/**
 * The navigator creates `PartnerTabs` itself and passes it no props of ours, so the logout reaches
 * it by context.
 */
const Logout = createContext(() => {});

const PartnerTabs = () => (
  <BottomTabNavigator requestCustomers={getPartnerCustomers} onPartnerLogout={useContext(Logout)} />
);

/**
 * The root of the partner build, in place of `App`. It needs no work phone, starts none of the
 * app's services and stores nothing: every start begins at its own login.
 */
export function PelmarPartnerApp() {
  const [isLoggedIn, setLoggedIn] = useState(false);
  useEffect(hideSplash, []);
  // The session ends before the form appears. The empty dependency list keeps one function, so the
  // context's value doesn't change when the root renders again.
  const logOut = useCallback(() => {
    endPelmarPartnerSession();
    // Requests still on their way fail now, and the login form mustn't show that.
    raiseLoginCount();
    setLoggedIn(false);
  }, []);

  return (
    <InsetsProvider>
      <Logout value={logOut}>
        <NavigationFrame>
          <Stack.Navigator {...stackLook}>
            {isLoggedIn ? (
              <>
                <Stack.Screen name="PartnerTabs" component={PartnerTabs} layout={tabsLayout} />
                {screens.map((screen) => (
                  <Stack.Screen key={screen.name} {...screen} />
                ))}
              </>
            ) : (
              <Stack.Screen name="PartnerLogin">
                {() => <PartnerLogin onLoggedIn={() => setLoggedIn(true)} />}
              </Stack.Screen>
            )}
          </Stack.Navigator>
        </NavigationFrame>
      </Logout>
      <ToastHost />
    </InsetsProvider>
  );
}
