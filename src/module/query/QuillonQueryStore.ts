/*
 * Gives a query screen one object to observe, while the state itself lives in a bundle of parts
 * built around one activation. Activating ends the old bundle, publishes a new one, loads the
 * context and then restores the conversation. The getters read through the present bundle and give
 * an empty, false or undefined value when there is none; the methods pass their call on in the
 * same way. The activation gets a callback to this store, so a scope failure found by a part can
 * bring the whole bundle down.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { Activation } from "./Activation";
import { Albums } from "./Albums";
import { type QueryApi, queryApi } from "./api";
import { Conversation, type Message } from "./Conversation";
import { FileOpening } from "./FileOpening";
import type { QueryIdentity } from "./identity";
import { type JournalStorage, QueryJournal } from "./journal";
import type { Capability, ExportFormat, ReportCommand, ResultFile } from "./protocol";
import { SavedReports } from "./SavedReports";
import { isScopeFailure, queryErrorText } from "./texts";

/**
 * These belong to one activation and are replaced together, so the getters never mix parts of two
 * activations.
 */
interface Parts {
  activation: Activation;
  conversation: Conversation;
  saved: SavedReports;
  albums: Albums;
  opening: FileOpening;
}

/**
 * One shared array, so that a getter returns the same reference on each read without parts. A new
 * literal each time would look like a change to whoever compares by identity.
 */
const NONE: never[] = [];

/**
 * The state of one query screen. Each activation gets parts of its own, which are dropped with it:
 * an answer that still arrives for them changes nothing on the screen.
 */
export class QuillonQueryStore {
  /**
   * True from the moment the parts exist until the context and the conversation are there or have
   * failed.
   */
  loading = false;
  /** Why the activation failed or was ended. */
  error = "";

  private parts: Parts | undefined = undefined;

  constructor(
    private readonly storage: JournalStorage,
    private readonly isCurrent: (identity: QueryIdentity) => boolean,
    private readonly api: QueryApi = queryApi,
  ) {
    // `activate` hands out `rejectChangedScope` as a bare function, so it depends on `autoBind`
    // for its `this`. The private names are in the type argument because `keyof` leaves them out.
    makeAutoObservable<this, "parts" | "storage" | "isCurrent" | "api">(
      this,
      { parts: observableRef, storage: false, isCurrent: false, api: false },
      { autoBind: true },
    );
  }

  async activate(identity: QueryIdentity): Promise<void> {
    // Must come before the new parts are set, since it clears `parts`, `loading` and `error`.
    this.deactivate();
    const { api, isCurrent, rejectChangedScope } = this;
    const activation = new Activation(identity, { api, isCurrent, rejectChangedScope });
    const journal = new QueryJournal(identity.ownerKey, this.storage);
    const saved = new SavedReports(activation);
    const conversation = new Conversation(activation, journal, saved);
    // Set before the first await, so that `deactivate` can reach and end these parts while they
    // still load.
    this.parts = {
      activation,
      conversation,
      saved,
      albums: new Albums(activation),
      opening: new FileOpening(activation),
    };
    this.loading = true;

    // Kept in a local until it is known that this activation still counts; a late failure must not
    // replace the error of a newer one.
    let error = "";
    try {
      await activation.loadContext();
      if (activation.active) await conversation.restore();
    } catch (failure) {
      error = queryErrorText(failure);
    }
    // By now `loading` and `error` may belong to a later activation, or `rejectChangedScope` may
    // have set its text. Writing here would erase that.
    if (!activation.active) return;
    // Code after an await no longer runs inside the action that MobX made of this method, so the
    // writes need one of their own.
    runInAction(() => {
      this.error = error;
      this.loading = false;
    });
  }

  /**
   * Can be called repeatedly, also without parts. It empties `error` too, so a caller that wants
   * to show a reason has to set it afterwards.
   */
  deactivate(): void {
    this.parts?.activation.end();
    this.parts?.conversation.dispose();
    this.parts = undefined;
    this.loading = false;
    this.error = "";
  }

  /** Clears the screen if the failure says that the employee may no longer see these data. */
  rejectChangedScope(error: unknown): boolean {
    // False leaves the failure to the caller, with the screen unchanged.
    if (!isScopeFailure(error)) return false;
    this.deactivate();
    this.error = queryErrorText(error);
    return true;
  }

  get context() {
    return this.parts?.activation.context;
  }
  get feedback() {
    return this.parts?.activation.feedback ?? "";
  }
  get spotlight() {
    return this.parts?.activation.spotlight;
  }
  can(capability: Capability): boolean {
    return this.parts?.activation.can(capability) ?? false;
  }

  get messages() {
    return this.parts?.conversation.messages ?? NONE;
  }
  get sending() {
    return this.parts?.conversation.sending ?? false;
  }
  get keyOnItsWay() {
    return this.parts?.conversation.keyOnItsWay;
  }
  get askBusy() {
    return this.parts?.conversation.askBusy ?? false;
  }
  /** Returns whether the question was recorded. */
  async ask(text: string): Promise<boolean> {
    // Without parts the answer is false, which makes `QueryVisit.send` put the text back into the
    // question.
    return this.parts?.conversation.ask(text) ?? false;
  }
  command(operation: ReportCommand, resourceRef: string, format?: ExportFormat) {
    return this.parts?.conversation.command(operation, resourceRef, format);
  }
  check(message: Message) {
    return this.parts?.conversation.check(message);
  }

  get reports() {
    return this.parts?.saved.reports ?? NONE;
  }
  get directoryLoading() {
    return this.parts?.saved.directoryLoading ?? false;
  }
  get directoryLoaded() {
    return this.parts?.saved.directoryLoaded ?? false;
  }
  get reportCursor() {
    return this.parts?.saved.reportCursor;
  }
  get selectedReport() {
    return this.parts?.saved.selectedReport;
  }
  get reportLoading() {
    return this.parts?.saved.reportLoading ?? false;
  }
  get history() {
    return this.parts?.saved.history ?? NONE;
  }
  listReports(nextPage = false) {
    return this.parts?.saved.listReports(nextPage);
  }
  showReport(resourceRef: string) {
    return this.parts?.saved.showReport(resourceRef);
  }
  listHistory(resourceRef: string) {
    return this.parts?.saved.listHistory(resourceRef);
  }

  get albums() {
    return this.parts?.albums.albums ?? NONE;
  }
  get selectedAlbum() {
    return this.parts?.albums.selectedAlbum;
  }
  listAlbums() {
    return this.parts?.albums.listAlbums();
  }
  showAlbum(resourceRef: string) {
    return this.parts?.albums.showAlbum(resourceRef);
  }

  get fileBusy() {
    return this.parts?.opening.fileBusy ?? false;
  }
  get fileStatus() {
    return this.parts?.opening.fileStatus ?? "";
  }
  openFile(file: ResultFile) {
    return this.parts?.opening.openFile(file);
  }
}
