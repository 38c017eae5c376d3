/*
 * Shows the quote form and, below it, the schemes of the last quote. The tables of fields, choices
 * and fees drive the rendering, and their keys are the property names used in the form and the
 * answer. Edits go through the store's fillIn, which also removes a shown quote, so the form and
 * the schemes on screen belong together.
 */
import { observer } from "mobx-react-lite";
import { View } from "react-native";
import { theme } from "@/component/theme";
import { Button } from "../Button";
import type { Quote } from "./answers";
import { Choices, Field, Note, Pair, Panel } from "./controls";
import type { PelmarStore } from "./PelmarStore";

/**
 * as const keeps the keys as literal types, so a key that the form lacks is a type error in
 * form[field].
 */
const FIELDS = [
  ["originName", "起点城市"],
  ["originCode", "起点区划代码"],
  ["destinationName", "终点城市"],
  ["destinationCode", "终点区划代码"],
  ["vehicleValue", "车辆保额（万元）"],
  ["transportDate", "计划托运日期（YYYY-MM-DD，选填）"],
] as const;

/**
 * The values are strings that quoteRequestOf copies into the request as they are, while the titles
 * are just for display.
 */
const CHOICES = [
  {
    field: "modelStatus",
    options: [
      ["1", "新车"],
      ["2", "二手车"],
    ],
  },
  {
    field: "drivingStatus",
    options: [
      ["1", "可正常行驶"],
      ["2", "不可正常行驶"],
    ],
  },
  {
    field: "transportMode",
    options: [
      ["CARRIER", "板车"],
      ["CARRIER_DRIVER", "板车＋代驾"],
    ],
  },
] as const;

/**
 * Listed in the order shown. quotePrice is absent because it is the heading of the panel.
 */
const FEES = [
  ["transport", "干线运输费"],
  ["pickupDelivery", "提车服务费"],
  ["delivery", "送车服务费"],
  ["insurance", "保险费"],
  ["systemPrice", "系统价"],
  ["systemPriceWithTax", "含税系统价"],
  ["quotePriceWithTax", "含税报价"],
] as const;

interface Props {
  store: PelmarStore;
  scrollTo(y: number): void;
}

export const QuoteView = observer(({ store, scrollTo }: Props) => {
  const { busy, form, quote } = store;
  // The fragment adds no view of its own, so the y from onLayout is measured from the top of the
  // scrolled content, as scrollTo expects.
  return (
    <>
      <Panel title="线路和车辆">
        {FIELDS.map(([field, label]) => (
          <Field
            key={field}
            label={label}
            value={form[field]}
            disabled={busy}
            onChange={(text) => store.fillIn(field, text)}
          />
        ))}
        {CHOICES.map(({ field, options }) => (
          <Choices
            key={field}
            options={options}
            chosen={form[field]}
            disabled={busy}
            onChoose={(value) => store.fillIn(field, value)}
          />
        ))}
        <Note text="交接方式：自送自提" />
        <Button text="获取报价" disabled={busy} onPress={store.askForQuote} />
      </Panel>
      {quote && (
        // The form fills the screen, so the page scrolls to the quote below it.
        <View
          style={{ gap: theme.space.m }}
          onLayout={({ nativeEvent }) => scrollTo(nativeEvent.layout.y)}
        >
          <Schemes quote={quote} />
        </View>
      )}
    </>
  );
});

const Schemes = ({ quote }: { quote: Quote }) =>
  quote.schemes.map(({ schemeId, insuranceAmount, feeDetails }, place) => (
    <Panel key={schemeId ?? place} title={feeDetails.quotePrice && `¥${feeDetails.quotePrice}`}>
      <Pair label="报价编号" value={quote.quoteId} />
      <Pair label="保险保额" value={insuranceAmount && `${insuranceAmount} 元`} />
      {FEES.map(([fee, label]) => (
        <Pair key={fee} label={label} value={feeDetails[fee]} />
      ))}
    </Panel>
  ));
