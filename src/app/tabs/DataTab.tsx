/*
 * Shows the data dashboard, with `sampleOnly` set in the partner build.
 */
import { settings } from "@/core/settings/settings";
import { DataDashboardScreen } from "@/module/data/dashboard/DataDashboardScreen";

export const DataTab = () => <DataDashboardScreen sampleOnly={settings.PELMAR_PARTNER_BUILD} />;
