/*
 * Draws the cards that are neither a file nor a quote: a head with icon and title, the entries on
 * view, and a footer with what can be done. `shownEntries` divides the card's content by the local
 * `expanded` flag, and its result feeds `Entries`. Folding stays inside this component, while
 * opening a link goes up through `onOpen`, and `opening` comes back to lock that action.
 */
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { ChatIcon, type ChatIconName } from "../ChatIcon";
import { BLUE, LIGHT_BLUE } from "../look";
import { common, type LayoutProps, OPENING } from "./layout";
import { shownEntries, type Type49Kind } from "./presentation";

/**
 * A kind missing here, such as `unsupported`, gets the question mark where the icon is looked up.
 */
const ICONS: Partial<Record<Type49Kind, ChatIconName>> = {
  note: "note",
  merged_forward: "chats",
  link: "link",
  mini_program: "apps",
};

/** A note, a forwarded chat, a link, a mini program, or a message of a kind unknown here. */
export function GeneralCard({ card, opening, onOpen }: LayoutProps) {
  // Kept by the mounted component, so a card reused for another message would keep the first one's
  // fold.
  const [expanded, setExpanded] = useState(false);
  // What remains after `expandable` is exactly the props of `Entries`. With 5 items and none left
  // out by the server, that is 2 items and 3 hidden while folded, then 5 and 0 once expanded.
  const { expandable, ...entries } = shownEntries(card, expanded);
  // `actionLabel` has three uses below: it unfolds a note or a forward, opens a link, or stands as
  // plain text on a mini program. The two actions don't meet on one card, because `presentType49`
  // gives an address to links alone and `shownEntries` lets only notes and forwards expand.
  const { kind, title, description, footer, actionLabel } = card;
  return (
    <View role="group" aria-label={`${footer}：${title}`} style={[common.card, styles.card]}>
      <View style={common.head}>
        <View style={styles.icon}>
          <ChatIcon name={ICONS[kind] ?? "question"} size={20} color={BLUE} />
        </View>
        <View style={common.texts}>
          <Text numberOfLines={1} style={common.small}>
            {footer}
          </Text>
          <Text numberOfLines={2} style={common.title}>
            {title}
          </Text>
          {description !== "" && (
            <Text numberOfLines={3} style={common.small}>
              {description}
            </Text>
          )}
        </View>
      </View>
      <Entries {...entries} />
      <View style={common.footer}>
        <View style={styles.dot} />
        <Text numberOfLines={1} style={[common.small, styles.source]}>
          {footer}
        </Text>
        {expandable && (
          <Action text={expanded ? "收起" : actionLabel} onPress={() => setExpanded(!expanded)} />
        )}
        {card.actionUrl !== "" && (
          <Action
            text={opening ? OPENING : actionLabel}
            isLink
            disabled={opening}
            onPress={onOpen}
          />
        )}
        {kind === "mini_program" && <Text style={common.small}>{actionLabel}</Text>}
      </View>
    </View>
  );
}

function Entries({ items, assets, hidden }: { items: string[]; assets: string[]; hidden: number }) {
  // Items come first, so a place from `items.length` on is an asset and takes the asset colour:
  // with 1 item, place 1 is the first asset.
  const lines = [...items, ...assets];
  if (lines.length === 0) return null;
  return (
    <View style={[common.inset, styles.entries]}>
      {lines.map((line, place) => (
        <Text
          // biome-ignore lint/suspicious/noArrayIndexKey: entries may be equal, and keep their places
          key={place}
          numberOfLines={3}
          style={[styles.entry, place >= items.length && styles.asset]}
        >
          {line}
        </Text>
      ))}
      {hidden > 0 && <Text style={common.small}>{`另有 ${hidden} 条内容未展示`}</Text>}
    </View>
  );
}

interface ActionProps {
  text: string;
  isLink?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

const Action = ({ text, isLink, disabled, onPress }: ActionProps) => (
  <Pressable
    role={isLink ? "link" : "button"}
    disabled={disabled}
    style={({ pressed }) => [reach(13, 12), (pressed || disabled) && common.pressed]}
    onPress={onPress}
  >
    <Text style={styles.action}>{text}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  card: { width: 284 },
  icon: {
    width: 36,
    height: 36,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: theme.radius.m,
    backgroundColor: LIGHT_BLUE,
  },
  entries: { gap: theme.space.xs },
  entry: { fontSize: theme.font.subhead, lineHeight: 19, color: theme.color.text },
  asset: { color: "#96672B" },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: BLUE },
  source: { flex: 1 },
  action: { fontSize: theme.font.subhead, lineHeight: 18, color: BLUE },
});
