/*
 * Turns one entry of the customers list into what the user sees, choosing the component by the
 * row's kind. The row says what to draw, while the tab store takes the taps and holds the state
 * that isn't in the row. Contacts go to an observer of their own. Headers, hints and links don't
 * observe anything, so they change only when the list hands them another row.
 */
import { observer } from "mobx-react-lite";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { EmptyView } from "@/component/list/EmptyView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { IdentityKind } from "@/session/api/bff/friends";
import type { ContactIdentity } from "../identity/contactIdentity";
import type { ColleagueAction } from "./ColleagueDecisions";
import type { CustomersTabStore } from "./CustomersTabStore";
import type { CustomerRow, SectionName } from "./customerRows";
import { sectionText } from "./sectionTexts";
import { WxFriendListItem } from "./WxFriendListItem";

/**
 * The type parameter lets a component accept a single kind of row, as SectionHeader does, and the
 * default covers the whole union.
 */
interface RowProps<Row = CustomerRow> {
  row: Row;
  tab: CustomersTabStore;
}

export function CustomerRowView({ row, tab }: RowProps) {
  if (row.kind === "CONTACT") return <ContactRow item={row.item} section={row.section} tab={tab} />;
  if (row.kind === "HEADER") return <SectionHeader row={row} tab={tab} />;
  const text = sectionText(row);
  // Only an empty friend section gets the large empty view; the others share the one-line state
  // below.
  if (row.kind === "EMPTY" && row.section === "friend") {
    return <EmptyView desc={text} style={styles.noFriends} />;
  }
  if (row.kind === "EMPTY" || row.kind === "LOADING") {
    return (
      <View style={styles.state}>
        {row.kind === "LOADING" && <ActivityIndicator aria-hidden color={theme.color.textHint} />}
        <Text style={styles.hint}>{text}</Text>
      </View>
    );
  }
  // What is left can be tapped. A failed row repeats its own load, and the other asks for the next
  // page; the row itself serves as the place to load.
  const { sections } = tab;
  const load = () => (row.kind === "ERROR" ? sections.retry(row) : sections.loadNextPage(row));
  return (
    <Pressable role="button" style={styles.state} onPress={load}>
      <Text style={styles.link}>{text}</Text>
    </Pressable>
  );
}

/**
 * What a section imposes on its contacts. Being a Record, it won't compile without an entry for a
 * new section name.
 */
const CONTACTS: Record<SectionName, { kind?: IdentityKind; action?: ColleagueAction }> = {
  group: {},
  friend: { action: "MARK" },
  colleague: { action: "CANCEL" },
  supplier: { kind: "SUPPLIER" },
  peer: { kind: "PEER" },
};

interface ContactRowProps {
  item: ContactIdentity;
  section: SectionName;
  tab: CustomersTabStore;
}

/** Takes the contact and not its row, which is a new one after every page. */
const ContactRow = observer(({ item, section, tab }: ContactRowProps) => {
  // The section's kind wins over the contact's: under supplier it is "SUPPLIER" whatever the item
  // says, while a group or friend keeps its own.
  const { kind = item.identityKind, action } = CONTACTS[section];
  const decisions = tab.colleagueDecisions;
  // Only MARK depends on canMarkColleagues; CANCEL stays as it is. The detail screen gets the same
  // kind that the row shows.
  return (
    <WxFriendListItem
      item={item}
      identityKind={kind}
      colleagueAction={action === "MARK" && !tab.canMarkColleagues ? undefined : action}
      colleagueSubmitting={decisions.isSubmitting(item)}
      onPress={() => tab.openDetail(item, kind)}
      onPressBind={() => tab.openBinding(item)}
      onPressColleagueAction={(chosen) => decisions.confirmColleagueDecision(item, chosen)}
      onSwipeableOpen={(swipe) => tab.noteOpenSwipe(swipe)}
    />
  );
});

function SectionHeader({ row, tab }: RowProps<Extract<CustomerRow, { kind: "HEADER" }>>) {
  const title = sectionText(row);
  // A label marks a heading inside a section, such as 面料 under supplier, and gets the indented
  // style.
  const isLabel = row.label !== undefined;
  // The retry link is a sibling of the header's Pressable, so tapping it doesn't also toggle the
  // section. It covers the strip from 56 to 112 points off the right edge, which leaves 收起 or 展开
  // beside it.
  return (
    <View>
      <Pressable
        role="button"
        aria-label={title}
        aria-expanded={row.expanded}
        style={[styles.header, isLabel && styles.labelHeader]}
        onPress={() => tab.toggle(row)}
      >
        <Text numberOfLines={1} style={[styles.title, isLabel && styles.labelTitle]}>
          {title}
        </Text>
        <Text style={styles.hint}>{row.expanded ? "收起" : "展开"}</Text>
      </Pressable>
      {row.failed && (
        <Pressable role="button" style={styles.retry} onPress={() => tab.sections.retry(row)}>
          <Text style={styles.link}>重试</Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: {
    height: theme.touch,
    paddingHorizontal: theme.space.l,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    borderBottomWidth: 1,
    borderBottomColor: theme.color.surface,
    backgroundColor: theme.color.inset,
  },
  labelHeader: {
    paddingLeft: 28,
    borderBottomColor: theme.color.inset,
    backgroundColor: theme.color.surface,
  },
  title: { flex: 1, fontSize: theme.font.body, fontWeight: "700", color: theme.color.text },
  labelTitle: { color: theme.color.textSecondary },
  retry: {
    position: "absolute",
    top: 0,
    right: 56,
    width: 56,
    height: theme.touch,
    alignItems: "center",
    justifyContent: "center",
  },
  state: {
    height: 48,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: theme.space.s,
  },
  noFriends: { paddingBottom: theme.space.l },
  hint: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
  link: { fontSize: theme.font.subhead, color: theme.color.accent },
});
