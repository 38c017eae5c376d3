/*
 * Serves one table of operations under two base paths, each with its own caller check. A wrapper
 * checks the caller, then hands the operation the world's Pelmar state, the request body and a
 * `friendId` callback, so the operation itself doesn't know which service was called. Partner
 * callers first get a session from `login`, and their wrapper then looks for it in a header.
 * `bind` and `unbind` rewrite the shared list that `bindings` reads.
 */
import { randomUUID } from "node:crypto";
import {
  type Call,
  count,
  type Fields,
  type Handlers,
  type OpenCall,
  type OpenHandlers,
  page,
  Refusal,
  text,
} from "../call";
import { type Pelmar, pelmarOf } from "../world/pelmar";
import { isOwnPhone, ownContact } from "./contactFields";
import { quote } from "./pelmarQuotes";

// Pelmar's two services have the same operations. Work phones call the test service, about their
// own friends; test accounts call the partner service, about the sample friends.

export const TEST_SERVICE = "/api/workphone/pelmar/v1";
export const PARTNER_SERVICE = "/api/workphone/pelmar/partner/v1";
const PAGE_SIZE = 20;

/** `friendId` returns the id of the body's friend, or throws if the caller may not ask about it. */
type Operation = (pelmar: Pelmar, body: Fields, friendId: () => string) => unknown;

/**
 * With 45 rows, page 2 has a next page because 45 > 40, and page 3 has none. Exactly 40 rows end
 * at page 2.
 */
function pageOf<Row>(rows: Row[], body: Fields) {
  const pageNum = count(body, "pageNum", 1);
  return { items: page(rows, pageNum, PAGE_SIZE), hasNext: rows.length > pageNum * PAGE_SIZE };
}

function found<Row>(row: Row | undefined, refusal: string): Row {
  if (!row) throw new Refusal(refusal);
  return row;
}

/**
 * Besides being an operation, this is how orders and bindings resolve their customer, so an
 * unknown id gets the same refusal everywhere.
 */
function customer({ customers }: Pelmar, body: Fields) {
  const id = text(body, "customerId");
  return found(
    customers.find((one) => one.customerId === id),
    "Pelmar客户不存在",
  );
}

function ordersOf(pelmar: Pelmar, body: Fields) {
  const { customerId } = customer(pelmar, body);
  return pelmar.orders.filter((one) => one.customerId === customerId);
}

const setBinding =
  (bound: boolean): Operation =>
  (pelmar, body, friendId) => {
    // Friend and customer are both resolved before the list is touched, so a refused call changes
    // nothing.
    const wxContactId = friendId();
    const { customerId } = customer(pelmar, body);
    // Dropping the pair first keeps it unique when `bind` is repeated, and lets `unbind` succeed
    // for a pair that isn't there. Other pairs of the same friend or customer stay.
    pelmar.bindings = pelmar.bindings.filter(
      (one) => one.wxContactId !== wxContactId || one.customerId !== customerId,
    );
    if (bound) pelmar.bindings.push({ wxContactId, customerId });
    return { bound };
  };

const operations: Record<string, Operation> = {
  context: () => ({ valid: true }),
  customers({ customers }, body) {
    // A phone number takes precedence over a name and must match in full; a name matches by any
    // part.
    const byPhone = body.customerPhone !== undefined;
    const wanted = text(body, byPhone ? "customerPhone" : "customerName");
    const rows = customers.filter((one) =>
      byPhone ? one.customerPhone === wanted : one.customerName.includes(wanted),
    );
    return pageOf(rows, body);
  },
  customer,
  orders(pelmar, body) {
    const rows = ordersOf(pelmar, body).filter((order) =>
      (["startCity", "endCity"] as const).every((end) => order[end].includes(`${body[end] ?? ""}`)),
    );
    return pageOf(rows, body);
  },
  order(pelmar, body) {
    const billId = text(body, "billId");
    // Searches only the named customer's orders, so another customer's `billId` is refused like an
    // unknown one.
    const order = ordersOf(pelmar, body).find((one) => one.billId === billId);
    return found(order, "托运单不存在");
  },
  quote,
  bindings(pelmar, _body, friendId) {
    const wxContactId = friendId();
    const own = pelmar.bindings.filter((one) => one.wxContactId === wxContactId);
    // A binding has a `customerId`, so it can take the place of the body that `customer` reads.
    return { items: own.map((binding) => customer(pelmar, binding)) };
  },
  bind: setBinding(true),
  unbind: setBinding(false),
};

const forWorkPhone = (operation: Operation) => (call: Call) => {
  if (!isOwnPhone(call)) throw new Refusal("该工作机未分配联调权限");
  // Looked up only when an operation calls it, so operations without a friend don't need
  // `wxContactId`.
  const friendId = () => String(ownContact(call, text(call.body, "wxContactId")).wxContactId);
  return operation(pelmarOf(call.world), call.body, friendId);
};

const forTestAccount =
  (operation: Operation) =>
  ({ world, body, headers }: OpenCall) => {
    const pelmar = pelmarOf(world);
    if (!pelmar.sessions.has(headers["x-pelmar-test-session"] ?? "")) {
      throw new Refusal("测试会话已失效，请重新登录");
    }
    return operation(pelmar, body, () => {
      const id = text(body, "wxContactId");
      const friend = pelmar.friends.find((one) => one.wxContactId === id);
      return found(friend, "好友样例不存在").wxContactId;
    });
  };

/**
 * An unknown username and a wrong password get the same refusal. A new session leaves the
 * account's earlier ones valid.
 */
function login({ world, body }: OpenCall) {
  const { accounts, sessions } = pelmarOf(world);
  const account = accounts.find((one) => one.username === body.username);
  if (!account || account.password !== body.password) throw new Refusal("测试账号或密码错误");
  const session = randomUUID();
  sessions.add(session);
  return { session };
}

const served = <Handler>(base: string, serve: (operation: Operation) => Handler) =>
  Object.fromEntries(
    Object.entries(operations).map(([name, operation]) => [`${base}/${name}`, serve(operation)]),
  );

export const pelmarTestService: Handlers = served(TEST_SERVICE, forWorkPhone);

/**
 * `fixtures` needs a session like the shared operations. `login` stays unwrapped because its
 * callers don't have one yet.
 */
export const pelmarPartnerService: OpenHandlers = {
  ...served(PARTNER_SERVICE, forTestAccount),
  [`${PARTNER_SERVICE}/fixtures`]: forTestAccount(({ friends }) => ({ items: friends })),
  [`${PARTNER_SERVICE}/login`]: login,
};
