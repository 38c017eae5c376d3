/*
 * Runs the periodic check of assets: shows the current one while it is open, its configuration and
 * its rows, and takes the caller's submission. The request's checkId must be that of the caller's
 * own check before rows are read or stored. Submission tests everything first, so a refusal leaves
 * the cycle unchanged.
 */
import {
  type Call,
  type Handlers,
  isFields,
  jsonParam,
  list,
  Malformed,
  Refusal,
} from "../../../call";
import { KIND, platformOf } from "../../../world/assets/assets";
import { checkCycleOf, checkOf, checkRows } from "../../../world/assets/check";

/** The caller's staff id, if the check that the call names is the caller's own. */
function checkedStaff(call: Call): number {
  const { staffId } = call.session.staff;
  const isOwn = String(jsonParam(call).checkId) === String(checkOf(call.world, staffId).id);
  if (!isOwn) throw new Refusal("盘点不存在");
  return staffId;
}

function config(call: Call) {
  const { id, kinds } = checkCycleOf(call.world);
  if (String(jsonParam(call).cycleId) !== String(id)) throw new Refusal("盘点周期不存在");
  return { cycleId: id, checkType: kinds.join(",") };
}

function submit(call: Call) {
  const staffId = checkedStaff(call);
  const rows = list(jsonParam(call), "checkDetailList");
  if (!rows.every(isFields)) throw new Malformed("checkDetailList: records expected");
  const { isOpen, kinds, submitted } = checkCycleOf(call.world);
  if (!isOpen) throw new Refusal("当前盘点已结束");
  if (submitted.has(staffId)) throw new Refusal("本期盘点已提交，请勿重复提交");
  // Rows that need a screenshot: phone cards, deleted rows and kinds outside this cycle are
  // exempt.
  const accounts = rows.filter(
    ({ accountType, deleteFlag }) =>
      accountType !== KIND.phone && kinds.includes(Number(accountType)) && !deleteFlag,
  );
  if (!accounts.every(({ picId }) => call.world.documents.has(String(picId)))) {
    throw new Refusal("请上传截图");
  }
  for (const { accountType, source, sourceId } of accounts) {
    if (accountType === KIND.source) platformOf(source, sourceId);
  }
  // Stores all rows, the exempt ones too, and marks the employee as done for this cycle. The first
  // row gets id 800001, unless it brings its own id, which the spread puts in its place.
  submitted.set(
    staffId,
    rows.map((row, index) => ({ id: 800_001 + index, ...row })),
  );
  return {};
}

export const assetCheck: Handlers = {
  "tq-brivo-digitalAsset-check-currentCheck": ({ world, session }) =>
    checkCycleOf(world).isOpen ? checkOf(world, session.staff.staffId) : {},
  "tq-brivo-digitalAsset-checkConfig-getConfig": config,
  "tq-brivo-digitalAsset-check-detail": (call) => ({
    rows: checkRows(call.world, checkedStaff(call)),
  }),
  "tq-brivo-digitalAsset-check-submit": submit,
};
