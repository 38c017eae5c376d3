/*
 * Makes the sample follow-ups in two passes that share one list: first talks about opportunities,
 * then service visits to customers. Both go through `add`, which drops a record outside the sample
 * days or after the person left, and otherwise numbers and times it. The visits are walked
 * backwards from a recent day to the day the customer was won, so the result isn't sorted by day.
 */
import { dayOf, dayStart } from "../../businessTime";
import { toneWav } from "../../samples/wav";
import { storeDocument } from "../documents";
import { LEVEL, presentStaff, staffOf } from "../people";
import { pick } from "../pick";
import { REGULARS } from "../sampleCustomers";
import { pictureDocument } from "../samplePictures";
import type { World } from "../world";
import type { FollowUp, Opportunity } from "./records";
import { scatter, type WorksOn } from "./sampleDays";

const FIRST_ID = 900_001;
const MINUTE = 60_000;
const RECORDING_SECONDS = 4;

const FIRST_TALKS = [
  "到店拜访，老板在忙，留了名片，约好下午再聊。",
  "电话沟通，对方想先看看同市场其他档口的使用情况。",
  "微信发了报价和演示视频，等老板娘回复。",
  "现场演示了开单和盘点，老板比较满意，还在比价。",
];

const SERVICES = [
  "电话回访，设备使用正常，提醒月底前对账。",
  "到店教店员给新款建档，现场拍了三款图，已经录进库存。",
  "老板语音说了小票上要改的内容，已记下。",
  "上门服务两个小时。先帮店里把上一季的库存重新盘了一遍，账实差了十七件，查下来是两张退货单没有录入，已经补上。随后给两位新来的店员讲了开单、退换货和交班对账，两人都独立操作了一遍。老板提到下个月要在隔壁市场再开一个档口，想让两边的库存合在一起看，价格要等合伙人回来再定。约好下周三带方案和报价再来一次，顺便把小票上的地址和电话改成新的。另外，收银台的打印机偶尔卡纸，已登记，下次带备用机来换。",
  "微信确认了续费时间，客户希望开专票。",
];

function serviceRecords(world: World): Partial<FollowUp>[] {
  const pictureIds = (["dress.png", "shirt.png", "trousers.png"] as const).map((name) =>
    pictureDocument(world, name),
  );
  const data = toneWav(RECORDING_SECONDS);
  const documentId = storeDocument(world, { name: "跟进录音.wav", type: "audio/wav", data });
  // Matched to `SERVICES` by position: the second text speaks of three pictures and the third of a
  // voice message. From the fourth on, `attached[n]` is undefined, and spreading that adds
  // nothing.
  const attached = [{}, { pictureIds }, { recording: { documentId, seconds: RECORDING_SECONDS } }];
  return SERVICES.map((content, n) => ({ content, ...attached[n] }));
}

export function sampleFollowUps(
  world: World,
  days: string[],
  opportunities: Opportunity[],
  worksOn: WorksOn,
): FollowUp[] {
  const all: FollowUp[] = [];
  const starts = days.map(dayStart);
  const places = new Map(days.map((day, n) => [day, n]));
  const boss = world.staff.find(({ level }) => level === LEVEL.boss);
  const add = (place: number, staffId: number, fields: Partial<FollowUp>, notBefore = 0) => {
    const day = days[place];
    if (day === undefined || !worksOn(staffId, day)) return;
    // Taken after the check above, so dropped records leave no gaps in the ids.
    const id = FIRST_ID + all.length;
    // Between 9:00 and 17:59 on that day: 540 minutes are nine hours. A record of today could then
    // lie in the future, so the next line caps it at the present; `notBefore` keeps a visit from
    // preceding the moment the shop became a customer.
    const planned = pick(starts, place) + (9 * 60 + (scatter(id, 1) % 540)) * MINUTE;
    const at = Math.min(world.now(), Math.max(planned, notBefore));
    const comments =
      boss && id % 6 === 0 ? [{ id, staffId: boss.staffId, at, content: "继续保持跟进。" }] : [];
    const content = pick(FIRST_TALKS, id);
    // `fields` comes last so that a service record can replace the default text, pictures and
    // depth.
    all.push({ id, day, at, staffId, isDeep: false, content, pictureIds: [], comments, ...fields });
  };

  for (const { id, day, staffId, creatorId, hasContact, outcome } of opportunities) {
    const place = places.get(day) ?? 0;
    // Some opportunities that an operator shared over a month ago were never followed up.
    if (creatorId !== staffId && !hasContact && place < days.length - 31) continue;
    // Every fourth person seldom gets beyond a first talk.
    const isDeep = staffId % 4 !== 3 || (id % 3 === 0 && place < days.length - 1);
    if (outcome !== "void") add(place, staffId, { opportunityId: id, isDeep });
    // The second talk is three days later. For an opportunity from the last three days that place
    // lies past the end of `days`, and `add` drops it.
    if (outcome === "open" && id % 5 === 0) add(place + 3, staffId, { opportunityId: id });
  }

  // Made once, before the loop, so that the visits share the stored pictures and recording instead
  // of storing new ones each time.
  const services = serviceRecords(world);
  const people = presentStaff(world);
  /** Now and then a colleague from the department goes instead. */
  const serverOf = (staffId: number, turn: number) => {
    const { depId } = staffOf(world, staffId);
    const colleagues = people.filter((one) => one.depId === depId && one.staffId !== staffId);
    return turn % 4 === 2 && colleagues.length > 0 ? pick(colleagues, turn).staffId : staffId;
  };
  world.customers.forEach(({ customerId, staffId, since }, n) => {
    const isRegular = n < REGULARS.length;
    if (!isRegular && n % 10 === 9) return;
    const first = places.get(dayOf(since)) ?? 0;
    // Regular customers were last visited two or more days ago, each a day earlier than the one
    // before; the others up to 59 days ago.
    const last = days.length - 1 - (isRegular ? n + 2 : scatter(n, 2) % 60);
    const every = isRegular ? 9 : 45;
    // With 400 days, the first regular has visits at places 397, 388, 379 and so on. `turn` starts
    // at the customer's own index, so neighbouring customers begin with different texts. A
    // customer won after `last` gets no visit.
    for (let place = last, turn = n; place >= first; place -= every, turn += 1) {
      const who = serverOf(staffId, turn);
      add(place, who, { customerId, isDeep: turn % 5 === 3, ...pick(services, turn) }, since);
    }
  });
  return all;
}
