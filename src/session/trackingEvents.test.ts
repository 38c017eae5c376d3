/*
 * Sends tracking events through a fake server and checks which calls lead to a request and what
 * its body holds.
 */
import { afterEach, expect, test } from "vitest";
import { settings } from "@/core/settings/settings";
import { answerCalls } from "@/testing/answerCalls";
import { currentLogin } from "./currentLogin";
import { EventList, mdByEventType } from "./trackingEvents";

afterEach(() => {
  settings.trackingUrl = "";
  currentLogin.setUser(undefined);
});

test("an event names the employee; without an employee or an entry nothing is sent", async () => {
  settings.trackingUrl = "https://tracking.example/md";
  const sent = answerCalls({ code: 0 });
  mdByEventType(EventList.cityStatisticMore);
  currentLogin.setUser({ staffName: "小林" });
  mdByEventType(undefined);
  mdByEventType(EventList.cityStatisticMore);
  // Polled because mdByEventType returns before the request is made; of three calls only the last
  // has both a user and an entry.
  await expect.poll(() => sent).toHaveLength(1);
  expect(sent[0]?.body).toMatchObject({
    ...{ sn: "小林", userId: "小林", user: "小林" },
    eventType: "market_statistics_more",
    eventLabel: "城市统计-查看更多",
  });
});
