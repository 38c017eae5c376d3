/*
 * Passes assets from one employee to another by way of a request that an approver agrees to or
 * rejects and that its owner can withdraw. start accepts assets the caller holds and that no
 * pending request contains; decide ends a request once and leaves the consequences to endHandOver.
 * A request has no status field: state, steps and buttons are derived from `end`, which is absent
 * while it is pending. The three tabs share one builder and differ in which requests belong to the
 * caller.
 */
import { dateTimeOf, dayOf } from "../../../businessTime";
import {
  type Call,
  type Fields,
  type Handlers,
  isFields,
  jsonParam,
  list,
  Malformed,
  Refusal,
  text,
} from "../../../call";
import { assetRecord, assetsHeldBy } from "../../../world/assets/assets";
import {
  endHandOver,
  type HandOver,
  handOversOf,
  type Outcome,
  pendingAssets,
  startHandOver,
} from "../../../world/assets/handOvers";
import { presentStaff, staffOf } from "../../../world/people";
import type { World } from "../../../world/world";
import { pageOf } from "../listQuery";

/**
 * The one kind of request handled here: start rejects other types, and a bizType filter with
 * another value finds nothing.
 */
const TRANSFER = 1;

/** The protocol has three states: a withdrawn request is a rejected one under another name. */
const STATES = {
  pending: { status: 0, statusName: "审核中" },
  agreed: { status: 1, statusName: "审核通过" },
  rejected: { status: 2, statusName: "审核拒绝" },
  withdrawn: { status: 2, statusName: "已撤回" },
};

/** The buttons of a pending request, and whose they are. */
const ACTIONS = {
  withdrawn: { button: "withdraw", buttonName: "撤回", by: "ownerId" },
  rejected: { button: "reject", buttonName: "拒绝", by: "approverId" },
  agreed: { button: "agree", buttonName: "同意", by: "approverId" },
} as const;

const stateOf = ({ end }: HandOver) => STATES[end?.outcome ?? "pending"];

/**
 * The order matters, as listed takes the last step as the current state. The first step is shown
 * as agreed from the outset. The second has no date while the request is pending, and after a
 * withdrawal it names the owner in place of the approver.
 */
function steps(world: World, request: HandOver) {
  const { ownerId, approverId, createdAt, end } = request;
  const isWithdrawn = end?.outcome === "withdrawn";
  return [
    {
      stepName: "发起申请",
      auditByName: staffOf(world, ownerId).name,
      auditDate: dateTimeOf(createdAt),
      ...STATES.agreed,
    },
    {
      stepName: isWithdrawn ? "撤回申请" : "上级审批",
      auditByName: staffOf(world, isWithdrawn ? ownerId : approverId).name,
      auditDate: end && dateTimeOf(end.at),
      remark: isWithdrawn ? "发起人撤回了申请" : end?.reason,
      ...stateOf(request),
    },
  ];
}

function listed(world: World, request: HandOver) {
  const { id, ownerId, recipientId, assets, createdAt, end } = request;
  const ownerName = staffOf(world, ownerId).name;
  return {
    id,
    title: `${ownerName}的资产交接`,
    ownerName,
    createdDate: dateTimeOf(createdAt),
    status: stateOf(request).status,
    lastStep: steps(world, request).at(-1),
    context: {
      recipientId,
      recipientName: staffOf(world, recipientId).name,
      assets: assets.map(assetRecord),
    },
    auditMsgs: end?.reason,
  };
}

function matches(request: HandOver, filter: Fields): boolean {
  const { dateBegin, dateEnd, contextEq } = filter;
  // Days are compared as strings, which works as long as they are written year first with leading
  // zeros. Both bounds are included, so the same dateBegin and dateEnd select that one day.
  const day = dayOf(request.createdAt);
  // A filter that is not given matches everything, and "1" matches 1. Status 2 finds rejected and
  // withdrawn requests alike, since both carry it.
  const is = (wanted: unknown, value: number) => wanted === undefined || Number(wanted) === value;
  return (
    is(filter.bizType, TRANSFER) &&
    is(filter.status, stateOf(request).status) &&
    is(filter.ownerId, request.ownerId) &&
    (!isFields(contextEq) ||
      (contextEq.v1 === "recipientId" && is(contextEq.v2, request.recipientId))) &&
    (!dateBegin || day >= String(dateBegin)) &&
    (!dateEnd || day <= String(dateEnd))
  );
}

