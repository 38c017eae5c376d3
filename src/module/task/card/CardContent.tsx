/*
 * Draws the middle of a task card: what the task is about, what can be offered to the customer,
 * and the suggested reply. `TaskMatter` follows choices that the view has already made, such as
 * the kind of body and the purchase part, while `Offers` and `Suggestion` work from plain values.
 * Empty strings and missing records leave their element out, so a sparse task gives a short card.
 * The script and the suggestion share one copy button, and a press on a demand goes on to
 * `openChat`.
 */
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { CopyBtn } from "@/component/button/CopyBtn";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { AiSparkleIcon } from "./AiSparkleIcon";
import { AiTaskEvidenceBlock } from "./AiTaskEvidenceBlock";
import { openChat } from "./cardActions";
import type { BizData } from "./cardFields";
import type { CardView } from "./describeCard";
import { ACCENT_FILL, look } from "./look";
import { RenkaProfileBody, RenkaPurchaseBody, RenkaWakeupBody } from "./RenkaBodies";

/** Why the task exists and what it asks for. */
export function TaskMatter({ view }: { view: CardView }) {
  const { task, title, preferenceTags, body, script, purchasePart } = view;
  // `body` has a single kind, so at most one of the three bodies is drawn; likewise `purchasePart`
  // gives either the summary or the evidence. The tags are their own keys and must not repeat. A
  // press on a demand ignores the demand itself, because its link is already worked out: the
  // second row reports position 1 and opens `purchaseLinks.demands[1]`.
  return (
    <>
      {title !== "" && <Text style={styles.title}>{title}</Text>}
      {preferenceTags.length > 0 && (
        <View style={styles.pills}>
          {preferenceTags.map(({ tag }) => (
            <Text key={tag} style={styles.pill}>
              {tag}
            </Text>
          ))}
        </View>
      )}
      {body?.kind === "wakeup" && <RenkaWakeupBody task={task} />}
      {body?.kind === "profile" && <RenkaProfileBody profile={body.profile} />}
      {body?.kind === "reason" && (
        <View style={look.box}>
          <Text style={look.text}>{body.text}</Text>
        </View>
      )}
      {script !== "" && (
        <View style={look.box}>
          <View style={look.headingRow}>
            <Text style={look.heading}>跟进话术</Text>
            <CopyWords words={script} />
          </View>
          <Text selectable style={look.text}>
            {script}
          </Text>
        </View>
      )}
      {purchasePart === "summary" && <RenkaPurchaseBody task={task} />}
      {purchasePart === "evidence" && (
        <AiTaskEvidenceBlock
          evidence={task.bizData.purchaseOrderEvidence}
          onPressDemand={(_, position) => openChat(view.purchaseLinks.demands[position])}
        />
      )}
    </>
  );
}

/** What the employee can offer: a style, a coupon. */
export const Offers = ({ goodsSnapshot: goods, couponTemplate: coupon }: BizData) => (
  <>
    {goods && (
      <View style={[look.box, styles.goods]}>
        {goods.goodsImage !== "" && <Image source={goods.goodsImage} style={styles.goodsImage} />}
        <View style={styles.grows}>
          <Text numberOfLines={2} style={look.text}>
            {goods.goodsName}
          </Text>
          {goods.onSaleDate !== "" && <Text style={look.note}>上架日期：{goods.onSaleDate}</Text>}
        </View>
      </View>
    )}
    {coupon && (
      <View style={[look.box, styles.coupon]}>
        <View style={look.headingRow}>
          <Text numberOfLines={1} style={[look.text, look.strong, styles.grows]}>
            {coupon.couponName}
          </Text>
          {coupon.amount !== undefined && <Text style={styles.amount}>¥{coupon.amount}</Text>}
        </View>
        {coupon.scope !== "" && <Text style={look.note}>适用范围：{coupon.scope}</Text>}
        {coupon.validDays !== undefined && (
          <Text style={look.note}>有效期：{coupon.validDays} 天</Text>
        )}
      </View>
    )}
  </>
);

/**
 * The heading stays even when the reply is empty, because it may carry the completion button.
 * `action` comes before the copy button, so with the reply 您好 the card reads AI建议, 标记完成, 复制, 您好.
 * The card passes false when the button belongs elsewhere, and React draws nothing for that.
 */
export const Suggestion = ({ reply, action }: { reply: string; action: ReactNode }) => (
  <View>
    <View style={[look.row, look.target]}>
      <AiSparkleIcon size={12} />
      <Text style={[look.heading, styles.grows, styles.suggestion]}>AI建议</Text>
      <View style={styles.suggestionActions}>
        {action}
        <CopyWords words={reply} />
      </View>
    </View>
    {reply !== "" && <Text style={look.text}>{reply}</Text>}
  </View>
);

/**
 * `Suggestion` passes its reply here even when it is empty, and the card's tests expect no 复制 in
 * that case. The script's box is drawn only with words in it.
 */
const CopyWords = ({ words }: { words: string }) => (
  <CopyBtn value={words} txt="复制" toastTxt="话术已复制" />
);

/**
 * `grows` gives the text the width left over in its row. That pushes the amount or the buttons to
 * the right edge and makes a long name wrap or get cut instead of moving them. The radius of 11 in
 * `pill` is half its line height of 22, which rounds the ends fully.
 */
const styles = StyleSheet.create({
  title: { fontSize: 15, lineHeight: 22, fontWeight: "700", color: theme.color.text },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
  pill: {
    paddingHorizontal: 8,
    borderRadius: 11,
    fontSize: theme.font.caption,
    lineHeight: 22,
    color: theme.color.accent,
    backgroundColor: ACCENT_FILL,
  },
  grows: { flex: 1 },
  goods: { flexDirection: "row", alignItems: "center", gap: 10 },
  goodsImage: { width: 56, height: 56, borderRadius: 6 },
  coupon: { gap: 2, backgroundColor: "#FFF4F0" },
  amount: { marginLeft: 8, fontSize: theme.font.heading, fontWeight: "700", color: "#C9302C" },
  suggestion: { color: theme.color.accent },
  suggestionActions: { flexDirection: "row", alignItems: "center", gap: 16 },
});
