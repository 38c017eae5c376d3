import { action, computed, makeObservable, observable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { ListBaseStore, type PageAnswer, type PageRequest } from "@/core/list/ListBaseStore";
import { requireSuccess } from "@/core/reading/success";
import {
  fetchArrearsClientListBff,
  fetchArrearsSellerList,
  fetchArrearsShopList,
} from "@/session/api/bff/tasks";
import { getProviderDisplayName, type R1DataRoute } from "@/session/capability";
import { CommonStore } from "@/session/commonStore";
import { arrearsRoute } from "./access";
import {
  type ArrearsRow,
  type ArrearsSellerItem,
  type ArrearsShopItem,
  adaptArrearsResponse,
  adaptArrearsSellerResponse,
  adaptArrearsShopResponse,
  buildArrearsQuery,
} from "./adapters";
import { getLastMonthRange, type PeriodValue } from "./period";

const HIDDEN = "arrears_capability_hidden";

/** A page, tagged with the route and the filter of its request. */
interface TaggedPage extends PageAnswer<ArrearsRow> {
  __dataRouteAtRequest?: R1DataRoute;
  __filterAtRequest?: string;
}

/** The customers who owe money, by period, shop and seller. Each task view has its own store. */
export class ArrearsStore extends ListBaseStore<ArrearsRow> {
  /** Stays as it is when the month changes. */
  period: PeriodValue;
  shopId: string | undefined = undefined;
  shopName = "";
  shopOptions: ArrearsShopItem[] = [];
  /** Undefined means all sellers. */
  sellerId: string | undefined = undefined;
  sellerName = "";
  sellerOptions: ArrearsSellerItem[] = [];
  /** Sellers are offered only to an account that is one of them. */
  sellerAvailable = false;
  /** A shop is chosen, so the list can be asked for. */
  filtersReady = false;
  businessAvailable = true;
  /** When the first page last came; 0 before. */
  loadedAt = 0;

  /** Distinguishes a choice of all sellers from no choice yet. */
  private sellerInitialized = false;
  private userShopId: string | undefined;
  private readonly filterLoads = new LatestLoads();
  /** Shared by the view and the badge. */
  private filterRequest: Promise<void> | undefined;
  /** Once true, the badge shows the list's own total. */
  private listRequested = false;
  private prefetching = false;

  constructor(now = new Date()) {
    super();
    this.mapKey = "customerId";
    const [prodate1, prodate2] = getLastMonthRange(now);
    this.period = { type: "lastMonth", prodate1, prodate2 };
    makeObservable<this, "takeShops" | "takeSellers">(this, {
      period: observableRef,
      shopId: observable,
      shopName: observable,
      shopOptions: observableRef,
      sellerId: observable,
      sellerName: observable,
      sellerOptions: observableRef,
      sellerAvailable: observable,
      filtersReady: observable,
      businessAvailable: observable,
      isVisible: computed,
      canShareStatement: computed,
      providerName: computed,
      setPeriod: action,
      setShop: action,
      setSeller: action,
      takeShops: action,
      takeSellers: action,
      clearAfterCapabilityHidden: action,
    });
  }

  get dataRoute(): R1DataRoute {
    return arrearsRoute("ARREARS");
  }

  get pdfRoute(): R1DataRoute {
    return arrearsRoute("STATEMENT_PDF");
  }

  get isVisible(): boolean {
    return this.dataRoute !== "HIDDEN";
  }

  get canShareStatement(): boolean {
    return this.pdfRoute !== "HIDDEN";
  }

  get providerName(): string {
    return getProviderDisplayName(CommonStore.user);
  }

  get isMvrProvider(): boolean {
    return CommonStore.user?.providerType === "MVR";
  }

  get listData(): ArrearsRow[] {
    return this.dataSource;
  }

  get canLoadList(): boolean {
    return this.businessAvailable && this.filtersReady && this.shopId !== undefined;
  }

  /** A filter load would have nothing to add. */
  get hasAllFilters(): boolean {
    return this.canLoadList && this.sellerAvailable;
  }

  get filterSignature(): string {
    return [this.period.prodate1, this.period.prodate2, this.shopId, this.sellerId].join("|");
  }

  setPeriod(period: PeriodValue): void {
    this.period = period;
  }

  setShop(shop: ArrearsShopItem | undefined): void {
    if (!shop) return;
    this.shopId = shop.id;
    this.shopName = shop.name;
  }

  setSeller(seller: ArrearsSellerItem | undefined): void {
    this.sellerId = seller?.id;
    this.sellerName = seller ? seller.name || seller.code || seller.id : "";
    this.sellerInitialized = true;
    this.clearRows();
    this.total = 0;
  }

  /** Loads the shops and sellers, and chooses the account's own. The sellers may fail to load. */
  loadFilterCandidates(): Promise<void> {
    if (!this.isVisible) return Promise.reject(new Error(HIDDEN));
    if (this.hasAllFilters) return Promise.resolve();
    if (this.filterRequest) return this.filterRequest;
    const request = this.loadFilters().finally(() => {
      if (this.filterRequest === request) this.filterRequest = undefined;
    });
    this.filterRequest = request;
    return request;
  }

  private async loadFilters(): Promise<void> {
    const keepsShops = this.canLoadList && this.shopOptions.length > 0;
    runInAction(() => {
      this.filtersReady = keepsShops;
    });
    const { dataRoute } = this;
    const load = this.filterLoads.begin();
    const [shops, sellers] = await Promise.allSettled([
      keepsShops ? undefined : fetchArrearsShopList().then(adaptArrearsShopResponse),
      fetchArrearsSellerList().then(adaptArrearsSellerResponse),
    ]);
    if (load.late || dataRoute !== this.dataRoute) throw new Error("arrears_capability_changed");
    if (shops.status === "rejected") throw shops.reason;
    if (shops.value) this.takeShops(shops.value);
    if (!this.businessAvailable) return;
    this.takeSellers(sellers.status === "fulfilled" ? sellers.value : undefined);
  }

  private takeShops(answer: ReturnType<typeof adaptArrearsShopResponse>): void {
    this.businessAvailable = answer.businessAvailable;
    this.userShopId = answer.defaultShopId;
    this.shopOptions = answer.shops;
    this.initDefaultShop();
  }

  private initDefaultShop(): void {
    if (this.shopId !== undefined) return;
    this.setShop(this.resolveDefaultShop());
  }

  /** The account's own shop, else the first. */
  private resolveDefaultShop(): ArrearsShopItem | undefined {
    return this.shopOptions.find(({ id }) => id === this.userShopId) ?? this.shopOptions[0];
  }

  private takeSellers(answer: ReturnType<typeof adaptArrearsSellerResponse> | undefined): void {
    const own = answer?.sellers.find(({ id }) => id === answer.defaultSellerId);
    this.sellerOptions = answer && own ? answer.sellers : [];
    const hasLeft = this.sellerId && !this.sellerOptions.some(({ id }) => id === this.sellerId);
    if (!own || !this.sellerInitialized || hasLeft) this.setSeller(own);
    this.sellerAvailable = own !== undefined;
    this.sellerInitialized = own !== undefined;
    this.filtersReady = this.shopId !== undefined && this.shopOptions.length > 0;
  }

  /** Loads the category's count before its list is opened. Never rejects. */
  async prefetchBadgeTotal(): Promise<void> {
    if (this.prefetching || this.listRequested || this.datas.size > 0 || this.total > 0) return;
    this.prefetching = true;
    try {
      await this.loadFilterCandidates();
      if (this.listRequested || !this.canLoadList) return;
      const load = this.loads.join();
      const page = await this.fetchPage({ pageNo: 1, pageSize: 1 });
      if (load.late || this.listRequested || this.isStale(page)) return;
      const { businessAvailable, total } = adaptArrearsResponse(requireSuccess(page));
      runInAction(() => Object.assign(this, { businessAvailable, total }));
    } catch {
      // The category goes without a count; its view says what is wrong.
    } finally {
      this.prefetching = false;
    }
  }

  /** Nothing on this list changes a debt, so the rows stay if they can't be renewed. */
  override async reload(keepsPlace = false): Promise<void> {
    if (!keepsPlace) this.clearRows();
    await this.loadFirstPage(keepsPlace);
  }

  override async executeRequest(request: PageRequest): Promise<TaggedPage> {
    if (!this.isVisible) throw new Error(HIDDEN);
    if (!this.filtersReady || !this.shopId) throw new Error("请先加载门店筛选");
    this.listRequested = true;
    return this.fetchPage(request);
  }

  private async fetchPage({ pageNo, pageSize }: PageRequest): Promise<TaggedPage> {
    const { period, shopId, sellerId } = this;
    const tags = { __dataRouteAtRequest: this.dataRoute, __filterAtRequest: this.filterSignature };
    const query = buildArrearsQuery({ ...period, shopId, sellerId, pageNo, pageSize });
    return { ...(await fetchArrearsClientListBff<TaggedPage["data"]>(query)), ...tags };
  }

  private isStale(page: TaggedPage): boolean {
    const { dataRoute, filterSignature } = this;
    const { __dataRouteAtRequest: route = dataRoute, __filterAtRequest: filter } = page;
    const isOtherFilter = filter !== undefined && filter !== filterSignature;
    return !this.isVisible || route !== dataRoute || isOtherFilter;
  }

  override dealResponse(page: TaggedPage, replace = false): void {
    if (this.isStale(page)) {
      // A newer load would have dropped this page, so none is running: without a failure the list
      // would wait for ever.
      if (replace) this.paging.fail("first");
      return;
    }
    const { list: rows, businessAvailable } = adaptArrearsResponse(page);
    this.businessAvailable = businessAvailable;
    super.dealResponse({ data: { rows, total: page.data?.total ?? null } }, replace);
    if (replace) this.loadedAt = Date.now();
  }

  /** Forgets all but the period, and drops every answer that is on its way. */
  clearAfterCapabilityHidden(): void {
    this.loads.dispose();
    this.filterLoads.dispose();
    this.filterRequest = undefined;
    this.listRequested = false;
    this.setSeller(undefined);
    this.sellerInitialized = false;
    this.sellerAvailable = false;
    this.sellerOptions = [];
    this.shopId = undefined;
    this.shopName = "";
    this.shopOptions = [];
    this.userShopId = undefined;
    this.filtersReady = false;
    this.businessAvailable = true;
  }
}
