import { inactiveFriends } from "../../server/metrics";
import { addContact } from "../../server/world/contacts";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  TabData(world, staffId) {
    const { alias, nickname } = first(inactiveFriends(world, staffId));
    return { shows: alias || nickname };
  },
  MetricDetailScreen(world, staffId) {
    const { nickname } = addContact(world, { staffId, nickname: "今天新加的好友" });
    return { params: { metricType: "NEW_FRIENDS" }, shows: nickname };
  },
};
