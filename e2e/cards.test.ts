/*
 * Checks what many screens draw from fixed server answers, driven by one table. Each entry of
 * `CARDS` names a route, the answers its requests get, any presses needed first, and the full text
 * expected of each card. The single test at the end walks the table in one running app: it
 * installs the answers, opens the route, compares texts and lit switches, removes the answers and
 * returns to the main tabs. The helpers above the table turn short method names into the keys
 * `server.fault` takes and hold answers that several entries share.
 */
import type { Locator, Page } from "@playwright/test";
import { TEST_SERVICE } from "../server/handlers/pelmar";
import { bundleOf, column } from "../server/world/query/bundle";
import { expect, test } from "./fixtures";
import { button } from "./locators";

/**
 * The cards drawn from answers in which no two fields are alike and each flag occurs both set and
 * unset: a caption with another field's figure, or a mark under the opposite condition, fails here.
 */
interface Card {
  route: string;
  params?: object;
  /** The `data` of each call, by the method's key or the path. */
  answers: Record<string, unknown>;
  /** What has to be pressed before the cards are there. */
  before?: (page: Page) => Promise<void>;
  /**
   * Has to find exactly as many elements as `texts` has entries, in the same order on the page,
   * because the comparison is made against the whole list.
   */
  cards: (page: Page) => Locator;
  /** The whole text of each card, as on the screen; a line break counts as a space. */
  texts: string[];
  /** The names of the switches and boxes that are on. */
  on?: string[];
}

const GATEWAY = "tq-brivo-";
/**
 * Puts the prefix before each key, so `customer-list` becomes `tq-brivo-customer-list`. Paths that
 * start with a slash are given to `answers` directly, without this helper.
 */
const gateway = (answers: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(answers).map(([key, data]) => [GATEWAY + key, data]));
const crmCards = (page: Page) => page.getByTestId("crm-card");
/**
 * Keeps `total` equal to the number of rows passed: two rows give a total of 2.
 */
const rows = (...all: object[]) => ({ total: all.length, rows: all });

/**
 * Four industries go in, but the expected texts stop at the third, so 外套 must not appear on a
 * card. Intention 2 reads 意向A; another entry below uses 3, which reads 意向A+.
 */
const TAGS = {
  intention: 2,
  sysTypeNames: ["收银", "仓库"],
  activeSysTypeNames: ["收银"],
  bizTypeName: "批发",
  industryNames: ["女装", "童装", "男装", "外套"],
};

/**
 * One answer serves four tabs. The first row is nearly full and the second sparse, so both the
 * fields and their absence are covered. 31 inactive days show 失活31天 while 30 show nothing, which
 * pins the limit between them. Zero active devices must read 0/2 rather than count as missing.
 * `canScanCode` decides between 扫码跟进 and 新增跟进 on tab 4. The dates all differ, so a date under the
 * wrong caption changes the text.
 */
const WAITING = rows(
  {
    ...{ id: 1, name: "甲店", inactiveDays: 31, addressList: [{ detailAddress: "东门3楼" }] },
    ...{ ...TAGS, activeDeviceNum: 3, deviceNum: 8, canScanCode: true },
    ...{ lastLoginTime: "2026-01-02 08:00:00", lastUseTime: "2026-02-03 08:00:00" },
    ...{ belongStaffName: "周丽华", serveStaffName: "陈志强", serveContent: "已教会开单" },
    ...{ serveDate: "2026-03-04 08:00:00", nextServeDate: "2026-04-05 08:00:00" },
    ...{ audioId: "9", audioDuration: 65 },
  },
  {
    ...{ id: 2, name: "乙店", inactiveDays: 30, canScanCode: false },
    ...{ belongStaffName: "何俊杰", serveStaffName: "梁秋燕", activeDeviceNum: 0, deviceNum: 2 },
    ...{ serveDate: "2026-05-06", nextServeDate: "2026-06-07" },
  },
);

/**
 * Builds the entry for one tab of the waiting list. Each tab asks its own method but gets the same
 * `WAITING` rows, so the differences between the expected texts come from the tab alone: the
 * address shows on tab 3, for example, and the recording's length on tab 2.
 */
