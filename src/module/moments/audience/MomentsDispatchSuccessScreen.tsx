import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { colors } from "@/core/look/colors";
import { NavigationService } from "@/core/navigation/NavigationService";
import { MAIN_TABS } from "@/core/navigation/routeNames";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asNumber } from "@/core/reading/answer";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackUse } from "@/core/usage/usageTracker";
import { MomentsRootStore } from "../MomentsRootStore";
import { MOMENTS_ROUTES } from "../routeNames";
import { ActionButton } from "../ui/ActionButton";
import { look } from "../ui/look";

function showCreated(): void {
  MomentsRootStore.selectScope("CREATED");
  NavigationService.navigate(MAIN_TABS);
}

/** Returns to the editor that the material came from, if still open, and leaves it as it was. */
const createAnother = () => NavigationService.navigate(MOMENTS_ROUTES.create);

export function MomentsDispatchSuccessScreen(props: ScreenProps<"MomentsDispatchSuccessScreen">) {
  const delivered = asNumber(props.route.params.deliveredCount) ?? 0;
  const alreadyReceived = asNumber(props.route.params.alreadyReceivedCount) ?? 0;

  useEffect(() => trackUse(UsageFeature.MOMENTS_SUCCESS), []);

  return (
    <View style={styles.screen}>
      <View style={[look.center, styles.result]}>
        <View aria-hidden style={[look.center, styles.badge]}>
          <Text style={styles.tick}>✓</Text>
        </View>
        <Text role="heading" style={styles.title}>
          派发成功
        </Text>
        <Text style={styles.line}>已派发给 {delivered} 台工作机</Text>
        {alreadyReceived > 0 && (
          <Text style={look.note}>另有 {alreadyReceived} 台此前已经收到</Text>
        )}
      </View>
      <View style={styles.row}>
        <ActionButton label="查看我创建的" onPress={showCreated} />
      </View>
      <View style={styles.row}>
        <ActionButton primary label="继续创建" onPress={createAnother} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    gap: theme.space.m,
    paddingHorizontal: theme.space.xl,
    paddingBottom: theme.space.xl,
    backgroundColor: theme.color.surface,
  },
  result: { flex: 1, gap: theme.space.s },
  badge: { width: 76, height: 76, borderRadius: 38, backgroundColor: colors.greenDown },
  tick: { fontSize: 38, fontWeight: "700", color: theme.color.textOnAccent },
  title: { marginTop: theme.space.m, fontSize: 22, fontWeight: "700", color: theme.color.text },
  line: { fontSize: 15, color: theme.color.textSecondary },
  row: { flexDirection: "row" },
});
