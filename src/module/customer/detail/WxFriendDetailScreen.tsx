import { observer } from "mobx-react-lite";
import type { ReactNode } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { CrmTagsSection } from "@/module/tags/CrmTagsSection";
import { isPelmarPartnerBuild } from "@/session/api/partner";
import { LabelSection } from "./cards/LabelSection";
import type { ContactView } from "./contactView";
import { DetailFooter } from "./DetailFooter";
import { LoadFailure } from "./LoadFailure";
import { boundLayout } from "./layouts/boundLayout";
import { identityLayout } from "./layouts/identityLayout";
import { unboundLayout } from "./layouts/unboundLayout";
import { useFriendDetail } from "./useFriendDetail";
import { usePelmarCard } from "./usePelmarCard";
import type { RequestFriend } from "./WxFriendDetailStore";

type Props = ScreenProps<"WxFriendDetailScreen"> & {
  /** The partner edition has friends of its own. */
  requestFriend?: RequestFriend;
};

/** All that is known of one WeChat contact: a friend, a group, a colleague, a supplier or a peer. */
export const WxFriendDetailScreen = observer(({ navigation, route, requestFriend }: Props) => {
  const { view, loadFailed, load, passOverStamp } = useFriendDetail(route.params, requestFriend);
  const pelmar = usePelmarCard(view, passOverStamp);
  return (
    <GradientContainer>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={loadFailed ? "好友详情" : view.title}
        backgroundColor="transparent"
      />
      {loadFailed ? (
        <LoadFailure onRetry={load} />
      ) : (
        <>
          <Body view={view}>{pelmar.card}</Body>
          {view.isKnown && <DetailFooter view={view} hasPelmarCustomer={pelmar.isBound} />}
        </>
      )}
    </GradientContainer>
  );
});

function layoutOf({ policy }: ContactView) {
  if (policy.isIdentity) return identityLayout;
  return policy.showSales ? boundLayout : unboundLayout;
}

/**
 * Whatever stands below the head waits for the record, so that nothing moves when it comes. The
 * tags load meanwhile: they are outside the layouts, so a change of layout doesn't reload them.
 */
function Body({ view, children }: { view: ContactView; children: ReactNode }) {
  const { policy, detail, wxContactId } = view;
  const layout = layoutOf(view);
  const hasTags = !policy.isGroup && !(isPelmarPartnerBuild && layout === unboundLayout);
  return (
    <ScrollView contentContainerStyle={styles.body}>
      {view.isKnown && <layout.Head view={view} />}
      <View style={detail ? styles.cards : styles.waiting}>
        {policy.showWxLabels && (
          <LabelSection title="微信标签" note="来自当前微信" labels={detail?.wxLabels ?? []} />
        )}
        {hasTags && <CrmTagsSection wxContactId={wxContactId} />}
        <layout.Cards view={view} />
        {children}
      </View>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  body: { gap: theme.space.m, padding: theme.space.l, paddingTop: theme.space.s },
  cards: { gap: theme.space.m },
  waiting: { display: "none" },
});