const waiting = (tabState: string, list: string, ...texts: string[]): Card => ({
  route: "WaitServiceListScreen",
  params: { tabState },
  answers: gateway({ [`customer-serve-${list}`]: WAITING }),
  cards: crmCards,
  texts,
});

/**
 * Same idea as `gateway`, with the service name and a slash in front of each method.
 */
const pelmar = (answers: Record<string, unknown>) =>
  Object.fromEntries(
    Object.entries(answers).map(([name, data]) => [`${TEST_SERVICE}/${name}`, data]),
  );
/**
 * The id matches the `boundCustomerId` that the entries pass as a route parameter.
 */
const PELMAR_CUSTOMER = {
  ...{ customerId: "88", customerName: "李记车行", customerPhone: "13700001000" },
  ...{ categoryLine: "深圳－北京", createDt: "2026-01-02" },
};
/**
 * Has no creation date; the entry that opens a single order adds `createdDt` to its own copy, so
 * that date can come only from the answer for the single order.
 */
const PELMAR_ORDER = {
  ...{ billId: "89", customerId: "88", startCity: "成都市", endCity: "上海市" },
  ...{ orderNumber: "TY26", orderStatusStr: "运输中" },
};

/** Every kind of block. */
const REPORT = bundleOf(
  "样样都有",
  [
    {
      ...{ type: "section", title: "重点" },
      blocks: [
        {
          ...{ type: "hero", title: "销售额", value: "850" },
          ...{ trend: "up", compare: "上月 730", caption: "含运费" },
        },
        {
          ...{ type: "grid", across: 2 },
          blocks: [
            { type: "metric", title: "订单", value: "61", trend: "down", compare: "上月 93" },
            { type: "metric", title: "退货", value: "4", trend: "flat", compare: "上月 4" },
            { type: "metric", title: "新客", value: "7", trend: "up" },
          ],
        },
      ],
    },
    {
      ...{ type: "ranking", title: "客户排行" },
      rows: [
        { rank: "1", label: "甲店", value: "500", ratio: 1 },
        { rank: "2", label: "乙店", value: "300", ratio: 0.6 },
      ],
    },
    {
      ...{ type: "progress", title: "目标" },
      rows: [{ label: "回款", actual: "42", target: "60", percent: "70%", ratio: 0.7 }],
    },
    {
      ...{ type: "comparison", title: "对比", columns: [column("本月"), column("上月")] },
      rows: [{ label: "女装", values: ["11", "12"] }],
    },
    {
      ...{ type: "chart", title: "走势", chart_type: "line", x_labels: ["一月", "二月"] },
      series: [
        { name: "线上", values: [21, 22], labels: ["21件", "22件"] },
        { name: "档口", values: [31, null], labels: ["31件", "无"] },
      ],
    },
    {
      ...{ type: "table", title: "明细", truncated: true, rows: [["13", "14", "15"]] },
      columns: [column("数量", "件数"), column("数量", "箱数"), column("金额", "合计")],
    },
    { type: "narrative", title: "小结", paragraphs: ["先补货。", "再上新。"] },
    { type: "notice", title: "提醒", text: "两家店欠款", level: "warning" },
    { type: "source_footer", title: "来源", lines: ["数据来自仓库"] },
  ],
  "统计至昨天",
  ["来源块在时不出现"],
);

/**
 * Zero is a real value in many of these answers. Levels count from 0 as A, so `revenueLevel` 0
 * reads A, `supplierLevel` 1 reads B and `receiptActiveLevel` 4 reads E. In the formal list
 * `owingGoods` 0, 1 and 2 read 未启用, 部分启用 and 全部启用, while the detail screen words 0 and 1 as 停用 and
 * 启用. Keep the figures within an entry distinct when adding fields, or a swapped caption can go
 * unnoticed.
 */
