import type { Staff } from "./people";

/** A customer in the business system: a shop that buys from the company. */
export interface Customer {
  customerId: number;
  name: string;
  mobile: string;
  address: string;
  /** Groups of labels, as the business system keeps them. */
  tags: string[][];
  /** The staff member who sells to it. */
  staffId: number;
}

const SHOPS: [name: string, address: string, kind: string][] = [
  ["常州小鹿童装店", "江苏常州", "童装"],
  ["佛山芳芳女装", "广东佛山", "女装"],
  ["长沙南风服饰", "湖南长沙", "牛仔"],
  ["武汉衣阁里", "湖北武汉", "女装"],
  ["杭州樱桃直播间", "浙江杭州", "女装"],
  ["汕头海哥牛仔", "广东汕头", "牛仔"],
  ["米兰女装馆", "广东广州", "女装"],
  ["南昌周周针织", "江西南昌", "针织"],
  ["贵阳田田服饰", "贵州贵阳", "女装"],
  ["柳州丽人坊", "广西柳州", "中老年装"],
  ["成都布衣巷", "四川成都", "棉麻"],
  ["合肥晴天女装", "安徽合肥", "女装"],
  ["昆明老杨外套", "云南昆明", "外套"],
  ["厦门一米阳光", "福建厦门", "亲子装"],
  ["桂林小城故事", "广西桂林", "女装"],
  ["深圳艾米外贸", "广东深圳", "外贸"],
];

/** The company's customers, spread over the people who sell. */
export const customers = (staff: Staff[]): Customer[] =>
  SHOPS.map(([name, address, kind], index) => ({
    customerId: 40_001 + index,
    name,
    mobile: `1390000${String(3001 + index)}`,
    address,
    tags: index % 4 === 3 ? [] : [[kind, index % 2 ? "月结" : "现结"], ["老客户"]],
    staffId: staff[index % 4]?.staffId ?? 0,
  }));
