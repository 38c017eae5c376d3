/*
 * Compares the whole text of the card, so that a missing field fails as surely as one too many.
 */
import { render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { asRecord } from "@/core/reading/answer";
import { EAuditBizType } from "../enums";
import { ApprovalCardView } from "./ApprovalCardView";
import { LISTED_FLOW } from "./flow";

const request = {
  id: 1,
  remark: "二楼东区",
  lastStep: { stepName: "上级审批", statusName: "审核拒绝" },
  context: { recipientName: "吴海涛", assets: [{ assetType: 1 }] },
  auditMsgs: "看不清",
};

// The request has a step name, a status name and a reason throughout. Status 0 must show the step
// name, and only status 2 the status name and the reason.
it.each([
  [EAuditBizType.TRANSFER, 0, "接手人：吴海涛状态：上级审批交接内容：手机卡*1"],
  [EAuditBizType.FLOOR_MAP, 0, "二楼东区状态：上级审批"],
  [EAuditBizType.FLOOR_MAP, 2, "二楼东区状态：审核拒绝拒绝原因：看不清"],
])("a request of type %i and status %i reads %s", (bizType, status, text) => {
  const data = asRecord(LISTED_FLOW)({ ...request, status });
  render(<ApprovalCardView data={data} bizType={bizType} onPress={() => {}} />);
  expect(screen.getByRole("button").textContent).toBe(text);
});