const CARDS: Card[] = [
  waiting(
    "3",
    "staffToServeList",
    `甲店 失活31天
    东门3楼
    意向A 收银 仓库 批发 女装 童装 男装
    30天活跃设备数：3/8
    上次登录：26-01-02
    跟进人：陈志强
    归属人：周丽华
    上次使用：26-02-03
    跟进时间：26-03-04
    已教会开单
    预约跟进时间：26-04-05 新增跟进`,
    `乙店
    30天活跃设备数：0/2 上次登录：- 跟进人：梁秋燕
    归属人：何俊杰 上次使用：- 跟进时间：26-05-06
    预约跟进时间：26-06-07 新增跟进`,
  ),
  waiting(
    "4",
    "staffToJoinList",
    `甲店 失活31天
    意向A 收银 仓库 批发 女装 童装 男装
    30天活跃设备数：3/8 上次登录：26-01-02
    归属人：周丽华 上次使用：26-02-03
    扫码跟进`,
    `乙店
    30天活跃设备数：0/2 上次登录：-
    归属人：何俊杰 上次使用：-
    新增跟进`,
  ),
  waiting(
    "1",
    "list",
    `甲店 失活31天
    意向A 收银 仓库 批发 女装 童装 男装
    30天活跃设备数：3/8 上次登录：26-01-02
    归属人：周丽华 上次使用：26-02-03
    复查内容：已教会开单
    输入复查内容`,
    `乙店
    30天活跃设备数：0/2 上次登录：-
    归属人：何俊杰 上次使用：-
    输入复查内容`,
  ),
  waiting(
    "2",
    "staffServeLogList",
    `甲店 失活31天
    意向A 收银 仓库 批发 女装 童装 男装
    30天活跃设备数：3/8 上次登录：26-01-02 跟进人：陈志强
    归属人：周丽华 上次使用：26-02-03 跟进时间：26-03-04
    01:05
    已教会开单
    预约跟进时间：26-04-05 新增跟进`,
    `乙店
    30天活跃设备数：0/2 上次登录：- 跟进人：梁秋燕
    归属人：何俊杰 上次使用：- 跟进时间：26-05-06
    预约跟进时间：26-06-07 新增跟进`,
  ),
  {
    route: "FormalListScreen",
    answers: gateway({
      "customer-list": rows(
        {
          ...{ id: 1, city: "广州", name: "甲店", isCollected: true, ...TAGS },
          ...{ revenueLevel: 0, receiptActiveLevel: 4, activeDeviceNum: 3, deviceNum: 8 },
          ...{ supplierLevel: 1, companySupplierRatio: 0.35, electronSupplierRatio: 0.12 },
          ...{ clerkNum: 6, owingGoods: 2, belongStaffName: "周丽华" },
        },
        { id: 2, name: "乙店", isCollected: false, owingGoods: 0 },
        { id: 3, name: "丙店", owingGoods: 1 },
      ),
    }),
    cards: crmCards,
    texts: [
      `广州-甲店
      意向A 收银 仓库 批发 女装 童装 男装
      等级：A 小票活跃级别：E
      30天活跃设备数：3/8 供应商：B（35% 12%）
      店员数：6 欠货模式：全部启用
      归属人：周丽华`,
      "乙店 欠货模式：未启用 归属人：-",
      "丙店 欠货模式：部分启用 归属人：-",
    ],
    on: ["星标 甲店"],
  },
  {
    route: "FormalDetailScreen",
    params: { id: 1 },
    answers: {
      "/api/workphone/customerServeLog/list": rows({
        ...{ id: 9, name: "甲店", serveDate: "2026-03-04 09:30:00", serveStaffName: "陈志强" },
        ...{ serveContent: "已教会开单", audioId: "9", audioDuration: 65 },
      }),
      "tq-brivo-customer-info": {
        ...{ name: "甲店", city: "广州", lastServeDate: "2026-01-02", isCollected: true },
        ...{ customerInfo: { tags: [["童装", "月结"], ["老客户"]] }, hasPermission: true },
        ...{ realMobile: "13700001000", mobile: "137****1000" },
        bindWeComUsers: [{ roleName: "老板", userName: "李姐" }],
        wxContacts: [{ nickName: "小鹿", bindTag: "已绑定" }],
        snAndSysTypes: [{ sysTypeName: "收银", snShort: "KH1" }],
        shopInfos: [
          {
            ...{ sysType: 1, shopName: "一店", address: "东门1号", revenueLevel: 0 },
            ...{ receiptActiveLevel: 4, clerkNum: 6, owingGoods: 1 },
          },
          { shopName: "二店", revenueLevel: 2, receiptActiveLevel: 1, owingGoods: 0 },
        ],
        addressList: [{ addressType: "档口", detailAddress: "东门3楼" }],
        ...{ belongName: "周丽华", formalDate: "2026-02-03", sourceName: "直播" },
      },
    },
    // The blocks have no common marker, so three locators are joined; `or` yields matches in page
    // order, which `texts` follows. With `hasPermission` set, the full number is expected and not
    // the masked one. The follow-up record shows just the time of its date, 09:30, and turns 65
    // seconds into 01:05.
    cards: (page) =>
      page
        .getByText("广州-甲店")
        .locator("../..")
        .or(page.getByRole("group", { name: /^(基础|店铺|地址|服务)信息$/ }))
        .or(page.getByTestId("follow-record")),
    texts: [
      "广州-甲店 上次联系：26-01-02 童装、月结 老客户",
      "基础信息 手机 13700001000 微信 老板 李姐 微信 小鹿 已绑定 客户编号 收银 KH1",
      `店铺信息
      Mivra 一店 东门1号 等级：A 小票活跃：E 店员数：6 欠货模式：启用
      二店 等级：C 小票活跃：B 欠货模式：停用`,
      "地址信息 档口 东门3楼",
      "服务信息 归属人 周丽华 成交时间 26-02-03 客户来源 直播",
      "甲店 09:30 跟进人：陈志强 01:05 已教会开单",
    ],
    on: ["星标"],
  },
  {
    route: "BoundCustomersScreen",
    params: {
      wxContactId: 7_300_001,
      boundCustomers: [
        {
          ...{ customerWxBindId: 1, customerName: "甲店", mobile: "13700001000" },
          ...{ totalOrderCount: 3, totalAmount: 12_800, lastOrderDaysAgo: 5 },
        },
      ],
    },
    answers: {},
    // This screen draws from the route parameters, hence the empty `answers`. The card is three
    // levels above the element holding the name.
    cards: (page) => page.getByText("甲店", { exact: true }).locator("../../.."),
    texts: ["甲店 13700001000 解绑 成交单数 3 单 成交金额 ¥12,800 上次到店 5 天前"],
  },
  {
    route: "BindCustomerScreen",
    // A group: for a friend this build would search Pelmar's customers.
    params: { wxContactId: 7_300_001, contactType: 2 },
    answers: {
      "/api/workphone/customer/sale-list": rows(
        {
          ...{ customerIdText: "1", name: "甲店", mobile: "13700001000", bound: true },
          ...{ lastOrderDate: "2026-01-02", totalAmount: 12_800 },
        },
        { customerIdText: "2", name: "乙店", bound: false },
      ),
    },
    // Each card has a 绑定 button, even the one already bound, so the button leads to both. The
    // phone number goes in whole and must come out masked as 137****1000; the second row has none
    // and reads 暂无手机号.
    cards: (page) => button(page, "绑定").locator("../.."),
    texts: [
      "甲店 137****1000 ✓ 已绑定 绑定 上次拿货 26-01-02 累计金额 ￥12800",
      "乙店 暂无手机号 绑定 上次拿货 - 累计金额 -",
    ],
  },
  {
    route: "AssetsManageScreen",
    answers: gateway({
      "asset-myAsset": rows(
        { id: 1, assetType: 1, assetNumber: "13800001001", defaultMobile: 1 },
        { id: 2, assetType: 1, assetNumber: "13800001002", defaultMobile: 0 },
        {
          ...{ id: 3, assetType: 2, assetNumber: "13800001003", friendsNum: 61 },
          ...{ authenticated: 1, authenticateUser: "李姐", openChannels: 0 },
        },
        {
          ...{ id: 4, assetType: 2, assetNumber: "13800001004", friendsNum: 62 },
          ...{ authenticated: 0, authenticateUser: "王哥", openChannels: 1 },
        },
        {
          ...{ id: 5, assetType: 3, assetNumber: "云禾", bindMobile: "13800001005" },
          ...{ source: "直播间", authenticated: 1, authenticateUser: "小樱", friendsNum: 63 },
        },
      ),
    }),
    // Five rows make three cards, because the screen groups them by `assetType`. The 认证人 line
    // depends on `authenticated`: 王哥 is in the answer with the flag at 0 and must not appear. Type
    // 3 words the same fields differently, with `friendsNum` under 粉丝数 instead of 好友数.
    cards: (page) => page.getByRole("group", { name: /^(手机卡|微信号|来源账号)$/ }),
    texts: [
      "手机卡 138 0000 1001 默认号码 138 0000 1002 设为默认",
      `微信号
      注册手机号： 138 0000 1003 是否实名： 是 认证人： 李姐 是否开通视频号： 否 好友数： 61
      注册手机号： 138 0000 1004 是否实名： 否 是否开通视频号： 是 好友数： 62`,
      `来源账号
      账号： 云禾 注册手机号： 138 0000 1005 平台： 直播间 是否认证： 是 认证人： 小樱 粉丝数： 63`,
    ],
  },
  {
    route: "ClientFollowDistributeScreen",
    answers: gateway({
      "customer-list": rows({
        ...{ id: 1, name: "甲店", ...TAGS, belongStaffName: "周丽华" },
        lastServeDate: "2026-01-02 08:00:00",
        assignInfo: { staffName: "陈志强", deadLine: "2026-02-03" },
      }),
    }),
    cards: crmCards,
    texts: [
      `甲店
      意向A 收银 仓库 批发 女装 童装 男装
      归属人：周丽华 分配跟进：陈志强
      上次跟进：26-01-02 截止时间：26-02-03`,
    ],
  },
  {
    route: "BusinessFollowDistributeScreen",
    answers: gateway({
      "potentialUser-list": rows(
        {
          ...{ id: 1, name: "甲店", intention: 3, bizType: "零售", industry: "女装,童装" },
          ...{ createdByName: "周丽华", lastFollowDate: "2026-01-02 08:00:00" },
          assignInfo: { staffName: "陈志强", deadLine: "2026-02-03" },
        },
        { id: 2, name: "乙店", industry: "" },
      ),
    }),
    cards: crmCards,
    texts: [
      `甲店
      意向A+ 零售 女装 童装
      创建人：周丽华 分配跟进：陈志强
      上次跟进：26-01-02 截止时间：26-02-03`,
      "乙店 意向- 创建人：- 分配跟进：- 上次跟进：- 截止时间：-",
    ],
  },
  {
    route: "ResignationListScreen",
    answers: gateway({
      "dimissionInherit-list": rows(
        {
          ...{ staffId: 1, staffName: "钟伟民", depName: "东门女装组", leaveDate: "2026-01-02" },
          ...{ potentialUserNum: 12, formalUserNum: 34 },
        },
        { staffId: 2, staffName: "卢春燕", potentialUserNum: 0, formalUserNum: 5 },
        { staffId: 3, staffName: "高远", potentialUserNum: 6, formalUserNum: 0 },
      ),
    }),
    // A count of 0 removes its button: 卢春燕 has no 分配商机 and 高远 no 分配客户. A missing leave date keeps
    // the caption with nothing after it.
    cards: (page) => page.getByRole("heading", { name: /^(钟伟民|卢春燕|高远)$/ }).locator("../.."),
    texts: [
      "钟伟民 东门女装组 离职日期 26-01-02 分配商机(12) 分配客户(34)",
      "卢春燕 离职日期 分配客户(5)",
      "高远 离职日期 分配商机(6)",
    ],
  },
  {
    route: "WxStatsScreen",
    answers: {
      "/api/workphone/stats/customerList": rows({
        ...{ customerId: 1, customerName: "小鹿", lastMsgTime: "2026-01-02 09:30:00" },
        ...{ sendCount: 21, productCount: 22, orderCount: 23 },
        ...{ afterSaleCount: 24, placeOrderCount: 25 },
      }),
    },
    // The whole card is one button, so it is found by a caption inside it. The counts run from 21
    // to 25, one for each caption, and the message time loses its year and seconds.
    cards: (page) => button(page, /发送消息/),
    texts: ["小鹿 01-02 09:30 21 发送消息 22 查款 23 查单 24 售后 25 下单"],
  },
  {
    route: "InsightScreen",
    before: (page) => page.getByRole("tab", { name: "跟进洞察" }).click(),
    answers: gateway({ "stat-staffPotentialChangeStat": { followCount: 42, serveCount: 19 } }),
    // The total of 61 is not in the answer; the screen has to add 42 and 19.
    cards: (page) => page.getByText("跟进统计").locator("../.."),
    texts: ["跟进统计 跟进总数 61 商机跟进 42 客户跟进 19"],
  },
  {
    route: "InsightScreen",
    // The same route as the entry before, with another tab pressed, so this press decides which
    // blocks are drawn.
    before: (page) => page.getByRole("tab", { name: "成交洞察" }).click(),
    answers: gateway({
      "stat-staffPotentialSimpleChangeStat": { newCustomerCount: 63 },
      "performance-stat-staffPerformanceConsistStat": {
        wholesaleNewCustomerNum: 42,
        retailNewCustomerNum: 19,
        performanceClassList: [
          { performanceClassName: "软件", performance: 500 },
          { performanceClassName: "硬件", performance: 70 },
        ],
      },
      "performance-stat-staffPerformanceDetailStat": rows({
        ...{ customerName: "甲店", matName: "扫码枪", totalSum: 380 },
        ...{ payDate: "2026-01-02", proDate: "2026-02-03", competeDate: "2026-03-04" },
      }),
      "performance-stat-staffPerfDetStat": rows({ proPerformance: 850, performance: 730 }),
      "performance-stat-staffPerfIncreaseStat": rows({ proPerformance: "9%", performance: "25%" }),
      "daily-findProductLineSaleList": rows(
        {
          ...{ statDimensionId: 1, statDimensionName: "收银系统", contributeRatio: "99%" },
          ...{ newCustomerMoney: 1.1, newCustomerCount: 2, newCustomerMoneyRatio: "3%" },
          ...{ oldCustomerMoney: 4.4, oldCustomerCount: 5, oldCustomerMoneyRatio: "6%" },
          ...{ shouldRenewMoney: 7.7, shouldRenewCount: 8, shouldRenewDeviceCount: 9 },
          ...{ alreadyRenewMoney: 10.1, alreadyRenewCount: 11, alreadyRenewRatio: "12%" },
        },
        {
          ...{ newCustomerMoney: 21.1, newCustomerCount: 22 },
          ...{ oldCustomerMoney: 24.4, oldCustomerCount: 25 },
          ...{ shouldRenewMoney: 27.7, shouldRenewCount: 28 },
          ...{ alreadyRenewMoney: 30.1, alreadyRenewCount: 31, alreadyRenewRatio: "32%" },
        },
      ),
    }),
    // Finds each block by its exact title. Several figures are sums: 42 + 19 gives 61 new
    // customers in 新客类型分布, and 500 + 70 gives ¥570. 成交统计 shows 63 from its own answer, so the two
    // totals cannot be confused. In the product table the row without a name supplies the figures
    // in the column headings, such as 22/21.1w, and the named row becomes the line below. The
    // year-on-year rate must be 25% from `performance`, not 9% from `proPerformance`.
    cards: (page) =>
      page
        .getByText(/^(成交统计|业绩目标|业绩组成|新客类型分布|业绩明细|产品售卖)$/)
        .locator("../.."),
    texts: [
      "成交统计 新客 63 批发 42 零售 19",
      "业绩目标 发生业绩 850 回款业绩 730 25% 回款同比率",
      "业绩组成 ¥570 总业绩",
      "新客类型分布 61 新客总数",
      "业绩明细 查看更多 客户 收款时间 名称 金额 甲店 26-01-02 扫码枪 380",
      `产品售卖 查看更多 产品线 产品
      产品线 新客 22/21.1w 老客 25/24.4w 应续费 28/27.7w 已续费 30.1w/32% 收入贡献
      收银系统 1.1 2/3% 4.4 5/6% 7.7 8/9 10.1 11/12% 99%`,
    ],
  },
  {
    route: "PelmarScreen",
    params: { boundCustomerId: "88" },
    answers: pelmar({
      customer: PELMAR_CUSTOMER,
      orders: { items: [PELMAR_ORDER], hasNext: true },
    }),
    // With `hasNext` true the order block ends in 加载更多托运单. Dates on this screen keep the
    // four-digit year, unlike those on the CRM cards.
    cards: (page) => page.getByRole("heading", { name: /^(李记车行|托运单)$/ }).locator(".."),
    texts: [
      "李记车行 客户 ID 88 手机号 13700001000 意向线路 深圳－北京 录入时间 2026-01-02",
      `托运单 起点城市（选填） 终点城市（选填） 查询托运单
      成都市 → 上海市 TY26 运输中
      加载更多托运单`,
    ],
  },
  {
    route: "PelmarScreen",
    params: { boundCustomerId: "88" },
    answers: pelmar({
      customer: PELMAR_CUSTOMER,
      orders: { items: [PELMAR_ORDER], hasNext: false },
      order: { ...PELMAR_ORDER, createdDt: "2026-02-03" },
    }),
    // The order's detail is reached by pressing its line in the list.
    before: (page) => button(page, /成都市 → 上海市/).click(),
    // In the list this text names a button; as a heading it marks the opened order, so the locator
    // waits for the detail.
    cards: (page) => page.getByRole("heading", { name: "成都市 → 上海市" }).locator(".."),
    texts: ["成都市 → 上海市 单号 TY26 运输状态 运输中 创建时间 2026-02-03 客户 ID 88"],
  },
  {
    route: "PelmarScreen",
    answers: pelmar({
      quote: {
        quoteId: "BJ7",
        schemes: [
          {
            ...{ schemeId: "A", insuranceAmount: 200000 },
            feeDetails: {
              ...{ quotePrice: 11, transport: 12, pickupDelivery: 13, delivery: 14, insurance: 15 },
              ...{ systemPrice: 16, systemPriceWithTax: 17, quotePriceWithTax: 18 },
            },
          },
          { schemeId: "B", feeDetails: { quotePrice: 21, pickupDelivery: 0, systemPrice: 22 } },
        ],
      },
    }),
    // The quote appears after two presses in this order: the first opens the quoting part, the
    // second asks for the price.
    async before(page) {
      await button(page, "方案报价").click();
      await button(page, "获取报价").click();
    },
    // One card for each scheme, found by the price in its heading. Both carry the quote's number
    // BJ7. Fees that are absent or 0 get no line, so scheme B is left with its price and 系统价 22.
    cards: (page) => page.getByRole("heading", { name: /^¥/ }).locator(".."),
    texts: [
      `¥11 报价编号 BJ7 保险保额 200000 元
      干线运输费 12 提车服务费 13 送车服务费 14 保险费 15
      系统价 16 含税系统价 17 含税报价 18`,
      "¥21 报价编号 BJ7 系统价 22",
    ],
  },
  {
    route: "MomentsAudienceScreen",
    params: { mode: "CREATE", draft: { materialType: "TEXT", content: "新款到仓" } },
    answers: {
      "/api/workphone/moments/audience/options": {
        ...{ eligibleCount: 7, audienceVersion: "v1" },
        items: [
          {
            ...{ targetRef: "t1", targetRefExpiresAt: "2026-01-02T08:00:00Z", staffName: "林晓雯" },
            ...{ shopName: "东门档口", phoneTail: "1001" },
            ...{ isCurrentPhone: true, alreadyDelivered: false },
          },
          {
            ...{ targetRef: "t2", targetRefExpiresAt: "2026-01-02T08:00:00Z", staffName: "陈志强" },
            ...{ phoneTail: "1002", isCurrentPhone: false, alreadyDelivered: true },
          },
        ],
      },
    },
    // The checkboxes belong to the second radio's choice, so it has to be pressed before a phone
    // can be ticked.
    async before(page) {
      await page.getByRole("radio", { name: /^指定工作机/ }).click();
      await page.getByRole("checkbox", { name: /林晓雯/ }).click();
    },
    // Two radios and two checkboxes give the four texts. The 7 comes from `eligibleCount`, not
    // from the two items listed. Without a shop name, the second phone's line also drops the dot
    // before 尾号.
    cards: (page) => page.getByRole("radio").or(page.getByRole("checkbox")),
    texts: [
      "全部工作机 默认 本次可派发 7 台，包含当前工作机",
      "指定工作机 搜索并选择需要收到素材的工作机",
      "✓ 林晓雯 当前工作机 东门档口 · 尾号 1001",
      "陈志强 尾号 1002 已收到",
    ],
  },
  {
    route: "QuillonQueryScreen",
    answers: {
      "/api/workphone/quillon-query/operation": {
        data: { items: [{ resourceRef: "r", title: "样样都有" }], bundle: REPORT },
      },
    },
    // One path answers both steps here, so its data holds the list item and the opened report
    // together. The report's title and the item's are the same.
    async before(page) {
      await button(page, "我的报告").click();
      await button(page, /^样样都有/).click();
    },
    // The report is compared as one text that takes in every block. An arrow needs a comparison
    // beside it: 销售额 gets ↑ and 订单 ↓, a flat trend gets none, and neither does 新客, which has a
    // trend but no `compare`. The missing chart value shows through its label 无. The two columns
    // under 数量 share one heading, and the note passed last to `bundleOf` must stay out because a
    // source block is present.
    cards: (page) => page.getByTestId("sealed-report"),
    texts: [
      `样样都有 统计至昨天
      重点 销售额 850 ↑ 上月 730 含运费
      订单 61 ↓ 上月 93 退货 4 上月 4 新客 7
      客户排行 1 甲店 500 2 乙店 300
      目标 回款 42 / 60 · 70%
      对比 项目 本月 上月 女装 11 12
      走势 一月 二月 线上 一月：21件 二月：22件 档口 一月：31件 二月：无
      明细 数量 金额 件数 箱数 合计 13 14 15 仅展示报告中已封存的部分数据
      小结 先补货。 再上新。
      提醒 两家店欠款
      来源 数据来自仓库`,
    ],
  },
];

