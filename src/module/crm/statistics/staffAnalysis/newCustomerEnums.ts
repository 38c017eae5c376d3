import { operateTypeEnum } from "../../taskEnums";

/** Whose new customers a list shows. */
export enum ETableType {
  SALE = "sale",
  OPERATION = "operation",
}

/** The changes of an order that colour its row. */
export const operateTypes = [
  { label: "退单", color: "#FF5E4D", key: operateTypeEnum.back },
  { label: "改单", color: "#00AAFF", key: operateTypeEnum.edit },
];
