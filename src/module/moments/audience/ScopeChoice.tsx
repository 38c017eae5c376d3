/*
 * Lets the user dispatch to all work phones or to chosen ones, and sums up the first choice. Both
 * options read and write the store's audienceScope, so at most one is checked. The number of
 * phones comes from the same store: before it is first known, the option says that it is being
 * fetched, and the summary shows a loading mark or the error with a retry.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { MomentsAudienceScope } from "@/core/share/momentsEnums";
import { look } from "../ui/look";
import { Loading, Notice } from "../ui/Notice";
import type { MomentsAudienceStore } from "./MomentsAudienceStore";
import { Badge, RadioMark } from "./marks";

interface Props {
  store: MomentsAudienceStore;
}

export const ScopeChoice = observer(({ store }: Props) => (
  <View role="radiogroup" aria-label="选择派发范围" style={[look.card, styles.choice]}>
    <Text role="heading" style={look.cardTitle}>
      选择派发范围
    </Text>
    <ScopeOption
      store={store}
      scope="ALL"
      title="全部工作机"
      badge="默认"
      description={
        store.loading && !store.initialized
          ? "正在获取工作机数量…"
          : `本次可派发 ${store.eligibleCount} 台，包含当前工作机`
      }
    />
    <ScopeOption
      store={store}
      scope="SELECTED"
      title="指定工作机"
      description="搜索并选择需要收到素材的工作机"
    />
  </View>
));

interface OptionProps extends Props {
  scope: MomentsAudienceScope;
  title: string;
  badge?: string;
  description: string;
}

/**
 * Keeps no state: choosing one option unchecks the other through the store's scope. The testID is
 * built from the scope in lower case, so "SELECTED" gives "moments-audience-selected".
 */
const ScopeOption = observer(({ store, scope, title, badge, description }: OptionProps) => {
  const checked = store.audienceScope === scope;
  return (
    <Pressable
      role="radio"
      aria-checked={checked}
      testID={`moments-audience-${scope.toLowerCase()}`}
      style={[styles.option, checked && styles.chosen]}
      onPress={() => store.setAudienceScope(scope)}
    >
      <RadioMark checked={checked} />
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Text style={styles.title}>{title}</Text>
          {badge ? <Badge text={badge} /> : null}
        </View>
        <Text style={look.note}>{description}</Text>
      </View>
    </Pressable>
  );
});

/** What a dispatch to all work phones would do. */
export const AllSummary = observer(({ store }: Props) => {
  // Tested before the error, so that a retry in progress shows as loading even if the old message
  // is still set. Once the store is initialized, neither a later load nor a later error takes the
  // place of the count.
  if (!store.initialized && store.loading) return <Loading />;
  if (!store.initialized && store.errorMessage) {
    const retry = { label: "重新获取", onPress: () => store.search("") };
    return <Notice text={store.errorMessage} retry={retry} />;
  }
  // Also reached when nothing has been loaded, nothing is loading and there is no error; the count
  // is then whatever the store holds.
  return (
    <View style={[look.center, styles.summary]}>
      <Text style={styles.title}>
        {store.params.mode === "REDISPATCH" ? "将派发给尚未收到的" : "将派发给本企业当前有效的"}
      </Text>
      <Text style={styles.count}>{store.eligibleCount} 台工作机</Text>
      <Text style={look.note}>包含当前工作机，提交前会再次核对范围</Text>
    </View>
  );
});

const styles = StyleSheet.create({
  /** In landscape, where the phones are listed beside it, it takes half of the width. */
  choice: { minWidth: "50%", gap: theme.space.s },
  option: {
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    padding: theme.space.m,
    borderRadius: theme.radius.m,
    borderWidth: 1,
    borderColor: theme.color.line,
  },
  chosen: { borderColor: theme.color.accent, backgroundColor: "#F7F9FF" },
  texts: { flex: 1, gap: 2 },
  titleLine: { flexDirection: "row", alignItems: "center", gap: theme.space.s },
  title: { fontSize: 15, color: theme.color.text },
  summary: { flex: 1, gap: theme.space.s },
  count: { fontSize: 28, fontWeight: "700", color: theme.color.accent },
});
