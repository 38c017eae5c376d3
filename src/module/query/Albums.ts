/*
 * Reads the album list and single albums through the activation and keeps the answers for the
 * screen. Lists and albums have separate load counters, so that opening an album doesn't make a
 * list late. `read` gives undefined for a failed or late load, and the spotlight then stays where
 * it was.
 */
import { makeAutoObservable, observableRef, runInAction } from "mobx";
import { LatestLoads } from "@/core/async/latest";
import type { Activation } from "./Activation";
import { type Item, type ReadAnswer, readItems } from "./protocol";

/** The employee's albums of result files, and the one that is open. */
export class Albums {
  albums: Item[] = [];
  selectedAlbum: ReadAnswer | undefined = undefined;

  private readonly listLoads = new LatestLoads();
  private readonly albumLoads = new LatestLoads();

  constructor(private readonly activation: Activation) {
    makeAutoObservable<this, "activation" | "listLoads" | "albumLoads">(this, {
      albums: observableRef,
      selectedAlbum: observableRef,
      activation: false,
      listLoads: false,
      albumLoads: false,
    });
  }

  async listAlbums(): Promise<void> {
    const load = this.listLoads.begin();
    const answer = await this.activation.read("album.list", { parameters: { limit: 20 }, load });
    if (!answer) return;
    runInAction(() => {
      this.albums = readItems(answer.data.albums);
      this.activation.pointAt("albums");
    });
  }

  async showAlbum(resourceRef: string): Promise<void> {
    const load = this.albumLoads.begin();
    // Cleared before the request, so the previous album is never shown under a new choice, even if
    // the read fails.
    this.selectedAlbum = undefined;
    const answer = await this.activation.read("album.get", { resourceRef, load });
    if (!answer) return;
    runInAction(() => {
      this.selectedAlbum = answer;
      this.activation.pointAt("album");
    });
  }
}
