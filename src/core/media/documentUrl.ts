import { envConfig } from "../settings/config";
import { joinUrl } from "../text/url";

/** Where a stored document or picture is downloaded from. Short ids are of the older store. */
export function getHttpImgUrl(id?: string | null, thumbnail = false): string {
  if (!id) return "";
  if (id.length >= 18) return `${envConfig.imageUrl[0]}/doc/stream/${id}`;
  const address = joinUrl(envConfig.entranceServerUrl, `readFile.do?fileid=${id}`);
  return thumbnail ? `${address}&thumbflag=1` : address;
}
