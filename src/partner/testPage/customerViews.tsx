/*
 * Shows the customer side of the page: the search, one customer with its orders, and one order.
 * The views hold no state and request nothing themselves. Typing writes to the store, pressing a
 * row or button starts a store action, and the view changes once the answer has set a customer or
 * an order. Inputs and buttons are disabled while an action runs.
 */
import { observer } from "mobx-react-lite";
import { Button } from "../Button";
import type { Order } from "./answers";
import { Field, Note, Pair, Panel, Row } from "./controls";
import type { PelmarStore } from "./PelmarStore";

type Props = { store: PelmarStore };

/**
 * Also called with the rows of the list, which have the same two city fields.
 */
const routeOf = ({ startCity, endCity }: Order) => `${startCity} → ${endCity}`;
/** A record can come twice, when the pages have shifted between two requests. */
const keyOf = (id: unknown, place: number) => `${id}-${place}`;

/**
 * Before the first search customers is undefined, and undefined === 0 is false, so the note
 * appears just for a search that found nothing.
 */
export const SearchView = observer(({ store }: Props) => {
  const { busy, customers } = store;
  return (
    <Panel>
      <Field
        label="客户名称或手机号"
        value={store.searchText}
        disabled={busy}
        onChange={(text) => store.type("searchText", text)}
      />
      <Button text="搜索客户" disabled={busy} onPress={store.searchCustomers} />
      {customers?.items.length === 0 && <Note text="未找到客户" />}
      {customers?.items.map((customer, place) => (
        <Row
          key={keyOf(customer.customerId, place)}
          title={customer.customerName}
          line={customer.categoryLine}
          disabled={busy}
          onPress={() => store.openCustomer(customer)}
        />
      ))}
      {customers?.hasNext && (
        <Button secondary text="加载更多客户" disabled={busy} onPress={store.moreCustomers} />
      )}
    </Panel>
  );
});

export const CustomerView = observer(({ store }: Props) => {
  // Set whenever the store's view is customer. The optional chaining below is there for the type,
  // which allows undefined.
  const { customer } = store;
  return (
    <>
      <Panel title={customer?.customerName}>
        <Pair label="客户 ID" value={customer?.customerId} />
        <Pair label="手机号" value={customer?.customerPhone} />
        <Pair label="意向线路" value={customer?.categoryLine} />
        <Pair label="录入时间" value={customer?.createDt} />
      </Panel>
      <Orders store={store} />
    </>
  );
});

/**
 * An observer of its own, so typing a city redraws this panel and not the customer's details above
 * it.
 */
const Orders = observer(({ store }: Props) => {
  const { busy, orders } = store;
  // The query button replaces the list with a first page for the cities now typed, while the
  // load-more button repeats the query that the list came from.
  return (
    <Panel title="托运单">
      <Field
        label="起点城市（选填）"
        value={store.startCity}
        disabled={busy}
        onChange={(text) => store.type("startCity", text)}
      />
      <Field
        label="终点城市（选填）"
        value={store.endCity}
        disabled={busy}
        onChange={(text) => store.type("endCity", text)}
      />
      <Button text="查询托运单" disabled={busy} onPress={store.searchOrders} />
      {orders?.items.length === 0 && <Note text="该客户没有符合条件的托运单" />}
      {orders?.items.map((order, place) => (
        <Row
          key={keyOf(order.billId, place)}
          title={routeOf(order)}
          line={`${order.orderNumber} ${order.orderStatusStr}`}
          disabled={busy}
          onPress={() => store.openOrder(order)}
        />
      ))}
      {orders?.hasNext && (
        <Button secondary text="加载更多托运单" disabled={busy} onPress={store.moreOrders} />
      )}
    </Panel>
  );
});

/**
 * The order is read from the store while the parameters are destructured. That is still inside the
 * observed render, so a change of order redraws the panel.
 */
export const OrderView = observer(({ store: { order } }: Props) => (
  <Panel title={order && routeOf(order)}>
    <Pair label="单号" value={order?.orderNumber} />
    <Pair label="运输状态" value={order?.orderStatusStr} />
    <Pair label="创建时间" value={order?.createdDt} />
    <Pair label="客户 ID" value={order?.customerId} />
  </Panel>
));
