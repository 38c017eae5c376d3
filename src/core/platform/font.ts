/** The font of all text on Android, so that a phone maker's own default font isn't used. */
export const TEXT_FONT = "Roboto";
