/*
 * Checks the wording of message times against a fixed clock, and the removal of markup from
 * contents, including its speed on hostile-looking repetition.
 */
import { expect, it } from "vitest";
import { formatChatContent, formatChatTime } from "./chatText";

/**
 * Half a minute into 1 March of a leap year: a message sent 40 seconds earlier is from 29 February
 * and still counts as just now.
 */
const NOW = new Date(2024, 2, 1, 0, 0, 30).getTime();

it.each([
  ["2024-02-29 23:59:50", "刚刚"],
  ["2024-03-01T00:02:30", "00:02"],
  ["2024/02/29 09:05", "昨天 09:05"],
  [new Date(2024, 0, 5, 8, 3).getTime(), "1-5 08:03"],
  ["2023/01/05 08:03:00", "2023-1-5 08:03"],
  ["2024-13-01 08:00:00", "2024-13-01 08:00:00"],
  ["上周", "上周"],
  [0, ""],
])("shows the time %j as %j", (value, text) => {
  expect(formatChatTime(value, NOW)).toBe(text);
});

// "&amp;lt;" must end as "&lt;": entities are decoded once, not twice.
it.each([
  ['点<_WC_CUSTOM_LINK_ href="x">订\n单</_wc_custom_link_>', "点订\n单"],
  ["\u3000<b>粗</b>&nbsp;&lt;b&gt; &amp;lt; ", "粗 <b> &lt;"],
  ["1 < 2 且 3 > 2", "1  2"],
  ["<><<b>粗 <3", "<>粗 <3"],
  ["<_wc_custom_link_>1 < 2</_wc_custom_link_> 续", "1 < 2 续"],
  [58, "58"],
  [null, ""],
])("shows the content %j as %j", (value, text) => {
  expect(formatChatContent(value)).toBe(text);
});

it.each(["<", "<_wc_custom_link_", "<_wc_custom_link_>"])(
  "shows a message of 100,000 %j without a pause",
  (tag) => {
    const start = performance.now();
    formatChatContent(tag.repeat(100_000));
    expect(performance.now() - start).toBeLessThan(1000);
  },
);
