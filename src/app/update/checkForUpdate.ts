/** Offers the newest package when this app is older. True when the offer was shown; never fails. */
export async function checkForUpdate(): Promise<boolean> {
  try {
    const { appUpdateSvc } = await import("./appUpdate");
    return await appUpdateSvc.checkIfNeedUpdateAppInfo();
  } catch {
    // The code for it couldn't be loaded. Tried again when the app next comes to the foreground.
    return false;
  }
}
