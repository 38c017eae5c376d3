/*
 * Lists the people who have left but whose customers or open opportunities still need a new owner,
 * and counts them. Both requests go through `leavers`, so a person drops out of the list and the
 * count once both of their numbers reach zero.
 */
import { type Call, type Fields, type Handlers, jsonParam } from "../../../call";
import { factsOf, termsOf } from "../../../world/crm/facts";
import { countWhere } from "../../../world/crm/opportunityFigures";
import { customersOf } from "../../../world/customers";
import { departmentOf } from "../../../world/people";
import { pageOf } from "../listQuery";
import { chosenStaff } from "./choices";

/** Staff who have left and still own customers or open opportunities. */
function leavers(call: Call, fields: Fields) {
  const { world } = call;
  const whose = chosenStaff(call, fields);
  return world.staff
    .filter(({ staffId, hasLeft }) => hasLeft && whose.has(staffId))
    .map((one) => ({
      staffId: one.staffId,
      staffName: one.name,
      depName: departmentOf(world, one).depName,
      leaveDate: termsOf(world, one.staffId).leftDay,
      potentialUserNum: countWhere(
        factsOf(world).opportunities,
        ({ staffId, outcome }) => staffId === one.staffId && outcome === "open",
      ),
      formalUserNum: customersOf(world, one.staffId).length,
    }))
    .filter(({ potentialUserNum, formalUserNum }) => potentialUserNum + formalUserNum > 0);
}

/**
 * The count passes empty fields, so it ignores any department or person in the request and covers
 * everyone `whoseOf` grants the caller.
 */
export const resignations: Handlers = {
  "tq-brivo-dimissionInherit-list": (call) =>
    pageOf(leavers(call, jsonParam(call)), jsonParam(call)),
  "tq-brivo-dimissionInherit-toJoinStaffNum": (call) => ({ val: leavers(call, {}).length }),
};
