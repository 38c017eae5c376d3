import { DataDashboardScreen } from "../../module/data/dashboard/DataDashboardScreen";
import { isPelmarPartnerBuild } from "../../session/api/partner";

export const DataTab = () => <DataDashboardScreen sampleOnly={isPelmarPartnerBuild} />;
