/*
 * Builds what stands above the plan's list from the state of the plan store and of the arrears.
 * Which parts appear depends on the view ("today", "tracking" or "other") and on whether the
 * company has the Renka profile. Presses change the stores and nothing here: as the parts are
 * observers, they draw themselves again from the new state. The arrears lie over the ordinary
 * categories, so tabs and category choices go through `arrears` before they reach `store.select`.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { useBackStep } from "@/component/overlay/useBackStep";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import type { ArrearsCategory } from "../arrears/ArrearsCategory";
import { AiTaskPurchaseOrderReviewSummary } from "../card/AiTaskPurchaseOrderReviewSummary";
import { ACCENT_FILL, look, WARNING } from "../card/look";
import { CategoryBar } from "../categories/CategoryBar";
import { RenkaTaskCategories } from "../categories/RenkaTaskCategories";
import type { TrackingFilter } from "./PlanLists";
import type { PlanScreenStore } from "./PlanScreenStore";
import { planCategoryOptions } from "./planTexts";
import type { TaskPlanStore } from "./TaskPlanStore";
import { OtherEntry, TodayCard } from "./TodayCard";

/** A part whose choices lead out of the arrears. */
interface LeavingProps {
  store: TaskPlanStore;
  arrears: ArrearsCategory;
}

/** The header of the plan's list: the views, today's count, any messages, the categories. */
export const PlanHeader = observer(({ screen }: { screen: PlanScreenStore }) => {
  const { store, arrears } = screen;
  // The message "已办结" is left out in the "other" view; other messages show in all views.
  const { view, isRenka, feedback } = store;
  // Empty until the plan has data, so the purchase order summary then gets no tasks.
  const items = store.data?.items ?? [];
  // False outside "today", which renders nothing. With the Renka profile the entry goes inside
  // today's card, otherwise beside the categories; the two places exclude each other.
  const otherEntry = view === "today" && <OtherEntry onPress={screen.openOther} />;
  return (
    <View style={styles.header}>
      <View
        onLayout={({ nativeEvent }) => {
          // The message comes right after this block, and the header has no padding at its top, so
          // the block's height is the message's distance from the header's top. It is measured
          // again when the view changes what the block holds.
          screen.scroll.feedbackTop = nativeEvent.layout.height;
        }}
      >
        {view === "other" && <OtherTitle onBack={() => store.select("today", "all")} />}
        {view !== "other" && !isRenka && <ViewTabs store={store} arrears={arrears} />}
        {view === "today" && <TodayCard store={store}>{isRenka && otherEntry}</TodayCard>}
      </View>
      {feedback !== "" && !(view === "other" && feedback === "已办结") && (
        <View role="alert" style={styles.notice}>
          <Text style={styles.noticeText}>{feedback}</Text>
        </View>
      )}
      <View style={styles.toolbar}>
        <View style={styles.categories}>
          <Categories store={store} arrears={arrears} />
        </View>
        {!isRenka && otherEntry}
      </View>
      {view === "tracking" && !isRenka && <TrackingFilters store={store} />}
      {view !== "other" && store.category === "purchaseOrder" && (
        <AiTaskPurchaseOrderReviewSummary tasks={items.map((item) => item.card)} />
      )}
    </View>
  );
});

/**
 * "other" has no tab: it is entered through `OtherEntry` and left through its own title.
 */
const VIEWS = [
  ["today", "今日待办"],
  ["tracking", "往期跟踪"],
] as const;

const ViewTabs = observer(({ store, arrears }: LeavingProps) => (
  <View role="tablist" style={styles.views}>
    {VIEWS.map(([view, title]) => {
      const isCurrent = view === store.view;
      return (
        <Pressable
          key={view}
          role="tab"
          aria-selected={isCurrent}
          style={styles.tab}
          onPress={() => {
            // Runs for the current tab as well, because the arrears may be open over that view,
            // and pressing its tab is then the way out. The view is selected again only if it
            // differs.
            arrears.leave();
            if (!isCurrent) store.select(view);
          }}
        >
          <Text style={[styles.title, !isCurrent && styles.otherTab]}>{title}</Text>
          {isCurrent && <View style={styles.underline} />}
        </Pressable>
      );
    })}
  </View>
));

function OtherTitle({ onBack }: { onBack: () => void }) {
  // Always on, since this title exists only in the "other" view; the phone's back step and the
  // arrow share one handler.
  useBackStep(true, onBack);
  return (
    <View style={look.row}>
      <Pressable
        testID="plan-other-back"
        role="button"
        aria-label="返回今日待办"
        style={styles.back}
        onPress={onBack}
      >
        <Icon name="left" size={22} color={theme.color.text} />
      </Pressable>
      <Text role="heading" style={styles.title}>
        其他任务
      </Text>
    </View>
  );
}

