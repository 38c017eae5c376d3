/*
 * Keeps the state of the page and turns user actions into requests to Pelmar. Every method that
 * sends something hands its work to run, which lets one through at a time and assigns the
 * resulting change in a single MobX action. Answers pass through reader functions first, so a
 * malformed one throws before any state is touched. The view isn't stored but derived from the
 * connection, the tab and the open records, so opening or clearing a record is what moves the
 * user.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { type Check, type Id, isRecord } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import { requestPelmar } from "@/session/api/partner";
import {
  type PelmarCustomer,
  pelmarCustomerQuery,
  readPelmarCustomers,
} from "@/session/api/pelmarCustomers";
import {
  type Customer,
  type Order,
  type OrderRow,
  type Quote,
  readCustomer,
  readOrder,
  readOrders,
  readQuote,
} from "./answers";
import {
  type AskedQuote,
  identifyQuote,
  type QuoteForm,
  quoteRequestOf,
  START_FORM,
} from "./quoteRequest";

/** The pages so far of one query. Its next page repeats that query, whatever the fields hold now. */
export interface Found<Row> {
  /**
   * The request body without pageNum, which nextPage adds.
   */
  query: object;
  /**
   * The last page loaded, or 0 before the first.
   */
  pageNum: number;
  items: Row[];
  hasNext: boolean;
}

interface Listing<Row> {
  operation: string;
  read: Check<{ items: Row[]; hasNext: boolean }>;
}

const CUSTOMERS = { operation: "customers", read: readPelmarCustomers };
const ORDERS = { operation: "orders", read: readOrders };

type Tab = "customers" | "quote";
type TextField = "searchText" | "startCity" | "endCity";
/** What an action changes, all at once and only when it has succeeded. */
type Change = Partial<
  Pick<
    PelmarStore,
    "connected" | "customers" | "customer" | "orders" | "order" | "quote" | TextField
  >
>;

/** The test page: one action at a time, and every failure ends in `error`. */
export class PelmarStore {
  connected = false;
  busy = false;
  error = "";
  tab: Tab = "customers";

  searchText = "";
  /** Undefined until something was searched for, like `orders`. */
  customers: Found<PelmarCustomer> | undefined = undefined;
  customer: Customer | undefined = undefined;
  startCity = "";
  endCity = "";
  orders: Found<OrderRow> | undefined = undefined;
  order: Order | undefined = undefined;

  form = { ...START_FORM };
  quote: Quote | undefined = undefined;

  /**
   * Outlives the quote on purpose: fillIn clears the quote, but an input that is changed back
   * before the next request must find its old id.
   */
  private askedQuote: AskedQuote | undefined = undefined;
  /**
   * focus moves it from unseen to open, and dispose to closed, after which focus does nothing.
   * Calling connect directly leaves it alone.
   */
  private stage: "unseen" | "open" | "closed" = "unseen";

  constructor(
    private readonly boundCustomerId?: Id,
    private readonly request = requestPelmar,
  ) {
    // observableRef tracks the reference alone, so answers must be replaced and not changed in
    // place: pushing to items would redraw nothing. The form isn't listed and is therefore
    // observed deeply, which fillIn relies on when it sets one field.
    makeAutoObservable<this, "request" | "askedQuote" | "stage">(
      this,
      {
        customers: observableRef,
        customer: observableRef,
        orders: observableRef,
        order: observableRef,
        quote: observableRef,
        request: false,
        askedQuote: false,
        stage: false,
      },
      { autoBind: true },
    );
  }

  /**
   * The order of the checks matters: an open order leaves its customer set, so order is tested
   * before customer.
   */
  get view() {
    if (!this.connected) return "unconnected";
    if (this.tab === "quote") return "quote";
    if (this.order) return "order";
    return this.customer ? "customer" : "search";
  }

  /** A tab is rendered before its first visit, so the page connects only when it gets the focus. */
  focus(): void {
    if (this.stage !== "unseen") return;
    this.stage = "open";
    // The promise can be dropped because run turns a failure into error.
    void this.connect();
  }

  dispose(): void {
    this.stage = "closed";
  }

  showTab(tab: Tab): void {
    this.error = "";
    this.tab = tab;
  }

  type(field: TextField, text: string): void {
    this[field] = text;
  }

  /** Any change of the form clears the quote, which would no longer match it. */
  fillIn(field: keyof QuoteForm, value: string): void {
    // Pressing the option that is already chosen ends here and keeps the quote.
    if (value === this.form[field]) return;
    this.form[field] = value;
    this.quote = undefined;
  }

  /** Whether back leads to another view of the page, and not out of it. */
  get canStepBack(): boolean {
    // For a bound customer the customer view is where the page starts, so only an order can be
    // left by a step.
    return this.view === "order" || (this.view === "customer" && !this.boundCustomerId);
  }

