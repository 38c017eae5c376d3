/*
 * Lays out the query screen: a header, a scroll area with the scope, messages, reports, albums and
 * notices, and the composer fixed below it. A single `QueryVisit` supplies the store that all
 * these parts share. Presses call the store, and the parts that read the changed values re-render.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { box, type } from "../look";
import { QueryVisit } from "../QueryVisit";
import { ScrollArea } from "../scroll/ScrollArea";
import { AlbumShelf } from "./AlbumShelf";
import { Composer } from "./Composer";
import { Busy, QueryButton, type StoreProps } from "./controls";
import { Messages } from "./Messages";
import { OpenedReport, ReportDirectory } from "./Reports";
import { Spot } from "./Spot";

/** Questions about the company's figures, their answers, saved reports and albums. */
export function QuillonQueryScreen({ navigation }: ScreenProps<"QuillonQueryScreen">) {
  // The screen isn't an observer and only hands the store on. A changing value read from the store
  // here wouldn't be followed, so such reads belong in the parts.
  const visit = useOwned(() => new QueryVisit());
  const { store } = visit;
  // The effect runs again whenever it gets another function, so `visit.focus` has to stay the same
  // one between renders.
  useFocusEffect(visit.focus);
  return (
    <View style={styles.screen}>
      <NavigationHeader navigation={navigation} navigationTitleItem="Quillon查数" />
      <ScrollArea contentStyle={[box.column, styles.content]}>
        <Scope store={store} onRetry={visit.activate} />
        <Messages store={store} />
        <ReportDirectory store={store} />
        <AlbumShelf store={store} />
        <OpenedReport store={store} />
        <Notices store={store} />
      </ScrollArea>
      <Composer visit={visit} />
    </View>
  );
}

/** Whose data these are and what can be done with them, or why that isn't known. */
const Scope = observer(({ store, onRetry }: StoreProps & { onRetry: () => void }) => {
  // Loading, error and scope are independent: a spinner or an error can stand beside a scope that
  // is already known. The retry button needs both the scope and the loading to be absent, so it
  // isn't offered while something is still on its way.
  const { loading, error } = store;
  // Without a context there is no scope, and the names and the list buttons are left out. `||`
  // replaces empty names as well as absent ones, so with neither name known the caption reads
  // `当前账套 · 当前员工`.
  const scope = store.context?.scope;
  return (
    <>
      {loading && <Busy />}
      {scope && (
        <View>
          <Text style={type.heading}>{scope.enterpriseName || "当前企业"}</Text>
          <Text style={type.caption}>
            {`${scope.accountSetName || "当前账套"} · ${scope.staffName || "当前员工"}`}
          </Text>
        </View>
      )}
      {error ? <Failure text={error} /> : null}
      {!scope && !loading && <QueryButton text="重新核对会话" onPress={onRetry} />}
      {scope && !store.can("ask") && (
        <Text style={type.caption}>当前查数暂不可用，请稍后重新进入。</Text>
      )}
      {scope && (
        <View style={box.buttons}>
          {store.can("report.list") && <QueryButton text="我的报告" onPress={store.listReports} />}
          {store.can("album.list") && <QueryButton text="我的相册" onPress={store.listAlbums} />}
        </View>
      )}
    </>
  );
});

/**
 * These come last in the scroll area, where they are easily out of view, so each is a `Spot` of
 * its own. A failure is announced at once as an alert, a file's status politely.
 */
const Notices = observer(({ store }: StoreProps) => (
  <>
    {store.feedback ? (
      <Spot store={store} place="feedback">
        <Failure text={store.feedback} />
      </Spot>
    ) : null}
    {store.fileStatus ? (
      <Spot store={store} place="fileStatus">
        <Text accessibilityLiveRegion="polite" style={type.caption}>
          {store.fileStatus}
        </Text>
      </Spot>
    ) : null}
  </>
));

const Failure = ({ text }: { text: string }) => (
  <Text role="alert" style={[type.body, styles.failure]}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: theme.color.page },
  content: { padding: theme.space.m },
  failure: { color: "#C62F2B" },
});
