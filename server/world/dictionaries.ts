/** An entry of a dictionary, with the entries below it where it has some. */
export interface Entry {
  codeName: string;
  codeValue: number;
  items?: Entry[];
  /** Group of an industry. */
  bizCode?: string;
  /** The value in another dictionary under which this entry belongs. */
  rem?: number;
}

const entries = (first: number, names: string): Entry[] =>
  names.split(" ").map((codeName, index) => ({ codeName, codeValue: first + index }));

const province = (codeValue: number, codeName: string, cities: string): Entry => ({
  codeName,
  codeValue,
  items: entries(codeValue * 100 + 1, cities),
});

export const provinces = (): Entry[] => [
  province(44, "广东", "广州 深圳 佛山 汕头 中山 东莞"),
  province(33, "浙江", "杭州 温州 湖州 宁波"),
  province(43, "湖南", "长沙 株洲 衡阳"),
  province(42, "湖北", "武汉 宜昌 襄阳"),
  province(32, "江苏", "常州 苏州 扬州"),
  province(36, "江西", "南昌 赣州"),
  province(52, "贵州", "贵阳 遵义"),
  province(45, "广西", "南宁 柳州 桂林"),
  province(51, "四川", "成都 绵阳"),
  province(34, "安徽", "合肥 黄山"),
  province(53, "云南", "昆明"),
  province(35, "福建", "福州 厦门 泉州"),
];

export const industries: Entry[] = [
  ...entries(1, "女装 男装 童装").map((one) => ({ ...one, bizCode: "服装" })),
  ...entries(11, "牛仔 针织 外套").map((one) => ({ ...one, bizCode: "品类" })),
  { codeName: "不限", codeValue: 0, bizCode: "其他" },
];

export const sources = entries(1, "档口到店 微信好友 老客介绍 直播 展会 电话");

export const cities = (): Entry[] => provinces().flatMap(({ items = [] }) => items);

export const bizTypes = entries(1, "批发 零售 直播带货 代发");
export const customerStates = entries(1, "已开业 筹备中 考虑中 没聊上");
export const competitors = entries(1, "无 手写单据 表格记账 其他收银软件 其他库存软件");
export const NO_COMPETITOR = 1;

/** How keen a shop is. The app knows these grades itself. */
export const intentions: Entry[] = [
  { codeName: "A+", codeValue: 3 },
  { codeName: "A", codeValue: 2 },
  { codeName: "A-", codeValue: 1 },
  { codeName: "B", codeValue: -1 },
];

export const nameIn = (dictionary: Entry[], codeValue: number): string =>
  dictionary.find((one) => one.codeValue === codeValue)?.codeName ?? "";

/** The common dictionaries, which the app loads together. */
export const commonDictionaries = (): Record<string, Entry[]> => ({
  addressDictList: provinces(),
  customerProfesDictList: industries,
  customerSourceDictList: sources,
  customerSourceSptDictList: sources,
  customerSourceSearchDictList: sources,
  customerStatusDictList: competitors,
  customerStateDictList: customerStates,
  customerTagsDictList: entries(1, "爽快 看重价格 看重质量 常退换 量大"),
  sysTypeBitsDictList: entries(1, "收银 库存 直播"),
});

/** Dictionaries that are loaded one by one, by type id. */
export const typedDictionaries = (): Record<number, Entry[]> => ({
  14001: entries(1, "报价 寄样 催单 回访 售后"),
  14002: industries,
  14003: bizTypes,
  14004: entries(1, "老板 采购 店长 店员"),
  14005: entries(1, "单店 连锁 网店 档口"),
  14006: entries(1, "样衣 衣架 购物袋 台历"),
  14008: entries(1, "东门商圈 西城商圈 河南路商圈").map((one) => ({ ...one, rem: 4401 })),
  14009: entries(1, "韩版 通勤 休闲 中老年").map((one) => ({ ...one, rem: 1 })),
});

/** Markets of each city, by the city's code. */
export const markets = (): Record<number, Entry[]> => ({
  ...Object.fromEntries(
    cities().map(({ codeName, codeValue }) => [
      codeValue,
      entries(codeValue * 100 + 1, `${codeName}服装城 ${codeName}轻纺市场`),
    ]),
  ),
  4401: entries(440_101, "东门服装城 西城批发市场 北站鞋服城"),
  3301: entries(330_101, "四季服饰中心 钱江女装城"),
});

/** Districts of a city with their streets. */
export const districts = (city: number): Entry[] =>
  entries(city * 100 + 1, "东区 西区 北区").map((one) => ({
    ...one,
    items: entries(one.codeValue * 100 + 1, "中山路 人民路 解放街"),
  }));

/** Product systems of the company and the device types of each. */
export const productSystems = () => [
  {
    sysTypeName: "收银系统",
    sysTypeBit: 1,
    devTypeList: [
      { shortName: "台式收银机", devType: 101 },
      { shortName: "手持收银机", devType: 102 },
    ],
  },
  {
    sysTypeName: "库存系统",
    sysTypeBit: 2,
    devTypeList: [
      { shortName: "扫码枪", devType: 201 },
      { shortName: "标签打印机", devType: 202 },
    ],
  },
  {
    sysTypeName: "直播系统",
    sysTypeBit: 4,
    devTypeList: [
      { shortName: "直播一体机", devType: 401 },
      { shortName: "补光灯", devType: 402 },
    ],
  },
];

export const products = productSystems().flatMap(({ devTypeList, ...line }) =>
  devTypeList.map((device) => ({ ...device, ...line })),
);

export type Product = (typeof products)[number];

/** The classes under which orders count as performance. */
export const performanceClasses = entries(1, "软件 硬件 增值服务 续费");