  /** False if there is no view to go back to: the page is then to be left. */
  stepBack(): boolean {
    this.error = "";
    if (!this.canStepBack) return false;
    // One record per step, the innermost first. The orders and city filters stay behind until
    // openCustomer resets them.
    if (this.order) this.order = undefined;
    else this.customer = undefined;
    return true;
  }

  connect(): Promise<void> {
    return this.run(async () => {
      const context = await this.request("context");
      if (!isRecord(context) || context.valid !== true) throw new Error("Pelmar联调会话无效");
      const customerId = this.boundCustomerId;
      // The page may have closed while the context was loading, and then the customer isn't
      // requested. run discards this result in that case.
      if (!customerId || this.stage === "closed") return { connected: true };
      const customer = await this.fetchCustomer(customerId);
      // All three arrive in one change, so the customer view never shows before its orders. If the
      // orders fail, the page stays unconnected.
      return { connected: true, customer, orders: await this.firstPage(ORDERS, { customerId }) };
    });
  }

  searchCustomers(): Promise<void> {
    return this.run(async () => {
      const keyword = this.searchText.trim();
      // Thrown inside run, so the message ends up in error and no request is sent.
      if (!keyword) throw new Error("请先输入客户名称或手机号");
      return { customers: await this.firstPage(CUSTOMERS, pelmarCustomerQuery(keyword)) };
    });
  }

  moreCustomers(): Promise<void> {
    return this.run(async () => ({
      customers: this.customers && (await this.nextPage(CUSTOMERS, this.customers)),
    }));
  }

  /** Doesn't load the customer's orders, which have a search of their own. */
  openCustomer({ customerId }: PelmarCustomer): Promise<void> {
    return this.run(async () => {
      const customer = await this.fetchCustomer(customerId);
      // Clears what belonged to the previous customer in the same change, so its orders can't
      // appear under the new name.
      return { customer, orders: undefined, startCity: "", endCity: "" };
    });
  }

  searchOrders(): Promise<void> {
    return this.run(async () => {
      const cities = { startCity: this.startCity.trim(), endCity: this.endCity.trim() };
      const query = { customerId: this.customer?.customerId, ...cities };
      return { orders: await this.firstPage(ORDERS, query) };
    });
  }

  moreOrders(): Promise<void> {
    return this.run(async () => ({
      orders: this.orders && (await this.nextPage(ORDERS, this.orders)),
    }));
  }

  /**
   * The open customer's id stands in when the row has none.
   */
  openOrder({ billId, customerId = this.customer?.customerId }: OrderRow): Promise<void> {
    return this.run(async () => ({
      order: readOrder(await this.request("order", { billId, customerId })),
    }));
  }

  askForQuote(): Promise<void> {
    return this.run(async () => {
      // Checks the form first: an invalid one throws here and leaves askedQuote as it was.
      const request = quoteRequestOf(this.form);
      // Stored before the request goes out. If it were stored after the answer, a lost answer
      // would lose the id too, and the retry would count as a new quote.
      this.askedQuote = identifyQuote(request, this.askedQuote);
      const body = { ...request, quoteRequestId: this.askedQuote.id };
      return { quote: readQuote(await this.request("quote", body)) };
    });
  }

  private async run(action: () => Promise<Change>): Promise<void> {
    // A call made during another action is dropped without an error, and isn't queued.
    if (this.busy) return;
    this.busy = true;
    this.error = "";
    // The actions are async functions, so even an error thrown before their first await arrives
    // here as a rejection. The change then holds nothing but the error.
    const change = await action().catch((error) => ({
      error: failureText(error, "请求失败，请重试"),
    }));
    // The result and busy change together, so no render sees one without the other. A closed store
    // is left as it is, still busy.
    if (this.stage !== "closed") runInAction(() => Object.assign(this, change, { busy: false }));
  }

  private async fetchCustomer(customerId: Id): Promise<Customer> {
    return { customerId, ...readCustomer(await this.request("customer", { customerId })) };
  }

  private firstPage<Row>(listing: Listing<Row>, query: object): Promise<Found<Row>> {
    // The first page is the one after an empty page 0, so it is requested with pageNum 1.
    return this.nextPage(listing, { query, pageNum: 0, items: [], hasNext: true });
  }

  private async nextPage<Row>(listing: Listing<Row>, found: Found<Row>): Promise<Found<Row>> {
    const { query } = found;
    const pageNum = found.pageNum + 1;
    const page = listing.read(await this.request(listing.operation, { ...query, pageNum }));
    // Builds a new object, which the reference tracking needs, and leaves found intact if reading
    // the page throws. With 20 rows on page 1, a second page of 7 gives pageNum 2 and 27 items.
    return { query, pageNum, items: [...found.items, ...page.items], hasNext: page.hasNext };
  }
}
