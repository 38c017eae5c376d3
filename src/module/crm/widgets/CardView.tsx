/*
 * Draws one card for either list, with cardType choosing the accent, the tags, the owner field and
 * the date of the last contact. The item is a partial mix of both row types, so a value may be
 * missing, and Field then puts a dash in its place.
 */
import { colors } from "@/core/look/colors";
import type { CustomerRow, OpportunityRow } from "../list/rows";
import { CardFrame, CardName, Columns, Field, shortDate } from "./cardParts";
import { TagsView } from "./TagsView";

interface CardViewProps {
  item: Partial<OpportunityRow & CustomerRow>;
  isBatch?: boolean;
  cardType?: "business" | "client";
}

/** An opportunity or a customer with the follower to whom it was handed. */
export function CardView({ item, isBatch, cardType = "business" }: CardViewProps) {
  // Without a cardType the card is drawn as an opportunity.
  const isOpportunity = cardType === "business";
  const color = isOpportunity ? colors.businessActive : colors.clientActive;
  return (
    <CardFrame tick={isBatch ? { ticked: item.check, color } : undefined}>
      <CardName name={item.name} />
      {isOpportunity ? <TagsView alwaysIntention data={tagsOf(item)} /> : <TagsView data={item} />}
      <Columns
        left={
          <>
            {isOpportunity ? (
              <Field label="创建人">{item.createdByName}</Field>
            ) : (
              <Field label="归属人">{item.belongStaffName}</Field>
            )}
            <Field label="分配跟进" numberOfLines={1}>
              {item.assignInfo?.staffName}
            </Field>
          </>
        }
        right={
          <>
            <Field label="上次跟进">
              {shortDate(isOpportunity ? item.lastFollowDate : item.lastServeDate)}
            </Field>
            <Field label="截止时间" numberOfLines={1}>
              {shortDate(item.assignInfo?.deadLine)}
            </Field>
          </>
        }
      />
    </CardFrame>
  );
}

/**
 * Renames an opportunity's fields to those TagsView reads. The industries arrive as one string:
 * "a,b,c,d" becomes four names, of which TagsView shows three by default. An empty string is
 * caught first, since splitting it would give one empty name and so a blank tag.
 */
const tagsOf = ({ intention, bizType, industry }: Partial<OpportunityRow>) => ({
  intention,
  bizTypeName: bizType,
  industryNames: industry ? industry.split(",") : [],
});
