/*
 * Keeps the list of staff who have left and the department or person it is narrowed to. The base
 * class does the paging; this store gives it the row key, the form fields and the request, whose
 * answer passes through readLeavers before it becomes rows.
 */
import { action, makeObservable, observableRef } from "mobx";
import type { LoadStaff } from "@/component/filter/DepAndStaffStore";
import { ListBaseStore, type PageRequest } from "@/core/list/ListBaseStore";
import {
  asDate,
  asId,
  asNumber,
  asPage,
  asTextOrEmpty,
  type Checked,
  required,
} from "@/core/reading/answer";
import { fetchResignationList } from "@/session/api/gateway";
import { withData } from "@/session/api/request";
import { CommonStore } from "@/session/commonStore";
import { chosenFields, type Selection } from "../staffFilter";

const readLeavers = asPage({
  staffId: required(asId),
  staffName: asTextOrEmpty,
  depName: asTextOrEmpty,
  leaveDate: asDate,
  potentialUserNum: asNumber,
  formalUserNum: asNumber,
});

export type Leaver = Checked<typeof readLeavers>["rows"][number];

const HAS_LEFT = 2;

/** The options of the staff picker. */
export const loadLeavers: LoadStaff = ({ depId }) =>
  CommonStore.fetchStaffListByDepId({ depId, flag: HAS_LEFT });

/** Staff who have left and still own opportunities or customers. */
export class ResignationListStore extends ListBaseStore<Leaver> {
  selection: Selection = {};

  constructor() {
    super();
    // Rows that share this field count as one, so a leaver who comes again on the next page gets
    // no second row.
    this.mapKey = "staffId";
    // Observed by reference: a new selection has to replace the object, since a change inside it
    // goes unnoticed.
    makeObservable(this, { selection: observableRef, select: action });
  }

  select(selection: Selection): void {
    this.selection = selection;
  }

  override formData() {
    // Cleared choices are left out: { depId: 111, staffId: "" } becomes { depId: 111 }.
    return chosenFields(this.selection);
  }

  override executeRequest(request: PageRequest) {
    return fetchResignationList(request).then(withData(readLeavers));
  }

  dispose(): void {
    this.loads.dispose();
  }
}
