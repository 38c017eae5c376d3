import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { systemAlert } from "@/component/alert/AppAlert";
import { NavigationHeader } from "@/component/Header";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useIsTyping } from "@/component/useIsTyping";
import { useStayWhile } from "@/component/useLeaveGuard";
import { useOwned } from "@/component/useOwned";
import { toast } from "@/core/look/toast";
import type { ScreenNavigation, ScreenProps } from "@/core/navigation/routeTable";
import {
  asCallback,
  list,
  maybe,
  oneOf,
  optional,
  record,
  text,
  withDefault,
} from "@/core/reading/answer";
import {
  AUDIENCE_SCOPES,
  MATERIAL_TYPES,
  type MomentsAudienceScope,
} from "@/core/share/momentsEnums";
import { loginCount } from "@/core/storage/login";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import type { AudienceSelection } from "../api";
import { MomentsRootStore } from "../MomentsRootStore";
import { MOMENTS_ROUTES } from "../routeNames";
import { ActionButton } from "../ui/ActionButton";
import { FooterBar } from "../ui/FooterBar";
import { look } from "../ui/look";
import { MomentsAudienceStore } from "./MomentsAudienceStore";
import { PhoneList } from "./PhoneList";
import { AllSummary, ScopeChoice } from "./ScopeChoice";

const SEARCH_DELAY_MS = 280;

const readParams = record({
  mode: withDefault(maybe(oneOf(["REDISPATCH"])), "CREATE" as const),
  draft: maybe(
    record({
      content: optional(text),
      materialType: oneOf(MATERIAL_TYPES),
      mediaRefs: optional(list(text)),
    }),
  ),
  materialId: maybe(text),
  audienceScope: maybe(oneOf(AUDIENCE_SCOPES)),
  onAudienceScope: asCallback<[MomentsAudienceScope]>,
});

/** Chooses the work phones that get a material, and dispatches it. */
export const MomentsAudienceScreen = observer((props: ScreenProps<"MomentsAudienceScreen">) => {
  const { navigation, route } = props;
  const store = useOwned(() => new MomentsAudienceStore(readParams(route.params)));
  const [searchText, setSearchText] = useState("");
  // Between the scope choice and the keyboard there would be no room for the results.
  const isSearching = useIsTyping() && store.audienceScope === "SELECTED";
  useStayWhile(() => store.submitting);
  const { width, height } = useWindowDimensions();

  useEffect(() => {
    const timer = setTimeout(() => store.search(searchText.trim()), SEARCH_DELAY_MS);
    return () => clearTimeout(timer);
  }, [store, searchText]);

  return (
    <View style={look.screen}>
      <NavigationHeader navigation={navigation} navigationTitleItem="派发范围" />
      <View style={[look.page, styles.page, width > height && styles.sideBySide]}>
        {!isSearching && <ScopeChoice store={store} />}
        <View style={[look.card, styles.body]}>
          {store.audienceScope === "ALL" ? (
            <AllSummary store={store} />
          ) : (
            <PhoneList store={store} searchText={searchText} onSearchText={setSearchText} />
          )}
        </View>
      </View>
      <DispatchBar store={store} navigation={navigation} />
    </View>
  );
});

interface DispatchBarProps {
  store: MomentsAudienceStore;
  navigation: ScreenNavigation;
}

const DispatchBar = observer(({ store, navigation }: DispatchBarProps) => {
  function confirm() {
    if (!store.canSubmit) return;
    const { targetCount, audienceSelection } = store;
    const message = `将素材派发给 ${targetCount} 台工作机。派发后由员工自行决定何时使用。`;
    systemAlert("确认派发", message, [
      { text: "再检查一下", style: "cancel" },
      { text: "确认派发", onPress: () => dispatch(audienceSelection) },
    ]);
  }

  async function dispatch(audience: AudienceSelection) {
    const login = loginCount();
    const operation = trackResultUse(UsageFeature.MOMENTS_AUDIENCE);
    const outcome = await store.submit(audience);
    if (login !== loginCount()) return;
    trackResult(UsageFeature.MOMENTS_AUDIENCE, operation, outcome !== undefined);
    if (!outcome) {
      if (store.errorMessage) systemAlert("派发失败", store.errorMessage);
      return;
    }
    MomentsRootStore.invalidateAfterDispatch();
    if (navigation.isFocused()) navigation.push(MOMENTS_ROUTES.dispatchSuccess, outcome);
    // A user who has moved on isn't pulled back, but must know not to dispatch it again.
    else toast.show("派发成功");
  }

  return (
    <FooterBar>
      <Text style={styles.count}>
        {store.audienceScope === "ALL" ? "将派发" : "已选"} {store.targetCount} 台
      </Text>
      <ActionButton
        primary
        label={store.submitting ? "派发中…" : "确认派发"}
        disabled={!store.canSubmit}
        onPress={confirm}
      />
    </FooterBar>
  );
});

const styles = StyleSheet.create({
  page: { flex: 1 },
  /** In landscape there is no room below the scope choice. */
  sideBySide: { flexDirection: "row" },
  body: { flex: 1, padding: 0, overflow: "hidden" },
  count: { flex: 1, fontSize: 15, color: theme.color.text },
});
