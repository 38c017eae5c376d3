/*
 * Keeps three pieces of state that load separately: a paged directory, the open report and its
 * versions. The directory admits one request at a time through its loading flag, while the report
 * and the versions use load tokens, so that a newer request takes over from an older one. Opening
 * a report clears the versions, because they belong to the report that was open before. Each read
 * goes through the activation, and a missing answer is treated as a failed read.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import { maybe, text } from "@/core/reading/answer";
import type { Activation } from "./Activation";
import { type Item, type ReadAnswer, readItems, readVersions, type Version } from "./protocol";

const PAGE_SIZE = 20;

/** The employee's saved reports, the one that is open, and its versions. */
export class SavedReports {
  reports: Item[] = [];
  directoryLoading = false;
  /** The last request for a page was answered. */
  directoryLoaded = false;
  reportCursor: string | undefined = undefined;
  /**
   * `ref` is the reference that was asked for; `showUpdated` compares it to see whether the same
   * report is still open.
   */
  selectedReport: { ref: string; data: ReadAnswer["data"] } | undefined = undefined;
  reportLoading = false;
  history: Version[] = [];

  /**
   * Kept apart from the history loads, so that asking for versions doesn't make a report that is
   * still loading late.
   */
  private readonly reportLoads = new LatestLoads();
  private readonly historyLoads = new LatestLoads();

  constructor(private readonly activation: Activation) {
    makeAutoObservable<this, "activation" | "reportLoads" | "historyLoads">(this, {
      reports: observableRef,
      selectedReport: observableRef,
      history: observableRef,
      activation: false,
      reportLoads: false,
      historyLoads: false,
    });
  }

  async listReports(nextPage = false): Promise<void> {
    // A second call during a load does nothing, and neither does asking for a next page without a
    // cursor.
    if (this.directoryLoading || (nextPage && !this.reportCursor)) return;
    this.directoryLoading = true;
    if (!nextPage) this.activation.pointAt("reports");
    // Spreading `false` adds nothing, so the first page is requested without a `cursor` key.
    const parameters = { limit: PAGE_SIZE, ...(nextPage && { cursor: this.reportCursor }) };
    const answer = await this.activation.read("report.list", { parameters });

    const listed = nextPage ? this.reports : [];
    // Pages can overlap if the list changes between requests. With A and B listed, an answer of B
    // and C adds just C.
    const known = new Set(listed.map(({ resourceRef }) => resourceRef));
    const added = readItems(answer?.data.items).filter((one) => !known.has(one.resourceRef));
    runInAction(() => {
      this.reports = [...listed, ...added];
      this.directoryLoaded = answer !== undefined;
      // An empty cursor counts as none, which ends the paging.
      this.reportCursor = maybe(text)(answer?.data.next_cursor) || undefined;
      this.directoryLoading = false;
      if (answer && !nextPage) this.activation.pointAt("reports");
    });
  }

  /** Opens a report, or one of its versions. */
  async showReport(resourceRef: string): Promise<void> {
    const load = this.reportLoads.begin();
    // Versions still on their way belong to the previous report and must not fill the history that
    // is cleared below.
    this.historyLoads.dispose();
    this.reportLoading = true;
    this.selectedReport = undefined;
    this.history = [];
    this.activation.pointAt("report");
    const answer = await this.activation.read("report.current_bundle", { resourceRef, load });
    // A newer load has set `reportLoading` for itself, so a late one must leave the flag alone.
    if (load.late) return;
    runInAction(() => {
      // Without an answer no report is open, but the loading still ends.
      this.selectedReport = answer && { ref: resourceRef, data: answer.data };
      this.reportLoading = false;
      if (answer) this.activation.pointAt("report");
    });
  }

  /** Puts the updated report in the place of the open one, if that is still `opened`. */
  async showUpdated(opened: string, resourceRef: string): Promise<void> {
    // While `showReport` is loading nothing is selected, so this returns before `begin` and
    // doesn't displace that load. Otherwise the old report stays visible until the new one is
    // there, and also if the read fails.
    if (this.selectedReport?.ref !== opened) return;
    const load = this.reportLoads.begin();
    const answer = await this.activation.read("report.current_bundle", { resourceRef, load });
    if (!answer) return;
    runInAction(() => {
      this.selectedReport = { ref: resourceRef, data: answer.data };
    });
  }

  async listHistory(resourceRef: string): Promise<void> {
    const load = this.historyLoads.begin();
    const answer = await this.activation.read("report.history", { resourceRef, load });
    // The versions listed before stay if the read gives nothing.
    if (!answer) return;
    runInAction(() => {
      this.history = readVersions(answer.data.versions);
      this.activation.pointAt("versions");
    });
  }
}
