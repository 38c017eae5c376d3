/*
 * Opens the data tab with an inactive friend the world already has, and two screens of figures
 * with a contact added for each.
 */
import { inactiveFriends } from "../../server/metrics";
import { addContact } from "../../server/world/contacts";
import { say } from "../../server/world/messages";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  TabData(world, staffId) {
    const { alias, nickname } = first(inactiveFriends(world, staffId));
    // An empty alias counts as none because of `||`, so the nickname is expected then.
    return { shows: alias || nickname };
  },
  MetricDetailScreen(world, staffId) {
    const { nickname } = addContact(world, { staffId, nickname: "今天新加的好友" });
    return { params: { metricType: "NEW_FRIENDS" }, shows: nickname };
  },
  WxStatsScreen(world, staffId) {
    const friend = addContact(world, { staffId, nickname: "刚来消息的客户" });
    say(world, friend, { sent: false, text: "在吗" });
    return { shows: friend.nickname };
  },
};