test("each card shows every field beside its own caption", async ({ page, phone, server }) => {
  // Leaves time for every card to fail.
  test.slow();
  // The rendered text keeps a break between blocks, which then counts as a space; plain text
  // content would run neighbouring captions together.
  const patience = { useInnerText: true, timeout: 5000 };
  // The setting goes in at the start, since the app is not restarted between entries and the
  // Pelmar ones answer on the test service's keys.
  await phone.startApp({ settings: { PELMAR_TEST_BUILD: true } });
  await button(page, "数据").waitFor();
  for (const { route, params, answers, before, cards, texts, on = [] } of CARDS) {
    // Installed before the route opens, so the screen's first request already gets them, and
    // lasting, so a repeated request gets the same answer.
    const faults = Object.entries(answers).map(([path, data]) =>
      server.fault(path, { lasting: true, envelope: { code: 0, msg: "", data } }),
    );
    await phone.openRoute(route, params);
    await before?.(page);
    // A soft check records a failure and lets the remaining entries run; the route is its message,
    // to tell which entry failed.
    await expect.soft(cards(page), route).toHaveText(texts, patience);
    const lit = page.locator("[role=switch][aria-checked=true]");
    // Reads the page once without retrying, so it has to follow the text check, which waits for
    // the cards. It covers switches on the whole page; the ticked phone in the audience list is a
    // checkbox and shows as ✓ in its text instead. Entries without `on` expect no lit switch.
    expect.soft(await lit.evaluateAll((all) => all.map((one) => one.ariaLabel))).toEqual(on);
    // Some entries share a path, `customer-list` for one, so an answer left in place could reach a
    // later screen.
    for (const fault of faults) fault.end();
    // Leaving the screen makes the next entry open anew even when it has the same route, as the
    // four waiting lists do.
    await phone.openRoute("MainTabs");
  }
});
