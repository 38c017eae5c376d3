/*
 * Builds the tables for applying, for listing the applications and for showing one in detail, all
 * around one shared list of fields. The form is a function of the role level because the list's
 * applicant filter is hidden from `roleType.operator` upwards: level 11 sees it, level 15 doesn't.
 * The captions of the shared fields stand apart in a second table, joined to the first by key.
 */
import { dateItem, staffItem } from "@/component/filter/itemKinds";
import { DICT_SOURCE } from "@/session/dictionaries";
import { roleType } from "@/session/roles";
import { AuditApplyEnum, AuditTabEnum, DictType, InputType } from "./formEnums";

// The application by which a salesperson reports that a customer has replaced a competitor's
// software, as tables for the CRM's general form screen.

const screenshots = (key: string) => ({ key, type: InputType.img, maxImgNum: 4 });

/**
 * Used as it is for the input form and again after three more fields in the detail view, so a
 * field added here appears in both.
 */
const fields = [
  { key: "name", type: InputType.selectDict, dictType: DictType.client },
  { key: "competitorName", type: InputType.selectDict, dictType: DICT_SOURCE.status },
  screenshots("competitorHomePicIds"),
  screenshots("competitorRegisterPicIds"),
  screenshots("cloudCommunityPublishPicIds"),
];

/** The form for a user of this role level. */
export const ClientCompetitionForm = (level: number) => ({
  viewId: "ClientCompetition",
  inputForm: {
    apiKey: "tq-brivo-process-saveProcessReview",
    auditType: AuditApplyEnum.competitor,
    title: "竞品替换",
    fields,
    detailFields: [
      { key: "applicant", caption: "申请人", type: InputType.text },
      { key: "applyTime", caption: "申请时间", type: InputType.date },
      { key: "flag", caption: "状态", type: InputType.text },
      ...fields,
    ],
    buttons: [{ key: "save", caption: "保存" }],
  },
  listForm: {
    apiKey: "tq-brivo-process-processReviewList",
    title: "流程审核",
    tabItems: [
      { key: AuditTabEnum.Wait, title: "待审核" },
      { key: AuditTabEnum.Pass, title: "已通过" },
      { key: AuditTabEnum.Reject, title: "已驳回" },
    ],
    showNavRightFilter: true,
    filterItems: [
      dateItem("申请时间", "applyDate"),
      dateItem("审核时间", "auditDate"),
      { ...staffItem("申请人", "applicantId"), hidden: level >= roleType.operator },
    ],
    fields: [
      { key: "name", type: InputType.text },
      { key: "competitorName", type: InputType.text },
    ],
    buttons: [{ key: "cancel", caption: "撤销申请" }],
  },
});

/** The form screen takes `hidden` and `required` as strings. */
const bean = (caption: string, readOnly: boolean) => ({
  caption,
  readOnly,
  hidden: "false",
  required: "false",
});

/**
 * The keys must equal those in `fields`, which carry no captions of their own. The three extra
 * detail fields bring theirs along and so are absent here.
 */
export const ClientCompetitionBean = {
  name: bean("客户", true),
  competitorName: bean("竞品", false),
  competitorHomePicIds: bean("竞品软件首页", false),
  competitorRegisterPicIds: bean("竞品含注册信息界面", true),
  cloudCommunityPublishPicIds: bean("云社区发布截图", true),
};
