/*
 * Connects the opportunity store to the shared distribution list and adds what a tap on a row
 * does.
 */
import { useState } from "react";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import type { OpportunityRow } from "../list/rows";
import { BusinessFollowDistributeStore } from "./BusinessFollowDistributeStore";
import { DistributeListView } from "./DistributeListView";

/**
 * The dimension must go along, because the same id can occur in more than one.
 */
const openDetail = ({ id, dimension }: OpportunityRow) =>
  NavigationService.navigate("BusinessDetailScreen", { clientId: id, dimension });

export function BusinessFollowDistributeScreen({
  navigation,
}: ScreenProps<"BusinessFollowDistributeScreen">) {
  // The initializer runs once per mounting, so filters and selection survive a redraw.
  const [store] = useState(() => new BusinessFollowDistributeStore());
  return (
    <DistributeListView
      kind="business"
      store={store}
      navigation={navigation}
      onOpenRow={openDetail}
    />
  );
}