const Categories = observer(({ store, arrears }: LeavingProps) => {
  // `arrears.choose` comes first and can end the matter: if it returns false, the store is left
  // alone. A key that is the store's category already is not selected again, for example when the
  // arrears are left for the category beneath them. The current filter is passed along, so a
  // change of category keeps it.
  const select = (key: string) => {
    if (arrears.choose(key) && key !== store.category) store.select(store.view, key, store.filter);
  };
  // Both bars mark `arrears.selectedKey`, not the store's category, so that open arrears can be
  // the marked choice. The Renka bar takes the arrears as a separate option and the plain one gets
  // them at the end of its list, where a missing option adds nothing.
  return store.isRenka ? (
    <RenkaTaskCategories
      selected={arrears.selectedKey(store.category)}
      arrears={arrears.option}
      total={store.categoryTotalCount}
      counts={store.renkaCategoryCounts}
      onSelect={select}
    />
  ) : (
    <CategoryBar
      options={planCategoryOptions(store).concat(arrears.option ?? [])}
      selectedKey={arrears.selectedKey(store.category)}
      onSelect={({ key }) => select(key)}
    />
  );
});

/**
 * The pills stand in this order; the first part goes to the store, the second is the text.
 */
const FILTERS: [TrackingFilter, string][] = [
  ["ALL", "全部跟踪"],
  ["ACTION_REQUIRED", "需行动"],
  ["WAITING", "等待中"],
  ["PROPOSAL_PENDING", "进展待核实"],
  ["REVALIDATION_REQUIRED", "来源需核实"],
];

/**
 * A press keeps the category and changes the filter alone. The view is given as "tracking" because
 * the header shows this row in no other.
 */
const TrackingFilters = observer(({ store }: { store: TaskPlanStore }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    contentContainerStyle={styles.filters}
  >
    {FILTERS.map(([filter, title]) => (
      <Pressable
        key={filter}
        role="button"
        aria-selected={filter === store.filter}
        style={[look.row, look.target]}
        onPress={() => store.select("tracking", store.category, filter)}
      >
        <Text style={[styles.pill, filter === store.filter && styles.chosenPill]}>{title}</Text>
      </Pressable>
    ))}
  </ScrollView>
));

/**
 * An unchosen pill has a transparent border of the same width, so choosing it moves none of its
 * neighbours. The underline is positioned absolutely for a similar reason: it takes no room in the
 * tab, and the title stays where it is when the tab becomes current.
 */
const styles = StyleSheet.create({
  header: { paddingBottom: theme.space.xs },
  views: { flexDirection: "row", gap: theme.space.xl, paddingHorizontal: theme.space.l },
  tab: { height: theme.touch, alignItems: "center", justifyContent: "center" },
  title: { fontSize: theme.font.heading, fontWeight: "700", color: theme.color.text },
  otherTab: { fontWeight: "400", color: theme.color.textSecondary },
  underline: {
    position: "absolute",
    bottom: 2,
    width: 22,
    height: 3,
    borderRadius: 2,
    backgroundColor: theme.color.accent,
  },
  back: {
    width: theme.touch,
    height: theme.touch,
    alignItems: "flex-end",
    justifyContent: "center",
    paddingRight: 6,
  },
  notice: {
    minHeight: theme.touch,
    justifyContent: "center",
    marginHorizontal: theme.space.m,
    marginVertical: theme.space.xs,
    paddingHorizontal: theme.space.m,
    paddingVertical: theme.space.s,
    borderRadius: theme.radius.m,
    backgroundColor: WARNING.fill,
  },
  noticeText: { fontSize: theme.font.subhead, lineHeight: 19, color: WARNING.text },
  toolbar: { flexDirection: "row", alignItems: "center" },
  categories: { flex: 1 },
  filters: { gap: 6, paddingHorizontal: theme.space.m },
  pill: {
    paddingHorizontal: 8,
    paddingVertical: 5,
    overflow: "hidden",
    borderWidth: 1,
    borderColor: "transparent",
    borderRadius: 15,
    backgroundColor: theme.color.surface,
    fontSize: theme.font.caption,
    color: theme.color.textSecondary,
  },
  chosenPill: {
    borderColor: theme.color.accent,
    backgroundColor: ACCENT_FILL,
    fontWeight: "700",
    color: theme.color.accent,
  },
});
