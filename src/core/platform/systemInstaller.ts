import { File } from "expo-file-system";
import { startActivityAsync } from "expo-intent-launcher";
import { files } from "./files";

const GRANT_READ_URI_PERMISSION = 1;

/** Android's installer checks the package's signer and asks the user. Resolves when it closes. */
export async function openSystemInstaller(path: string): Promise<void> {
  await startActivityAsync("android.intent.action.INSTALL_PACKAGE", {
    // Another app can't read our folders; it gets the file by a content address.
    data: new File(files.toUri(path)).contentUri,
    type: "application/vnd.android.package-archive",
    flags: GRANT_READ_URI_PERMISSION,
  });
}
