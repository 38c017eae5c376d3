// Loaded first by the entry, so that whatever happens afterwards can be logged.
import { envConfig } from "../settings/config";
import { installLogGlobals, logRecorder } from "./recorder";

const nobody = { shopName: "", unitName: "", compName: "", shopId: "", unitId: "", compId: "" };

logRecorder.setup({ ...envConfig.logRecorderConfig, product: "Vostrel" });
logRecorder.setExtraInfo({ userId: "", groupdId: "", extraUserInfo: JSON.stringify(nobody) });
installLogGlobals();
