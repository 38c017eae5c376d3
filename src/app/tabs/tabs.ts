/*
 * Lists the main tabs in the order in which they appear. The navigator makes a screen from each
 * entry, and the tab bar finds label and icon by the route's name, so names must be unique.
 * Screens are imported by their loaders, which keeps their code out of the start.
 */
import type { ImageSourcePropType } from "react-native";
import { TAB_CUSTOMERS, TAB_DATA, TAB_PELMAR, TAB_TASK } from "@/core/navigation/routeNames";
import type { ScreenLoader } from "@/core/navigation/routeTable";
import { settings } from "@/core/settings/settings";
import taskIcon from "@/resource/tabs/tab_bottom_ai.png";
import customersIcon from "@/resource/tabs/tab_bottom_client.png";
import pelmarIcon from "@/resource/tabs/tab_bottom_pelmar.png";
import dataIcon from "@/resource/tabs/tab_bottom_potential.png";

interface Tab {
  name: string;
  label: string;
  icon: ImageSourcePropType;
  load: ScreenLoader;
}

/**
 * The build is looked at when the loader runs, so only the screen that is needed gets imported.
 */
const taskTab = () =>
  settings.PELMAR_PARTNER_BUILD
    ? import("../partner/PelmarPartnerTaskScreen").then((file) => file.PelmarPartnerTaskScreen)
    : import("@/module/task/TaskTabScreen").then((file) => file.TaskTabScreen);
const dataTab = () => import("./DataTab").then((file) => file.DataTab);
const customersTab = () =>
  import("@/module/customer/contacts/MyCustomersScreen").then((file) => file.MyCustomersScreen);

const pelmarTab: Tab = {
  name: TAB_PELMAR,
  label: "Pelmar",
  icon: pelmarIcon,
  load: () => import("@/partner/testPage/PelmarScreen").then((file) => file.PelmarTab),
};

/**
 * Put together once, when the module loads: a later change of the setting adds no tab.
 */
export const tabs: Tab[] = [
  { name: TAB_TASK, label: "待办", icon: taskIcon, load: taskTab },
  { name: TAB_DATA, label: "数据", icon: dataIcon, load: dataTab },
  { name: TAB_CUSTOMERS, label: "客户", icon: customersIcon, load: customersTab },
  ...(settings.PELMAR_TEST_BUILD ? [pelmarTab] : []),
];
