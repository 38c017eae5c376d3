/** A permission was refused. The message says which one the user has to allow. */
export class PermissionRefused extends Error {
  override name = "PermissionRefused";
}

/** The phone's libraries report a refusal in English, each in its own wording. */
const refusedAs = (words: string) => (cause: unknown) => {
  throw /permission/i.test(String(cause)) ? new PermissionRefused(words, { cause }) : cause;
};

export const cameraFailed = refusedAs("请先开启相机权限");
export const albumFailed = refusedAs("请先开启相册权限");
