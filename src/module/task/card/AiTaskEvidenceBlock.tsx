/*
 * Draws a purchase order's demands as a list of pressable rows: pictures on the left, the texts
 * read from the message in the middle, a chevron on the right. `describeDemands` prepares a view
 * for each row beforehand, in which an empty string stands for nothing to show, so `Media` and
 * `Texts` merely choose what to draw. A press hands the original demand and the row's position to
 * the caller, which does the navigating.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { TaskIcon } from "../TaskIcon";
import type { Demand, Evidence } from "./cardFields";
import { type DemandView, describeDemands } from "./evidenceCopy";
import { ACCENT_FILL, look, WARNING } from "./look";

interface AiTaskEvidenceBlockProps {
  evidence: Evidence;
  /**
   * The position counts from 0. `TaskMatter` uses it as an index into `purchaseLinks.demands`, so
   * rows and links must be in the same order; otherwise a press opens the chat at another demand's
   * message.
   */
  onPressDemand: (demand: Demand, position: number) => void;
}

/** The messages in which a customer asked for goods, with what was read from each. */
export function AiTaskEvidenceBlock({ evidence, onPressDemand }: AiTaskEvidenceBlockProps) {
  // Without this an order with no demands would still show the padded, coloured block.
  if (evidence.demands.length === 0) return null;
  // The spoken label counts from 1: position 1 with the time 昨天 reads 查看第2条拿货明细，昨天. With an empty
  // time the label ends after 明细. The dividing line is left off the first row.
  return (
    <View testID="ai-task-purchase-order-evidence" style={styles.block}>
      {describeDemands(evidence).map((view, position) => (
        <Pressable
          key={view.key}
          testID={`ai-task-purchase-order-demand-${position}`}
          role="button"
          aria-label={`查看第${position + 1}条拿货明细${view.time && `，${view.time}`}`}
          style={({ pressed }) => [
            styles.demand,
            position > 0 && look.divided,
            pressed && look.pressed,
          ]}
          onPress={() => onPressDemand(view.demand, position)}
        >
          {view.media && <Media media={view.media} />}
          <Texts view={view} />
          <Icon name="right" style={styles.chevron} />
        </Pressable>
      ))}
    </View>
  );
}

function Media({ media }: { media: NonNullable<DemandView["media"]> }) {
  // A pair needs both addresses, since `Captioned` has no placeholder. The captions tell which
  // picture was sent now and which one was quoted.
  if (media.kind === "pair") {
    return (
      <View testID="purchase-order-image-pair" style={styles.pair}>
        <Captioned url={media.current} caption="当前图" />
        <View style={styles.arrow}>
          <TaskIcon name="arrow" size={12} />
        </View>
        <Captioned url={media.quoted} caption="引用图" />
      </View>
    );
  }
  // Kind "picture" gets 56 by 72, the remaining kinds 44 by 44. The slot and the image share the
  // size, so when the address is missing the icon fills the same space and the texts beside it
  // don't shift.
  const size = media.kind === "picture" ? styles.tall : styles.square;
  return (
    <View
      testID={media.kind === "related" ? "purchase-order-related-image" : undefined}
      style={[styles.slot, size]}
    >
      {media.url ? <Image source={media.url} style={size} /> : <TaskIcon name="image" size={20} />}
    </View>
  );
}

const Captioned = ({ url, caption }: { url: string; caption: string }) => (
  <View>
    <Image source={url} style={styles.square} />
    <Text style={[look.note, styles.caption]}>{caption}</Text>
  </View>
);

function Texts({ view }: { view: DemandView }) {
  const { main, quote, media, items, unassigned, confirmation, time } = view;
  // The strings are compared with "" so that each condition gives a boolean: a bare string may not
  // be a child of a `View` in React Native. The heading 开单明细 appears for items or for an
  // unassigned text, whichever exists. An item's number serves as its key even when `isNumbered`
  // hides it, so numbers must not repeat within a demand.
  return (
    <View style={styles.texts}>
      {main !== "" && <Text style={look.text}>{main}</Text>}
      {quote !== "" && <Text style={[look.note, styles.quote]}>{quote}</Text>}
      {media?.kind === "related" && !media.url && <Text style={look.note}>关联图片暂不可用</Text>}
      {(items.length > 0 || unassigned !== "") && <Text style={look.note}>开单明细</Text>}
      {items.map(({ number, garment, detail }) => (
        <View key={number} style={styles.line}>
          {view.isNumbered && (
            <Text testID="purchase-order-item-index" style={styles.number}>
              {number}
            </Text>
          )}
          <Text style={[look.text, styles.shrinks]}>
            <Text style={look.strong}>{garment}</Text>：{detail}
          </Text>
        </View>
      ))}
      {unassigned !== "" && <Text style={look.note}>{unassigned}</Text>}
      {confirmation !== "" && (
        <View style={styles.line}>
          <Text style={[look.note, styles.warning, styles.tag]}>信息不全</Text>
          <Text style={[look.note, styles.warning, styles.shrinks]}>{confirmation}</Text>
        </View>
      )}
      {time !== "" && <Text style={look.note}>{time}</Text>}
    </View>
  );
}

/**
 * The arrow is as tall as the 44 point pictures, not the captioned columns, which centres it on
 * the pictures. In `number` the minimum width equals the line height of 17, so one digit sits in a
 * square and longer numbers widen it. `texts` takes the remaining width and so keeps the chevron
 * at the right edge. `tag` must not shrink, so a long confirmation wraps beside it.
 */
const styles = StyleSheet.create({
  block: {
    paddingLeft: 10,
    paddingRight: 6,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.inset,
  },
  demand: { minHeight: theme.touch, flexDirection: "row", gap: 8, paddingVertical: 10 },
  chevron: { alignSelf: "center" },
  pair: { flexDirection: "row", gap: 2 },
  arrow: { height: 44, justifyContent: "center" },
  caption: { fontSize: 11, textAlign: "center" },
  slot: { alignItems: "center", justifyContent: "center", backgroundColor: theme.color.line },
  square: { width: 44, height: 44, borderRadius: 6 },
  tall: { width: 56, height: 72, borderRadius: 6 },
  texts: { flex: 1, gap: 4 },
  quote: { paddingLeft: 6, borderLeftWidth: 2, borderLeftColor: "#CBD0D9" },
  line: { flexDirection: "row", alignItems: "flex-start", gap: 6 },
  shrinks: { flexShrink: 1 },
  number: {
    minWidth: 17,
    marginTop: 2,
    borderRadius: theme.radius.s,
    fontSize: 11,
    lineHeight: 17,
    textAlign: "center",
    color: theme.color.accent,
    backgroundColor: ACCENT_FILL,
  },
  warning: { color: WARNING.text },
  tag: { flexShrink: 0, paddingHorizontal: 5, borderRadius: 4, backgroundColor: WARNING.fill },
});
