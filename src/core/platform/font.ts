/** The font of all texts on Android, whatever font the phone's maker has put in its place. */
export const TEXT_FONT = "Roboto";
