/*
 * Builds the head and the cards for a contact with bound customers. Both parts get everything from
 * one view object: the head shows the contact and its sales figures and leads on to the customers,
 * while the cards below are chosen by view.policy and view.isMvr. The detail inside the view may
 * still be absent, so the parts draw without it and only the press waits for it.
 */
import { Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { salesMetrics } from "../cards/figures";
import { HeroCard } from "../cards/HeroCard";
import { PreferenceSection } from "../cards/PreferenceSection";
import { PurchaseHistoryEntry } from "../cards/PurchaseHistoryEntry";
import { QuickButtons } from "../cards/QuickButtons";
import { RelatedGroupsCard } from "../cards/RelatedGroupsCard";
import { ServiceDataPanel } from "../cards/ServiceData";
import { openBoundCustomers } from "../contactActions";
import { AiAnalysisCardV2 } from "../portrait/AiAnalysisCard";
import { Portrait } from "../portrait/Portrait";
import type { Layout, LayoutProps } from "./layout";

/** A finger can press the whole block; to a screen reader the hint is its button. */
function Head({ view }: LayoutProps) {
  const { detail, friend, boundCount } = view;
  // Both Pressables spread this one object, so they are disabled together until detail is there
  // and can't come to open different things.
  const press = { disabled: !detail, onPress: () => openBoundCustomers(view) };
  // With accessible false the outer block doesn't swallow its children into one element, so the
  // quick buttons and the hint stay reachable one by one. The tabIndex of -1 keeps the block
  // itself out of the keyboard order.
  return (
    <Pressable accessible={false} tabIndex={-1} {...press}>
      {boundCount > 1 && <Text style={styles.count}>{`已绑 ${boundCount} 个客户`}</Text>}
      <HeroCard
        name={friend.nickname}
        avatar={friend.avatar}
        lastContactText={view.subLine}
        metrics={salesMetrics(detail?.salesData)}
        bigCustomer={detail?.bigCustomer}
        quickButtons={<QuickButtons view={view} />}
      />
      <Pressable role="button" style={styles.hint} {...press}>
        <Text style={styles.hintText}>
          {boundCount > 1 ? "查看各客户单据 ›" : "查看客户单据 ›"}
        </Text>
      </Pressable>
    </Pressable>
  );
}

/**
 * Service data and purchase history hang on the same flag and so come and go together.
 */
const Cards = ({ view }: LayoutProps) => (
  <>
    {!view.isMvr && <PreferenceSection preference={view.detail?.preference} />}
    <Portrait view={view} Card={AiAnalysisCardV2} />
    {view.policy.showService && <ServiceDataPanel data={view.detail?.serviceData} />}
    {view.policy.showService && <PurchaseHistoryEntry wxContactId={view.wxContactId} />}
    {view.policy.showRelatedGroups && <RelatedGroupsCard view={view} />}
  </>
);

/** A friend or a group that is bound to customers of the business system. */
export const boundLayout: Layout = { Head, Cards };

const { color, font, space, touch } = theme;

/**
 * The hint is as high as theme.touch, and its negative bottom margin takes back part of that
 * height from the layout below.
 */
const styles = StyleSheet.create({
  count: {
    alignSelf: "flex-start",
    marginBottom: space.s,
    paddingHorizontal: 10,
    paddingVertical: 3,
    overflow: "hidden",
    borderRadius: 12,
    fontSize: font.caption,
    lineHeight: 18,
    color: color.textOnAccent,
    backgroundColor: color.accent,
  },
  hint: {
    height: touch,
    marginBottom: -space.m,
    paddingHorizontal: space.xs,
    alignItems: "flex-end",
    justifyContent: "center",
  },
  hintText: { fontSize: font.subhead, color: color.accent },
});
