import type { ImageSourcePropType } from "react-native";
import type { HeaderGradient } from "@/component/Header";
import { asTextOrEmpty } from "@/core/reading/answer";
import { originOf } from "@/core/text/url";

export interface RightNavItem {
  iconPath: ImageSourcePropType;
  onPress(url: string, page?: { title: string }): void;
}

/** The screen's parameters. A link gives only strings, whatever type a parameter should have. */
export interface WebScreenParams {
  url?: string;
  /** The page and its messages change it later. */
  title?: string;
  showNavImg?: boolean;
  navBgColor?: string | HeaderGradient;
  showCloseBtn?: boolean;
  rightNav?: RightNavItem[];
  backHandler?: () => void;
  hideNav?: boolean;
  /** "mallShop": media play inside the page. */
  type?: string;
  /** The screen closes once a follow-up has been finished in the page. */
  needPop?: boolean;
  /** Gets the page's messages that the app has no handler for. */
  messageHandler?: (message: object) => void;
}

/** Keeps values of the right type, and uses defaults for the rest. */
export function readParams(given: Partial<Record<keyof WebScreenParams, unknown>> = {}) {
  const { navBgColor, rightNav } = given;
  return {
    /** Empty for anything but a web address. */
    url: originOf(text(given.url)) ? text(given.url) : "",
    title: asTextOrEmpty(given.title),
    type: text(given.type),
    showNavImg: isOn(given.showNavImg),
    showCloseBtn: isOn(given.showCloseBtn),
    hideNav: isOn(given.hideNav),
    needPop: isOn(given.needPop),
    navBgColor: text(navBgColor) || (isGradient(navBgColor) ? navBgColor : "#fff"),
    rightNav: Array.isArray(rightNav) ? rightNav.filter(isRightNavItem) : [],
    backHandler: action(given.backHandler),
    messageHandler: action(given.messageHandler),
  };
}

const text = (value: unknown): string => (typeof value === "string" ? value : "");
const isOn = (value: unknown): boolean => Boolean(value) && value !== "false";

const action = (value: unknown): ((...values: unknown[]) => void) =>
  typeof value === "function" ? (value as () => void) : () => {};

function isGradient(value: unknown): value is HeaderGradient {
  const { colors, start, end } = (value ?? {}) as Partial<HeaderGradient>;
  return Array.isArray(colors) && typeof start === "object" && typeof end === "object";
}

const isRightNavItem = (value: Partial<RightNavItem> | null): value is RightNavItem =>
  typeof value?.onPress === "function" && value.iconPath !== undefined;
