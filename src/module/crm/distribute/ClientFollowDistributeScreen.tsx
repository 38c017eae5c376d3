/*
 * Connects the customer store to the shared distribution list; rows get no action of their own for
 * opening.
 */
import { useState } from "react";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { ClientFollowDistributeStore } from "./ClientFollowDistributeStore";
import { DistributeListView } from "./DistributeListView";

export function ClientFollowDistributeScreen({
  navigation,
}: ScreenProps<"ClientFollowDistributeScreen">) {
  // One store per mounting; a new one on each render would lose the loaded rows.
  const [store] = useState(() => new ClientFollowDistributeStore());
  return <DistributeListView kind="client" store={store} navigation={navigation} />;
}
