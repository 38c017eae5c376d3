import { DAY } from "../businessTime";
import { storeAvatar } from "./documents";
import type { World } from "./world";

/** A WeChat friend of a work phone's account. */
export interface Contact {
  wxContactId: string;
  wxUserId: string;
  /** Whose work phone the friend is on. */
  staffId: number;
  nickname: string;
  alias: string;
  wxAccount: string;
  /** Document id of the picture, or empty. */
  avatar: string;
  addedAt: number;
  /** The last message either way. */
  lastContactAt: number;
}

const FIRST_ID = 7_300_000_000_000_000n;

export type NewContact = Pick<Contact, "staffId" | "nickname"> & Partial<Contact>;

export function addContact(world: World, contact: NewContact): Contact {
  const n = world.contacts.length + 1;
  const added: Contact = {
    wxContactId: String(FIRST_ID + BigInt(n)),
    wxUserId: String(FIRST_ID * 2n + BigInt(n)),
    alias: "",
    wxAccount: `yunhe_${String(n).padStart(4, "0")}`,
    avatar: "",
    addedAt: world.now(),
    lastContactAt: world.now(),
    ...contact,
  };
  world.contacts.push(added);
  return added;
}

/** More friends who haven't been heard of for over a month: for long lists. */
export function addInactiveFriends(world: World, staffId: number, count: number): void {
  for (let n = 1; n <= count; n += 1) {
    const lastContactAt = world.now() - (40 + (n % 300)) * DAY;
    addContact(world, {
      staffId,
      nickname: `老客户${n}`,
      addedAt: lastContactAt - 90 * DAY,
      lastContactAt,
    });
  }
}

/** Nickname, the name the employee gave, and how many days ago they last spoke. */
const FRIENDS: [nickname: string, alias: string, days: number][] = [
  ["小鹿童装", "常州 李姐 童装店", 0],
  ["阿芳", "佛山 芳姐 女装批发", 0],
  ["南风", "长沙 彭老板", 0],
  ["衣阁里", "武汉 王姐 连衣裙", 0],
  ["Cherry", "杭州 直播 小樱", 0],
  ["大海的海", "汕头 许哥 牛仔", 0],
  ["米兰女装馆", "", 0],
  ["周周很忙", "南昌 周姐 针织", 0],
  ["幸福一家人", "贵阳 田姐", 1],
  ["丽人坊", "柳州 韦姐 中老年装", 1],
  ["A布衣巷", "成都 廖老板 棉麻", 1],
  ["晴天", "合肥 小孙 拿样", 1],
  ["星星童品", "", 2],
  ["老杨", "昆明 杨哥 外套", 3],
  ["一米阳光", "厦门 林姐 亲子装", 4],
  ["小城故事", "桂林 秦姐", 6],
  ["Amy", "深圳 艾米 外贸单", 9],
  ["静待花开", "南宁 卢姐 套装", 14],
  ["云朵", "株洲 小云", 21],
  ["时尚驿站", "衡阳 罗姐", 27],
  ["平安是福", "赣州 钟老板 男装", 34],
  ["木棉", "海口 符姐 防晒衣", 36],
  ["胖哥牛仔", "", 39],
  ["花开富贵", "遵义 冉姐", 42],
  ["西子", "湖州 沈姐 童装", 45],
  ["追风", "郑州 小马 拿货", 47],
  ["衣见钟情", "洛阳 常姐", 51],
  ["蓝天白云", "兰州 马姐", 55],
  ["琴琴", "宜昌 琴姐 旗袍", 58],
  ["东北大妞", "沈阳 佟姐 羽绒服", 63],
  ["快乐每一天", "", 66],
  ["江南小筑", "苏州 顾姐", 70],
  ["大李", "济南 李哥 卫衣", 74],
  ["梅子", "泉州 梅姐", 79],
  ["冰糖", "西安 小唐 汉服", 83],
  ["老地方服饰", "襄阳 吕老板", 88],
  ["木子", "", 92],
  ["一诺千金", "温州 金姐", 97],
  ["茉莉", "福州 茉莉 家居服", 103],
  ["草原之歌", "包头 乌姐", 110],
  ["阿强", "中山 强哥 短裤", 118],
  ["秋水", "黄山 汪姐", 126],
  ["豆豆妈", "扬州 豆豆妈 童装", 140],
  ["远方", "绵阳 小邓", 155],
];

/** The friends of one work phone. Their conversations are in `messages.ts`. */
export function sampleFriends(world: World, staffId: number): void {
  for (const [index, [nickname, alias, days]] of FRIENDS.entries()) {
    const lastContactAt = world.now() - days * DAY - (days > 30 ? index * 1_740_000 : 0);
    // Two came today: their first day is today whatever the hour.
    const addedAt = index < 2 ? world.now() : lastContactAt - (30 + index * 9) * DAY;
    const avatar = index % 7 === 6 ? "" : storeAvatar(world, alias || nickname, index);
    addContact(world, { staffId, nickname, alias, avatar, addedAt, lastContactAt });
  }
}
