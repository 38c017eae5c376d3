/*
 * Fills a world with 360 sample customers. The first 18 are the shops of REGULARS; the rest are
 * put together from lists of places, brands, trades and surnames, chosen by their index alone.
 * City and trade travel as names until codesOf turns them into dictionary codes, just before a
 * customer is added. Staff and devices must be in the world beforehand, because the owner of each
 * customer is looked up there.
 */
import { DAY, dayOf, dayStart } from "../businessTime";
import { addCustomer } from "./customers";
import { industries, provinces } from "./dictionaries";
import { sellers } from "./people";
import { pick } from "./pick";
import type { Records } from "./records";
import { BRANDS, SURNAMES } from "./sampleNames";
import { deviceOf, PHONES } from "./sessions";

type Shop = [name: string, city: string, industry: string, owner: string, friend?: string];

/** The oldest customers, all the first phone's, with the nickname of the friend behind each. */
export const REGULARS: Shop[] = [
  ["常州小鹿女装店", "常州", "女装", "李姐", "小鹿女装"],
  ["佛山芳芳女装", "佛山", "女装", "芳姐", "阿芳"],
  ["长沙南风服饰", "长沙", "牛仔", "彭老板", "南风"],
  ["武汉衣阁里", "武汉", "女装", "王姐", "衣阁里"],
  ["杭州樱桃直播间", "杭州", "女装", "小樱", "Cherry"],
  ["汕头海哥牛仔", "汕头", "牛仔", "许哥", "大海的海"],
  ["米兰女装馆", "广州", "女装", "米姐", "米兰女装馆"],
  ["南昌周周针织", "南昌", "针织", "周姐", "周周很忙"],
  ["贵阳田田服饰", "贵阳", "女装", "田姐", "幸福一家人"],
  ["柳州丽人坊", "柳州", "女装", "韦姐", "丽人坊"],
  ["成都布衣巷", "成都", "女装", "廖老板", "A布衣巷"],
  ["合肥晴天女装", "合肥", "女装", "小孙", "晴天"],
  ["昆明老杨外套", "昆明", "外套", "杨哥", "老杨"],
  ["厦门一米阳光", "厦门", "童装", "林姐", "一米阳光"],
  ["桂林小城故事", "桂林", "女装", "秦姐", "小城故事"],
  ["深圳艾米外贸", "深圳", "男装", "艾米", "Amy"],
  ["广州芳芳女装二店", "广州", "女装", "芳姐", "阿芳"],
  ["东莞芳芳女装三店", "东莞", "女装", "芳姐", "阿芳"],
];

const COUNT = 360;
const NEW_TODAY = 4;
const TRADES = ["女装", "童装", "女装", "牛仔", "男装", "针织", "外套"];
const TITLES = ["姐", "老板", "哥", "总", "姐"];

const PLACES = provinces().flatMap((province) =>
  (province.items ?? []).map((city) => ({
    city: city.codeName,
    address: province.codeName + city.codeName,
    provinceId: province.codeValue,
    cityId: city.codeValue,
  })),
);

function shop(n: number): Shop {
  const { city } = pick(PLACES, n);
  const industry = pick(TRADES, n);
  return [city + pick(BRANDS, n) + industry, city, industry, pick(SURNAMES, n) + pick(TITLES, n)];
}

function codesOf(cityName: string, industry: string) {
  const place = PLACES.find(({ city }) => city === cityName);
  // For a city name that occurs in two provinces the first one counts.
  const industryId = industries.find(({ codeName }) => codeName === industry)?.codeValue;
  // A city or trade in REGULARS or TRADES that the dictionaries don't know stops the setup here,
  // before a customer without codes gets into the world.
  if (!place || !industryId) throw new Error(`${cityName} or ${industry} is in no dictionary`);
  const { address, provinceId, cityId } = place;
  return { address, provinceId, cityId, industryId };
}

/** Customers came evenly from 1 January of last year on; the last few today, whatever the hour. */
function sinceOf(now: number, n: number): number {
  // With 360 customers these are numbers 356 to 359.
  if (n >= COUNT - NEW_TODAY) return now;
  const first = dayStart(`${Number(dayOf(now).slice(0, 4)) - 1}-01-01`);
  const days = Math.floor((now - first) / DAY);
  // The fraction stays below 1, so the latest day is yesterday and no time lies in the future.
  // Number 178 lands halfway through the period; the hours run from 9 to 17.
  return first + Math.floor((n / (COUNT - NEW_TODAY)) * days) * DAY + (9 + (n % 9)) * 3_600_000;
}

/** Every seller has some. The first phone's user has most, so that her lists have pages. */
export function sampleCustomers(world: Records): void {
  const first = deviceOf(world, PHONES.first).staffId;
  const others = sellers(world).filter(({ staffId }) => staffId !== first);
  // Newer customers go only to sellers who are still here, while older ones may belong to somebody
  // who has left.
  const present = others.filter(({ hasLeft }) => !hasLeft);
  for (let n = 0; n < COUNT; n += 1) {
    const [name, city, industry, ownerName] = REGULARS[n] ?? shop(n);
    const isRegular = n < REGULARS.length;
    // Every sixth customer goes to the first phone. Subtracting n / 6 closes that gap, so that the
    // others' turns stay consecutive: 4 uses index 4, 5 is the first phone's, 6 uses index 5.
    const seller = pick(n < COUNT / 2 ? others : present, n - Math.floor(n / 6));
    addCustomer(world, {
      name,
      ownerName,
      ...codesOf(city, industry),
      ...(!isRegular && n % 11 === 0 && { mobile: "" }),
      tags:
        n % 4 === 3
          ? []
          : [[industry, n % 2 ? "月结" : "现结"], [n < COUNT / 2 ? "老客户" : "新客户"]],
      staffId: isRegular || n % 6 === 5 ? first : seller.staffId,
      since: sinceOf(world.now(), n),
    });
  }
}
