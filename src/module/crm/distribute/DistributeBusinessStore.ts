import { action, actionBound, makeObservable, observable, observableRef } from "mobx";
import { alert } from "@/component/alert/AppAlert";
import { type FormItem, ListItemTypes } from "@/component/form/types";
import { IFromType } from "@/component/select/searchListSources";
import { OneWrite } from "@/core/async/oneWrite";
import { dateUtils } from "@/core/date/dateUtils";
import { toast } from "@/core/look/toast";
import { asCallback, asRecord, asText, maybe, oneOf } from "@/core/reading/answer";
import { failureText } from "@/core/reading/failureText";
import {
  batchAssignUser,
  potentialBatchAssignUser,
  publicResourceDistribute,
} from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { EventList, mdByEventType } from "@/session/trackingEvents";
import type { IFilterData } from "../taskEnums";

interface Follower {
  staffId: unknown;
  name: string | undefined;
}

/** For each kind of batch: its noun, its API call, and how that call names the follower. */
const MODES = {
  business: {
    noun: "商机",
    send: potentialBatchAssignUser,
    follower: (distributeUser: Follower) => ({ distributeUser }),
  },
  client: {
    noun: "客户",
    send: batchAssignUser,
    follower: ({ staffId }: Follower) => ({ assignStaffId: staffId }),
  },
  openSea: {
    noun: "客户",
    send: publicResourceDistribute,
    follower: ({ staffId }: Follower) => ({ staffId }),
  },
};

type Mode = keyof typeof MODES;

/** Only a date that formats back to itself: "2026-02-31" would roll over. */
function asDay(value: unknown): string | undefined {
  const day = asText(value);
  return day && dateUtils.dateStr(day) === day ? day : undefined;
}

const readParams = asRecord({
  batchParams: asRecord({}),
  pageFromType: maybe(oneOf(Object.keys(MODES) as Mode[])),
  deadLine: asDay,
  onDistributeSuccess: asCallback,
});

const lengthOf = (list: unknown) => (Array.isArray(list) ? list.length : 0);

/** The form that gives a batch its follower and its deadline. */
export class DistributeBusinessStore {
  pageFromType: Mode = "business";
  batchParams: IFilterData = {};
  /** What is sent and what is shown, by the key of the row. */
  readonly listValue = observable.map<string, unknown>();
  readonly listText = observable.map<string, string>();
  /** New for each opening: a link can refill the form after it was sent. */
  sending = new OneWrite();
  private onDistributeSuccess: (() => void) | undefined;

  constructor() {
    makeObservable(this, {
      pageFromType: observable,
      batchParams: observableRef,
      sending: observableRef,
      open: action,
      choose: actionBound,
    });
  }

  /** Takes the route's parameters. A follower already chosen is kept. */
  open(params: unknown): void {
    const { deadLine = dateUtils.currentDate(), ...given } = readParams(params);
    this.choose("deadLine", deadLine, deadLine);
    this.batchParams = given.batchParams;
    this.pageFromType = given.pageFromType ?? this.pageFromType;
    this.onDistributeSuccess = given.onDistributeSuccess;
    this.sending.dispose();
    this.sending = new OneWrite();
  }

  choose(key: string, value: unknown, text?: unknown): void {
    this.listValue.set(key, value);
    this.listText.set(key, asText(text) ?? "");
  }

  get formItems(): FormItem[] {
    const isOpenSea = this.pageFromType === "openSea";
    return [
      {
        key: "staffId",
        title: "跟进人",
        type: ListItemTypes.listItemTypePush,
        isRequire: true,
        hasArrow: true,
        defaultParams: { bizType: 1 },
        fromType: isOpenSea ? IFromType.publicDistributeStaff : IFromType.staff,
      },
      { key: "deadLine", title: "截止时间", type: ListItemTypes.listItemTypeDate, isRequire: true },
    ];
  }

  get canClick(): boolean {
    return Boolean(this.listValue.get("staffId") && this.listValue.get("deadLine"));
  }

  /** Links and pages can open the form without a list behind it. */
  private get hasSelection(): boolean {
    const { checkAll, checkedRecord, checkedRecordIds, ids } = this.batchParams;
    return checkAll === 1 || [checkedRecord, checkedRecordIds, ids].some(lengthOf);
  }

  private get question(): string {
    const name = this.listText.get("staffId");
    const deadline = `截止时间${this.listText.get("deadLine")}`;
    return this.pageFromType === "openSea"
      ? `是否将选择的${lengthOf(this.batchParams.ids)}条记录分配给${name}，${deadline}`
      : `是否将选择的${MODES[this.pageFromType].noun}分配给${name}跟进，${deadline}`;
  }

  /** "确定": asks before it sends. The deadline may have passed while the form was open. */
  confirm(): void {
    const today = dateUtils.currentDate();
    if (String(this.listValue.get("deadLine")) < today) this.choose("deadLine", today, today);
    if (!this.hasSelection) toast.show(`请选择${MODES[this.pageFromType].noun}`);
    else {
      // Built before the question: what the user confirms is sent, even if a link refills the form.
      const request = this.request();
      alert("提示", this.question, [
        { text: "取消" },
        { text: "确定", onPress: () => void this.submit(request) },
      ]);
    }
  }

  private request(): () => Promise<unknown> {
    const { send, follower } = MODES[this.pageFromType];
    const fields = {
      ...this.batchParams,
      ...follower({ staffId: this.listValue.get("staffId"), name: this.listText.get("staffId") }),
      deadLine: this.listValue.get("deadLine"),
    };
    return () => send(fields).then(accepted);
  }

  private submit(send: () => Promise<unknown>): Promise<void> {
    return this.sending.run({
      send,
      loading: true,
      done: (_answer, screen) => {
        mdByEventType(EventList.businessDistributeTask);
        this.onDistributeSuccess?.();
        toast.show("操作成功");
        return screen.stepBack();
      },
      failed: (error) => alert(failureText(error)),
    });
  }

  dispose(): void {
    this.sending.dispose();
  }
}