/**
 * Takes the rule of a tab when the table below is built and returns the handler that applies it to
 * each call.
 */
const tab = (belongs: (request: HandOver, staffId: number) => boolean) => (call: Call) => {
  const { world, session } = call;
  const filter = jsonParam(call);
  // reverse works in place, here on the array that filter has just made, so the world's own list
  // keeps its order.
  const found = handOversOf(world)
    .filter((one) => belongs(one, session.staff.staffId) && matches(one, filter))
    .reverse();
  return pageOf(found, filter, (one) => listed(world, one));
};

function start(call: Call) {
  const { world } = call;
  const ownerId = call.session.staff.staffId;
  const { auditBizType, context } = jsonParam(call);
  if (auditBizType !== TRANSFER || !isFields(context)) throw new Malformed("hand-over expected");
  // The request names the recipient by crmId, but the hand-over is stored with the staffId.
  const recipient = presentStaff(world).find(({ crmId }) => crmId === context.recipientId);
  if (!recipient) throw new Refusal("接手人不存在");

  const held = assetsHeldBy(world, ownerId);
  const pending = pendingAssets(world, ownerId);
  // Id and type must both match, without conversion: the string "12" does not find asset 12. A
  // single bad entry throws before startHandOver runs, so no request is made for the rest.
  const assets = list(context, "assets").map((named) => {
    const asset = held.find(
      (one) => isFields(named) && one.id === named.assetId && one.assetType === named.assetType,
    );
    if (!asset) throw new Refusal("所选资产已不在你名下");
    if (pending.some(({ id }) => id === asset.id)) throw new Refusal("所选资产正在交接中");
    return asset;
  });
  if (assets.length === 0) throw new Malformed("assets: empty");
  return { id: startHandOver(world, { ownerId, recipientId: recipient.staffId, assets }).id };
}

/** The request that the call names, if the caller takes part in it. */
function named(call: Call): HandOver {
  const id = String(jsonParam(call).instId);
  const request = handOversOf(call.world).find((one) => String(one.id) === id);
  // A missing request and one between other people get the same refusal.
  const people = [request?.ownerId, request?.recipientId, request?.approverId];
  if (!request || !people.includes(call.session.staff.staffId)) throw new Refusal("审批不存在");
  return request;
}

function detail(call: Call) {
  const request = named(call);
  // Nobody has buttons once the request has ended. Before that the owner can withdraw, the
  // approver can reject or agree, and a recipient who is neither gets an empty list.
  const buttonList = Object.values(ACTIONS)
    .filter(({ by }) => !request.end && request[by] === call.session.staff.staffId)
    .map(({ button, buttonName }) => ({ button, buttonName }));
  return { ...listed(call.world, request), stepList: steps(call.world, request), buttonList };
}

const decide = (outcome: Outcome) => (call: Call) => {
  const request = named(call);
  const reason = outcome === "rejected" ? text(jsonParam(call), "rejectReason") : undefined;
  // Comes after `named`, which also lets the recipient through, and before the test of `end`: a
  // recipient is told of the missing right even when the request is already finished.
  if (request[ACTIONS[outcome].by] !== call.session.staff.staffId) throw new Refusal("无权操作");
  if (request.end) throw new Refusal("该申请已处理，请勿重复操作");
  endHandOver(call.world, request, outcome, reason);
  return {};
};

/**
 * myApproving drops a request once it has ended; myRelated goes on showing it to approver and
 * recipient.
 */
export const handOvers: Handlers = {
  "tq-brivo-asset-getHandoverProcessingAssets": ({ world, session }) => ({
    rows: pendingAssets(world, session.staff.staffId).map(({ assetType, id }) => ({
      assetType,
      assetId: id,
    })),
  }),
  "tq-brivo-flow-start": start,
  "tq-brivo-flow-mySubmit": tab(({ ownerId }, me) => ownerId === me),
  "tq-brivo-flow-myApproving": tab(({ approverId, end }, me) => approverId === me && !end),
  "tq-brivo-flow-myRelated": tab(({ recipientId, approverId }, me) =>
    [recipientId, approverId].includes(me),
  ),
  "tq-brivo-flow-getDetail": detail,
  "tq-brivo-flow-approve": decide("agreed"),
  "tq-brivo-flow-reject": decide("rejected"),
  "tq-brivo-flow-withdraw": decide("withdrawn"),
};
