/*
 * Shows the customer detail screen with friends from the partner's samples; `requestFriend`
 * follows the spread, so it wins over a passed one.
 */
import type { ScreenProps } from "@/core/navigation/routeTable";
import { WxFriendDetailScreen } from "@/module/customer/detail/WxFriendDetailScreen";
import { getPartnerFriendDetail } from "@/partner/sampleFriends";

export const PartnerFriendDetail = (props: ScreenProps<"WxFriendDetailScreen">) => (
  <WxFriendDetailScreen {...props} requestFriend={getPartnerFriendDetail} />
);
