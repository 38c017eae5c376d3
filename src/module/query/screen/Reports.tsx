/*
 * Shows the directory of saved reports, and the opened report with its actions and versions. Rows
 * and versions both call `store.showReport`, and the opened report is drawn from
 * `store.selectedReport`. `ReportActions` asks for the history, which `Versions` then draws from
 * `store.history`.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { box, type } from "../look";
import { placed } from "../placed";
import { itemTitle, type Version } from "../protocol";
import { ReportView } from "../report/ReportView";
import { Busy, QueryButton, type StoreProps } from "./controls";
import { Spot } from "./Spot";

/**
 * Rows are drawn whether or not the directory is loading, so those the store keeps stay visible
 * while more are fetched. The button for more depends on `reportCursor` and is disabled during
 * loading, so that one cursor isn't used twice.
 */
export const ReportDirectory = observer(({ store }: StoreProps) => {
  const { reports, directoryLoading, directoryLoaded } = store;
  // Before the directory is first asked for, not even an empty `Spot` is drawn. The empty notice
  // below waits for `directoryLoaded`, so a list that is still loading isn't called empty.
  if (!directoryLoading && !directoryLoaded && reports.length === 0) return null;
  return (
    <Spot store={store} place="reports" style={box.column}>
      {directoryLoading && <Busy />}
      {directoryLoaded && reports.length === 0 && (
        <Text style={type.caption}>当前没有已保存报告</Text>
      )}
      {placed(reports).map(([place, report]) => (
        <Pressable
          key={place}
          role="button"
          style={({ pressed }) => [box.card, styles.entry, pressed && styles.pressed]}
          onPress={() => store.showReport(report.resourceRef)}
        >
          <View style={styles.entryTexts}>
            <Text style={type.heading}>{itemTitle(report)}</Text>
            <Text style={type.caption}>查看已保存报告</Text>
          </View>
          <Icon name="right" size={16} color={theme.color.textHint} />
        </Pressable>
      ))}
      {store.reportCursor ? (
        <QueryButton
          text="更多报告"
          disabled={directoryLoading}
          onPress={() => store.listReports(true)}
        />
      ) : null}
    </Spot>
  );
});

export const OpenedReport = observer(({ store }: StoreProps) => {
  const { selectedReport: report } = store;
  // A report takes precedence over `reportLoading`: as long as the store keeps the old one, it
  // stays on screen while the next is fetched. The spinner is for when there is none.
  if (!report && !store.reportLoading) return null;
  return (
    <Spot store={store} place="report" style={report && [box.card, box.column]}>
      {report ? (
        <>
          <ReportView bundle={report.data.bundle} />
          <ReportActions store={store} reportRef={report.ref} />
          <Versions store={store} />
        </>
      ) : (
        <Busy />
      )}
    </Spot>
  );
});

/**
 * Each action needs its own capability, so the row can be empty. Both commands are disabled while
 * the store is sending, the history isn't. Export has one button per format, `pdf` reading `导出
 * PDF`, and none without a context.
 */
const ReportActions = observer(({ store, reportRef }: StoreProps & { reportRef: string }) => (
  <View style={box.buttons}>
    {store.can("report.history") && (
      <QueryButton text="历史版本" onPress={() => store.listHistory(reportRef)} />
    )}
    {store.can("report.query") && (
      <QueryButton
        text="更新此报告"
        disabled={store.sending}
        onPress={() => store.command("report.query", reportRef)}
      />
    )}
    {store.can("report.export") &&
      placed(store.context?.exportFormats ?? []).map(([place, format]) => (
        <QueryButton
          key={place}
          text={`导出 ${format.toUpperCase()}`}
          disabled={store.sending}
          onPress={() => store.command("report.export", reportRef, format)}
        />
      ))}
  </View>
));

/**
 * `place` counts from 0, so a version without a number at place 2 is called `版本 3`; a `version_no`
 * of 0 counts as missing too. The first ten characters of an ISO 8601 timestamp are its date.
 */
const versionTitle = ({ version_no, sealed_at }: Version, place: number) =>
  `版本 ${version_no || place + 1}${sealed_at ? ` · ${sealed_at.slice(0, 10)}` : ""}`;

/**
 * An empty history gives `false`, which React draws as nothing.
 */
const Versions = observer(
  ({ store }: StoreProps) =>
    store.history.length > 0 && (
      <Spot store={store} place="versions" style={box.buttons}>
        {placed(store.history).map(([place, version]) => (
          <QueryButton
            key={place}
            text={versionTitle(version, place)}
            onPress={() => store.showReport(version.resourceRef)}
          />
        ))}
      </Spot>
    ),
);

const styles = StyleSheet.create({
  entry: { flexDirection: "row", alignItems: "center" },
  entryTexts: { flex: 1 },
  pressed: { opacity: 0.6 },
});
