/*
 * Answers questions about what customers owe: shops and sellers to filter by, a paged list of
 * debtors, a statement as PDF, and the WeChat account behind a customer. The four arrears routes
 * call requireAccounts first, so a phone of another provider is refused before any figure is
 * computed. List and statement both turn the request into a period and an optional shop and hand
 * these to accountOf. Amounts stay in fen until a row or a line of text is built.
 */
import { DAY, dayOf, dayStart, daysBetween } from "../businessTime";
import {
  type Call,
  count,
  type Fields,
  type Handlers,
  Malformed,
  page,
  Refusal,
  text,
} from "../call";
import { file } from "../reply";
import { textPdf } from "../samples/pdf";
import { boundContact } from "../world/bindings";
import { type Customer, findCustomer } from "../world/customers";
import { accountOf, type Period, SHOPS, type Shop, shopOf } from "../world/ledger";
import { company, sellers } from "../world/people";
import { salesOf } from "../world/sales";
import { deviceOf } from "../world/sessions";
import type { World } from "../world/world";
import { idText } from "./contactFields";

/** Only Mivra keeps accounts. */
function requireAccounts({ world, session }: Call): void {
  const { providerType, providerName } = deviceOf(world, session.phoneSn);
  if (providerType === "MVR") return;
  throw new Refusal(`${providerName}当前版本暂不支持此功能`, {
    errorCode: "BUSINESS_CAPABILITY_UNSUPPORTED",
  });
}

/**
 * Both days belong to the period, so the end lies one DAY after the start of the second. The same
 * day given twice yields a period of one DAY, not an empty one.
 */
function periodOf(body: Fields): Period {
  const [start, last] = [dayStart(text(body, "prodate1")), dayStart(text(body, "prodate2"))];
  // Written as a negation because a comparison with NaN is false: a day that came out as NaN is
  // refused here too, where `start > last` would let it through.
  if (!(start <= last)) throw new Malformed("prodate1, prodate2: two days in order expected");
  return { start, end: last + DAY };
}

/**
 * Undefined stands for all shops. The id has to arrive as a string: "3" can match shop 3, the
 * number 3 is refused.
 */
function chosenShop(id: unknown): Shop | undefined {
  if (id === undefined) return undefined;
  const shop = SHOPS.find(({ shopId }) => String(shopId) === id);
  if (!shop) throw new Refusal("门店不存在");
  return shop;
}

function namedCustomer(world: World, id: unknown): Customer {
  const customer = findCustomer(world, idText(id));
  if (!customer) throw new Refusal("客户不存在");
  return customer;
}

/** Those who owed money when the period ended, the largest debt of today first. */
function debtors({ world, body }: Call) {
  // The filter looks at the balance when the period ended, the order at today's. A customer who
  // has paid since then is still listed, with totalArrears 0.
  const [period, shop] = [periodOf(body), chosenShop(body.shopId)];
  return world.customers
    .filter(({ staffId }) => body.sellerId === undefined || body.sellerId === String(staffId))
    .map((customer) => ({ customer, ...accountOf(world, customer, period, shop) }))
    .filter(({ closing }) => closing > 0)
    .sort((one, other) => other.today - one.today);
}

/**
 * Today's signed balance is split into two fields that are never negative: 12345 fen gives
 * totalArrears 123.45 and prepaid 0, and -500 fen gives 0 and 5.
 */
function rowOf(world: World, { customer, ...account }: ReturnType<typeof debtors>[number]) {
  // Null for a customer without orders, and `&&` below passes that null on as idleDays.
  const { lastOrderAt } = salesOf(world, customer);
  return {
    customerIdText: String(customer.customerId),
    dwid: customer.customerId,
    name: customer.name,
    arrears: account.owedOfPeriod / 100,
    totalArrears: Math.max(0, account.today) / 100,
    prepaid: Math.max(0, -account.today) / 100,
    idleDays: lastOrderAt && daysBetween(lastOrderAt, world.now()),
    phone: customer.mobile,
    lastPaidDate: account.lastPaidAt ? dayOf(account.lastPaidAt) : "",
  };
}

/** The older form of the request names customer and shop in other fields. */
function statement({ world, body }: Call): Buffer {
  // `??` falls back on null or undefined alone, so an empty customerIdText is looked up as it
  // stands.
  const customer = namedCustomer(world, body.customerIdText ?? body.dwid);
  const shop = chosenShop(body.shopIdText ?? body.shopId);
  const { entries, opening, closing } = accountOf(world, customer, periodOf(body), shop);
  // 5 fen becomes "0.05 元". Entries are printed without their sign, so their kind has to tell a
  // charge from a payment, while opening and closing keep theirs.
  const yuan = (fen: number) => `${(fen / 100).toFixed(2)} 元`;
  return textPdf([
    `${company.name}对账单`,
    `客户：${customer.name}`,
    `门店：${shop?.name ?? "全部门店"}`,
    `周期：${body.prodate1} 至 ${body.prodate2}`,
    `上期结欠：${yuan(opening)}`,
    ...entries.map(({ at, kind, fen }) => `${dayOf(at)}  ${kind}  ${yuan(Math.abs(fen))}`),
    `期末结欠：${yuan(closing)}`,
  ]);
}

export const arrears: Handlers = {
  "/api/workphone/arrears/shop-list"(call) {
    requireAccounts(call);
    // The id goes out as text and as a number; chosenShop accepts the text form when it comes
    // back.
    const own = shopOf(call.world, call.session.staff.staffId);
    return {
      businessAvailable: true,
      shops: SHOPS.map(({ shopId, name }) => ({ shopIdText: String(shopId), id: shopId, name })),
      userShopIdText: String(own.shopId),
      userShopId: own.shopId,
    };
  },

  "/api/workphone/arrears/seller-list"(call) {
    requireAccounts(call);
    return {
      sellers: sellers(call.world).map(({ staffId, name, staffCode }) => ({
        id: String(staffId),
        name,
        code: staffCode,
      })),
      userSellerIdText: String(call.session.staff.staffId),
    };
  },

  "/api/workphone/arrears/client-list"(call) {
    requireAccounts(call);
    // The total counts all debtors, but rowOf, which looks up sales, runs for the rows of the
    // asked page alone.
    const all = debtors(call);
    const asked = page(all, count(call.body, "pageNo", 1), count(call.body, "pageSize", 20));
    const rows = asked.map((debtor) => rowOf(call.world, debtor));
    return { businessAvailable: true, total: all.length, rows };
  },

  "/api/workphone/arrears/bill-pdf"(call) {
    requireAccounts(call);
    return file(statement(call), "application/pdf");
  },

  "/api/workphone/customer-wx/resolve-wxaccount"({ world, body }) {
    // An unknown customer is refused, whereas a known one without a bound contact gets an empty
    // account.
    const contact = boundContact(world, namedCustomer(world, body.customerId));
    return { wxAccount: contact?.wxAccount ?? "" };
  },
};
