/*
 * Builds the sample choices for the pickers when the module loads, except for markets, which are
 * made for a city on request. Names come from index arithmetic rather than chance, so each load
 * gives the same lists. The flat city list holds the same objects that are nested under the
 * provinces, and market names look their city up there by code.
 */
import type { FilterOption } from "@/component/select/option";
import type { DepartmentNode } from "@/core/list/dictionary";

// As much to choose from as a large company has: 2,000 staff and 5,000 dictionary values.

const SURNAMES =
  "赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦许何吕施张孔曹严华金魏陶姜谢邹苏潘葛范彭鲁韦马苗方任袁柳史唐薛雷贺汤罗安常乐于傅齐康伍余顾孟黄穆萧尹姚邵汪毛戴宋庞熊纪舒屈项董梁杜阮蓝闵席季贾路江童颜郭梅林钟徐邱骆高夏蔡田胡凌霍万柯卢莫房丁邓洪包石崔龚程陆";
const GIVEN =
  "伟芳娜秀英敏静丽强磊洋勇艳杰娟涛明超兰霞平刚桂文辉玲云建国海燕雪梅志斌婷宇浩凯琳欣晨阳";

/**
 * The remainder wraps the index round, so it may be any whole number from 0 up. Indexing goes by
 * UTF-16 unit, so each character in `letters` must take just one.
 */
const pick = (letters: string, at: number) => letters[at % letters.length] ?? "";
/**
 * An index divisible by 3 gives a name of two characters, the others three. Index 1 takes surname
 * 7, then given characters 3 and 0.
 */
const nameOf = (at: number) =>
  pick(SURNAMES, at * 7) + pick(GIVEN, at * 3) + (at % 3 ? pick(GIVEN, Math.floor(at / 11)) : "");

/**
 * Ids start at 1 while the index starts at 0. Indexes 0, 400, 800, 1200 and 1600 get a numbered
 * name instead of a generated one, and `claimNum` cycles from 0 to 16.
 */
export const staff = Array.from({ length: 2000 }, (_, at) => ({
  crmId: at + 1,
  name: at % 400 === 0 ? `${at}号前台` : nameOf(at),
  claimNum: at % 17,
}));

export const staffOptions: FilterOption[] = staff.map(({ crmId, name }) => ({
  codeValue: crmId,
  codeName: name,
}));

export const dictionary: FilterOption[] = Array.from({ length: 5000 }, (_, at) => ({
  codeValue: at + 1,
  codeName: `${nameOf(at)}服饰${at % 9 ? "" : "批发行"}`,
}));

/**
 * Cities are split at single spaces. Codes come from position: the second city of the third
 * province is 3 * 100 + 1 + 1 = 302. Inserting a province therefore renumbers those after it, and
 * a province must have fewer than 100 cities or its codes run into the next one's.
 */
const PROVINCES: Record<string, string> = {
  浙江省: "杭州市 宁波市 温州市 嘉兴市 湖州市 绍兴市 金华市 衢州市 舟山市 台州市 丽水市",
  广东省: "广州市 深圳市 东莞市 佛山市 汕头市 珠海市 惠州市 中山市 江门市 湛江市 揭阳市 普宁市",
  江苏省: "南京市 苏州市 无锡市 常州市 南通市 徐州市 扬州市 盐城市 镇江市 泰州市 常熟市",
  山东省: "济南市 青岛市 临沂市 潍坊市 烟台市 即墨市 威海市 淄博市",
  湖南省: "长沙市 株洲市 湘潭市 衡阳市 岳阳市 湘西土家族苗族自治州",
  四川省: "成都市 绵阳市 德阳市 宜宾市 阿坝藏族羌族自治州 凉山彝族自治州",
  福建省: "福州市 厦门市 泉州市 石狮市 晋江市 莆田市 漳州市",
  北京市: "北京市",
};

/** Provinces with their cities. */
export const provinces: FilterOption[] = Object.entries(PROVINCES).map(
  ([codeName, cities], at) => ({
    codeValue: (at + 1) * 100,
    codeName,
    items: cities.split(" ").map((city, place) => ({
      codeValue: (at + 1) * 100 + place + 1,
      codeName: city,
    })),
  }),
);

export const cities: FilterOption[] = provinces.flatMap(({ items = [] }) => items);

/**
 * City 302 gets the codes 30200 to 30211. The city is found by strict comparison, so `cityId` must
 * be the numeric code and not its text.
 */
export const marketsOf = (cityId: unknown): FilterOption[] =>
  Array.from({ length: 12 }, (_, at) => ({
    codeValue: Number(cityId) * 100 + at,
    codeName: `${cities.find(({ codeValue }) => codeValue === cityId)?.codeName}第${at + 1}批发市场`,
  }));

/**
 * Each group starts at a multiple of 10, giving codes 1 to 5, 11 to 15 and 21 to 25. Group 0 adds
 * no suffix to the name; the other two add their number, which keeps the names distinct.
 */
export const industries: FilterOption[] = ["服装", "鞋包", "家纺"].flatMap((bizCode, group) =>
  ["女装", "男装", "童装", "内衣袜子", "中老年服装及配饰"].map((name, at) => ({
    codeValue: group * 10 + at + 1,
    codeName: `${name}${group || ""}`,
    bizCode,
  })),
);

export const businessTypes: FilterOption[] = [
  { codeValue: 10000, codeName: "工厂" },
  {
    codeValue: 20000,
    codeName: "批发",
    items: ["一批", "二批", "三批", "买手"].map((codeName, at) => ({
      codeValue: 20001 + at,
      codeName,
    })),
  },
  { codeValue: 50000, codeName: "电商" },
];

/**
 * Place 0 stands for all versions of a system and has a text code such as `all_1`. The other codes
 * are numbers: 1 and 2 for the first system, 11 and 12 for the second.
 */
export const systems: FilterOption[] = ["收银系统", "库存系统"].map((sysTypeName, at) => ({
  sysTypeName,
  codeName: sysTypeName,
  codeValue: at + 1,
  devTypeList: ["（全部）", "单机版", "连锁版"].map((name, place) => ({
    codeName: place ? name : sysTypeName + name,
    codeValue: place ? at * 10 + place : `all_${at + 1}`,
  })),
}));

/**
 * Ids gain a digit at each level: department 2 holds 20 to 22, and 21 holds 210 and 211. The third
 * department has an empty `childList` while the teams have none at all, so both forms of leaf
 * occur.
 */
export const departments: DepartmentNode[] = ["华东大区", "华南大区", "总部财务"].map(
  (depName, at) => ({
    id: at + 1,
    depName,
    childList:
      at === 2
        ? []
        : ["一部", "二部", "三部"].map((part, place) => ({
            id: (at + 1) * 10 + place,
            depName: `${depName.slice(0, 2)}销售${part}`,
            childList: ["A组", "B组"].map((team, last) => ({
              id: (at + 1) * 100 + place * 10 + last,
              depName: `${part}${team}`,
            })),
          })),
  }),
);
