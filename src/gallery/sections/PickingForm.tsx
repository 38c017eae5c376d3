/*
 * Renders one form row per entry of a static list and keeps the answers in a single record. Each
 * row reports a change with its key, an id and a display value; `Form` stores the pair under that
 * key and passes it back to the same row on the next render. Adding a row therefore takes only a
 * new entry in `FORM_ITEMS`.
 */
import { useState } from "react";
import { FormItemView } from "@/component/form/FormItemView";
import { type FormItem, ListItemTypes } from "@/component/form/types";
import { IFromType } from "@/component/select/searchListSources";
import { formSources } from "../pickingSources";

/**
 * "否" has the value 0, so an answer must be compared with undefined and not tested for truthiness.
 * `Form` passes 0 on unchanged.
 */
const YES_NO = [
  { codeValue: 1, codeName: "是" },
  { codeValue: 0, codeName: "否" },
];
/**
 * Builds options from names separated by single spaces and numbers them from 1: "休闲 通勤 运动 国风"
 * gives the values 1 to 4. A name can't contain a space, and inserting one in the middle shifts
 * the values after it.
 */
const few = (names: string) =>
  names.split(" ").map((codeName, at) => ({ codeName, codeValue: at + 1 }));

/**
 * `key` serves both as the React key and as the field name in the form's state, so it must be
 * unique. The array's order is the order on screen.
 */
const FORM_ITEMS: FormItem[] = [
  {
    key: "staffId",
    title: "跟进人",
    type: ListItemTypes.listItemTypePush,
    hasArrow: true,
    isRequire: true,
    fromType: IFromType.staff,
  },
  { key: "deadLine", title: "截止时间", type: ListItemTypes.listItemTypeDate, isRequire: true },
  { key: "name", title: "客户名称", type: ListItemTypes.listItemTypeNormal, subTitle: "（选填）" },
  {
    key: "phone",
    title: "手机号",
    type: ListItemTypes.listItemTypeNormal,
    inputType: "phone",
  },
  {
    key: "source",
    title: "来源",
    type: ListItemTypes.listItemTypePop,
    hasArrow: true,
    popData: few("自然进店 朋友介绍 线上咨询"),
  },
  {
    key: "industryId",
    title: "主营行业",
    type: ListItemTypes.listItemTypeDict,
    hasArrow: true,
    isMulti: true,
    dictKey: "industries",
  },
  {
    key: "cityId",
    title: "所在城市",
    type: ListItemTypes.listItemTypePicker,
    hasArrow: true,
    dictKey: "addressDictList",
  },
  { key: "bizTypeId", title: "经营类型", type: ListItemTypes.listItemTypePopup, hasArrow: true },
  { key: "isChain", title: "是否连锁", type: ListItemTypes.listItemTypeSwitch },
  {
    key: "hasShop",
    title: "有无门店",
    type: ListItemTypes.listItemTypeRadio,
    popData: YES_NO,
    horizontal: true,
  },
  {
    key: "level",
    title: "客户等级",
    type: ListItemTypes.listItemTypeRadio,
    popData: few("A级 B级 C级 D级"),
  },
  { key: "openTime", title: "营业时间", type: ListItemTypes.listItemTypeDateRange, hasArrow: true },
  {
    key: "tags",
    title: "常用功能",
    type: ListItemTypes.listItemTypeMultiSelect,
    alignColumn: true,
    popData: few("开单 库存 对账 直播 报表"),
  },
  {
    key: "styles",
    title: "风格",
    type: ListItemTypes.listItemTypeMultiSelect2,
    alignColumn: true,
    popData: few("休闲 通勤 运动 国风"),
  },
  {
    key: "images",
    title: "门店照片",
    type: ListItemTypes.listItemTypeImage,
    alignColumn: true,
    max: 3,
  },
  {
    key: "remark",
    title: "备注",
    type: ListItemTypes.listItemTypeTextarea,
    alignColumn: true,
    hideBottomLine: true,
  },
];

/** A form with a row of every kind. */
export function Form() {
  // Has no entry for a row until its first answer, which is why the reads below use `?.` and hand
  // undefined to an untouched row. The update works on the latest state, so two rows that answer
  // before the next render don't overwrite each other.
  const [form, setForm] = useState<Record<string, { valueId: unknown; value: unknown }>>({});
  return FORM_ITEMS.map((item) => (
    <FormItemView
      key={item.key}
      item={item}
      sources={formSources}
      valueId={form[item.key]?.valueId}
      value={form[item.key]?.value as string}
      callBack={(key, valueId, value) =>
        setForm((before) => ({ ...before, [key]: { valueId, value } }))
      }
    />
  ));
}
