// What screens show of the business system's records, whichever system sent them.

interface BusinessContextRow {
  providerType: string;
  providerName: string;
  unitId: string;
  unitName: string;
  staffId: string;
  staffName: string;
  shops: {
    shopId: string;
    shopName: string;
    shopType: unknown;
    isDefault: unknown;
    enabled: unknown;
  }[];
  permissions?: object | null;
  displayPolicy?: object | null;
  capabilities: string[];
}

export interface BusinessCustomerRow {
  customerId: string;
  customerName: string;
  mobile?: string;
  address?: string;
  vipCode?: string;
  avatar?: string;
  shopId?: string;
  shopName?: string;
  sellerStaffId?: string;
  sellerName?: string;
}

export interface BusinessCustomerSaleRow extends BusinessCustomerRow {
  totalAmount?: string | number | null;
  lastOrderDate?: string;
  bound?: boolean;
}

export const toBusinessContextViewModel = (context: BusinessContextRow) => ({
  provider: { type: context.providerType, name: context.providerName },
  unit: { id: context.unitId, name: context.unitName },
  staff: { id: context.staffId, name: context.staffName },
  shops: context.shops.map((shop) => ({
    id: shop.shopId,
    name: shop.shopName,
    type: shop.shopType,
    isDefault: shop.isDefault === 1,
    enabled: shop.enabled === 1,
  })),
  permissions: copyOf(context.permissions),
  displayPolicy: copyOf(context.displayPolicy),
  capabilities: [...context.capabilities],
});

export const toBusinessCustomerListViewModels = (rows: BusinessCustomerRow[]) => rows.map(customer);

export const toBusinessCustomerSaleSummaryViewModels = (rows: BusinessCustomerSaleRow[]) =>
  rows.map((row) => ({
    ...customer(row),
    totalAmount: row.totalAmount,
    lastOrderDate: row.lastOrderDate,
    bound: row.bound,
  }));

const customer = (row: BusinessCustomerRow) => ({
  id: row.customerId,
  name: row.customerName,
  mobile: row.mobile,
  address: row.address,
  vipCode: row.vipCode,
  avatar: row.avatar,
  shop: { id: row.shopId, name: row.shopName },
  seller: { id: row.sellerStaffId, name: row.sellerName },
});

function copyOf<T extends object>(value: T | null | undefined): T | undefined {
  if (!value) return undefined;
  return (Array.isArray(value) ? [...value] : { ...value }) as T;
}
