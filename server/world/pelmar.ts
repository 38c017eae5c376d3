import { DAY, dateTimeOf } from "../businessTime";
import { OnceKeys } from "../once";
import { worldPart } from "./part";
import { pick } from "./pick";
import { NICKNAMES, SURNAMES } from "./sampleNames";

// Pelmar, a firm that transports cars: what its test service and its partner service both see.

export const PELMAR_ACCOUNT = { username: "pelmar01", password: "pelmar2026" };

const CITIES = ["深圳市", "北京市", "成都市", "上海市", "三亚市", "哈尔滨市", "乌鲁木齐市"];
const TRADES = ["车行", "汽贸", "二手车", "车友会"];
const STATES = ["待提车", "运输中", "已到达", "已交车", "已取消"];

function sampleCustomer(n: number, now: number) {
  const trade = n < 24 ? "车行" : pick(TRADES, n);
  return {
    customerId: `88000000000000${10000 + n}`,
    // One customer has only a number, no name.
    customerName: n === 35 ? "" : `${pick(CITIES, n).slice(0, -1)}${pick(SURNAMES, n)}记${trade}`,
    customerPhone: `137000010${String(n).padStart(2, "0")}`,
    categoryLine: n % 5 === 4 ? "" : `${pick(CITIES, n)}－${pick(CITIES, n + 1)}`,
    createDt: dateTimeOf(now - (200 + n * 3) * DAY),
  };
}

function sampleOrder(customerId: string, serial: number, n: number, now: number) {
  return {
    billId: `89000000000000${10000 + serial}`,
    customerId,
    startCity: pick(CITIES, n),
    endCity: pick(CITIES, n + 1 + (n % 3)),
    orderNumber: `TY${26_000_000 + serial}`,
    orderStatusStr: pick(STATES, n),
    createdDt: dateTimeOf(now - (1 + n * 4) * DAY),
  };
}

const sampleFriend = (nickname: string, n: number) => ({
  wxContactId: `87000000000000${10000 + n}`,
  nickname,
  wxAccount: `wxid_sample${n + 1}`,
});

export const pelmarOf = worldPart((sample) => {
  const now = sample.now();
  const customers = Array.from({ length: 36 }, (_, n) => sampleCustomer(n, now));
  const friends = ["Leo 看车", ...NICKNAMES.slice(0, 27)].map(sampleFriend);
  return {
    accounts: [PELMAR_ACCOUNT, { ...PELMAR_ACCOUNT, username: "pelmar02" }],
    /** Of the partner service. */
    sessions: new Set<string>(),
    friends,
    customers,
    /** The first customer has more than a page of them; every fourth has none. */
    orders: customers.flatMap(({ customerId }, c) =>
      Array.from({ length: c === 0 ? 26 : c % 4 }, (_, n) =>
        sampleOrder(customerId, c * 100 + n, c + n, now),
      ),
    ),
    /** Of the sample friends, and of the friends on the work phones. */
    bindings: [1, 2, 3].map((n) => ({
      wxContactId: pick(friends, n).wxContactId,
      customerId: pick(customers, n - 1).customerId,
    })),
    quoteRequests: new OnceKeys(),
    quotes: [] as { quoteId: string; schemes: object[] }[],
  };
});

export type Pelmar = ReturnType<typeof pelmarOf>;
