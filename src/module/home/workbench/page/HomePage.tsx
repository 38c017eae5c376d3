/*
 * Connects the home page's store to its cards: quick entries, customer counts and period
 * statistics. The store is handed in by the parent, while the opener for the quick entries belongs
 * to this component.
 */
import { observer } from "mobx-react-lite";
import { useOwned } from "@/component/useOwned";
import type { HomePageStore } from "../HomePageStore";
import { PulledPage } from "../PulledPage";
import { ClientCard } from "./ClientCard";
import { QuickEntries } from "./QuickEntries";
import { QuickEntryOpener } from "./QuickEntryOpener";
import { StatisticsCard } from "./StatisticsCard";

/** The page 首页. A pull to refresh waits for no answer: the spinner disappears on release. */
export const HomePage = observer(({ store }: { store: HomePageStore }) => {
  const opener = useOwned(() => new QuickEntryOpener(store));
  // Starts both reloads without awaiting them, in keeping with the constant refreshing={false}.
  const pull = () => {
    store.refresh();
    store.loadCounts();
  };
  // Each source has its own isUnknown flag, so a failed request blanks its own figures and leaves
  // the other cards alone.
  return (
    <PulledPage refreshing={false} onRefresh={pull}>
      <QuickEntries entries={store.quickAccessList} onPress={opener.onPressQuickEntry} />
      <ClientCard
        data={store.follows.isUnknown ? undefined : store.panelData}
        formalData={store.customers.isUnknown ? undefined : store.formalPanelData}
      />
      <StatisticsCard
        data={store.changes.isUnknown ? undefined : store.staticData}
        tabItems={store.statTabList}
        onChangeTab={(index) => store.choosePeriod(index)}
      />
    </PulledPage>
  );
});
