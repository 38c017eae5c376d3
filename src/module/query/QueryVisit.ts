import { makeAutoObservable, reaction } from "mobx";
import { currentAppState, onAppStateChange } from "@/core/platform/appState";
import { deviceStorage } from "@/core/platform/storage";
import { isPresentEpoch, presentQueryIdentity } from "./identity";
import { QuillonQueryStore } from "./QuillonQueryStore";

/** Decides when the store is active, and keeps the typed question through all its activations. */
export class QueryVisit {
  readonly store = new QuillonQueryStore(deviceStorage, isPresentEpoch);
  question = "";

  /** Whose question it is. */
  private ownerKey: string | undefined = undefined;

  constructor() {
    makeAutoObservable<this, "ownerKey">(
      this,
      { store: false, ownerKey: false },
      { autoBind: true },
    );
  }

  /**
   * While the screen has focus the store follows the login and the app's state. So a return to the
   * foreground activates twice: at once, and when the session check has answered.
   */
  focus(): () => void {
    let isInFront = currentAppState() === "active";
    const startAfresh = () => {
      this.store.deactivate();
      if (isInFront) this.activate();
    };
    const stopWatching = reaction(() => presentQueryIdentity()?.epochKey ?? "", startAfresh, {
      fireImmediately: true,
    });
    const stopListening = onAppStateChange((state) => {
      isInFront = state === "active";
      startAfresh();
    });
    return () => {
      stopWatching();
      stopListening();
      this.store.deactivate();
    };
  }

  async activate(): Promise<void> {
    const identity = presentQueryIdentity();
    if (!identity) return;
    if (identity.ownerKey !== this.ownerKey) this.question = "";
    this.ownerKey = identity.ownerKey;
    await this.store.activate(identity);
  }

  setQuestion(question: string): void {
    this.question = question;
  }

  async send(): Promise<void> {
    const { question, ownerKey } = this;
    this.question = "";
    const isRecorded = await this.store.ask(question);
    if (!isRecorded && ownerKey === this.ownerKey) this.setQuestion(question + this.question);
  }

  dispose(): void {
    this.store.deactivate();
  }
}
