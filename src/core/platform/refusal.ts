/** The user has refused the app something for good. The message says what to allow. */
export class PermissionRefused extends Error {
  override name = "PermissionRefused";
}

/** The phone's libraries say so in English, and each in words of its own. */
const refusedAs = (words: string) => (cause: unknown) => {
  throw /permission/i.test(String(cause)) ? new PermissionRefused(words, { cause }) : cause;
};

export const cameraFailed = refusedAs("请先开启相机权限");
export const albumFailed = refusedAs("请先开启相册权限");
