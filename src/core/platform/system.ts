/*
 * Hands addresses, the settings page and quitting over to React Native.
 */
import { BackHandler, Linking } from "react-native";

export const openUrl = (url: string): Promise<unknown> => Linking.openURL(url);
export const canOpenUrl = (url: string): Promise<boolean> => Linking.canOpenURL(url);
/** The system's settings page of this app. */
export const openSettings = (): Promise<void> => Linking.openSettings();
/**
 * Works on Android; on iOS `exitApp` does nothing.
 */
export const quitApp = (): void => BackHandler.exitApp();
