import { makeAutoObservable, observableRef } from "mobx";

export interface BindChange {
  time: number;
  /** The stamp before this change. A list that hasn't seen it has missed changes, and reloads. */
  previousTime: number;
  wxContactId: string | number;
  /** Whether the contact is bound now. */
  bound: boolean;
  /** Only for a group. */
  contactType?: 2;
}

/**
 * The times of the last changes to data that several screens show. A screen that sees a newer time
 * reloads.
 */
export class ChangeStamps {
  lastBindUpdateTime = 0;
  lastColleagueUpdateTime = 0;
  lastTaskUpdateTime = 0;
  /** The last bind change, if it concerned a single contact: lists can then correct one row. */
  lastBindChange: BindChange | undefined = undefined;

  constructor(private readonly now: () => number = () => Date.now()) {
    makeAutoObservable<this, "now">(
      this,
      { lastBindChange: observableRef, now: false },
      { autoBind: true },
    );
  }

  setLastBindUpdateTime(time = this.now()): void {
    this.lastBindUpdateTime = time;
    this.lastBindChange = undefined;
  }

  setBindChanged(
    wxContactId: string | number | undefined,
    bound: boolean,
    contactType?: number,
  ): void {
    const previousTime = this.lastBindUpdateTime;
    const time = this.now();
    this.lastBindUpdateTime = time;
    this.lastBindChange = wxContactId
      ? { time, previousTime, wxContactId, bound, ...(contactType === 2 && { contactType: 2 }) }
      : undefined;
  }

  setLastColleagueUpdateTime(time = this.now()): void {
    this.lastColleagueUpdateTime = time;
  }

  setLastTaskUpdateTime(time = this.now()): void {
    this.lastTaskUpdateTime = time;
  }
}
