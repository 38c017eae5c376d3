import type { Backend } from "../../server/backend";
import { DAY } from "../../server/businessTime";
import { bind } from "../../server/world/bindings";
import { addContact } from "../../server/world/contacts";
import { addCustomer } from "../../server/world/customers";
import { PHONES } from "../../server/world/sessions";
import { addTask, holderOf } from "../../server/world/tasks";
import { type StagePlan, stagesOf, visitCard } from "../../server/world/visitCards";
import { visitRecordsOf } from "../../server/world/visits";

const STAGES: StagePlan[] = [
  { title: "首次关怀", after: 1, asks: ["确认到货"] },
  { title: "上架反馈", after: 2, asks: ["问问是否上架"] },
];

/** A new buyer on the first phone, with the rule card of a purchase three days ago. */
export function addPurchase({ world }: Backend, stages = STAGES) {
  const staffId = holderOf(world, PHONES.first);
  const friend = addContact(world, { staffId, nickname: "回访客户" });
  const { customerId } = bind(world, friend, addCustomer(world, { staffId, name: "回访小店" }));
  const task = addTask(world, visitCard(friend, { at: world.now() - 3 * DAY, stages }));
  const { wxContactId } = friend;
  return {
    task,
    /** What the card passes to the visit sheet. */
    card: { wxContactId, customerId: String(customerId), nodes: structuredClone(stagesOf(task)) },
    records: () => visitRecordsOf(world).filter((one) => one.wxContactId === wxContactId),
  };
}

export type Purchase = ReturnType<typeof addPurchase>;

/** Calls `happen` each time the server has answered a call to this path of the plan service. */
export function afterAnswer(server: Backend, path: string, happen: () => void): void {
  const { answer } = server;
  server.answer = async (request) => {
    const reply = await answer(request);
    if (request.url.includes(`/plan/${path}`)) happen();
    return reply;
  };
}
