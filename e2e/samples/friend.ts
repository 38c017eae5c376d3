/*
 * Opens a friend's detail and the groups shared with a friend. Both take the first friend, so the
 * second sample throws if that one shares no group.
 */
import { friendsOf, groupsWith } from "../../server/world/contacts";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  WxFriendDetailScreen(world, staffId) {
    const { wxContactId } = first(friendsOf(world, staffId));
    return { params: { wxContactId }, shows: "查看全部（" };
  },
  RelatedGroupsScreen(world, staffId) {
    const friend = first(friendsOf(world, staffId));
    const { nickname } = first(groupsWith(world, friend));
    return { params: { wxContactId: friend.wxContactId }, shows: nickname };
  },
};
