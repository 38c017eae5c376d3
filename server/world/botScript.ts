// No AI runs here: these are all the answers of the local bot, and each says so.

const SAMPLE = "这是本地服务器的示例回答，并非 AI 生成。";

/**
 * Encoded twice, so the question is still percent-encoded after one decoding: a space becomes
 * %2520.
 */
const replyAddress = (question: string) =>
  `tarvofenvor://ai?action=reply&content=${encodeURIComponent(encodeURIComponent(question))}`;
const routeAddress = (route: string) => `tarvofenvor://ai?action=navigate&page=${route}`;

/**
 * The empty line keeps the closing note out of a table, list or quote that ends the answer.
 */
const markdown = (...lines: string[]) => [...lines, "", `*${SAMPLE}*`].join("\n");

/**
 * Keys are the questions without their question mark, matched exactly by `answerTo` and offered in
 * this order by `offerQuestions`. The card is JSON, so it skips `markdown` and carries the sample
 * note in a row.
 */
const SCRIPT = new Map(
  Object.entries({
    怎么跟进很久没拿货的客户: markdown(
      "### 三步唤回老客户",
      "1. **先看记录**：上次拿了什么款，隔了多久。",
      "2. **带着新款去聊**：挑两三个相近的款发图。",
      "3. **约好下一次**：没下单也定一个回访时间。",
      "",
      "> 王姐，上次那批针织衫走得怎么样？这周到了同版型的新色。",
      "",
      `打过的电话可以在[最近通话](${routeAddress("RecentCallsScreen")})里回看。`,
    ),
    本周哪些款卖得好: markdown(
      "本周销量前三：",
      "",
      "| 款式 | 件数 | 金额 |",
      "| --- | --- | --- |",
      "| 羊毛开衫 | 420 | 37,380 |",
      "| 直筒牛仔裤 | 365 | 24,820 |",
      "| 碎花连衣裙 | 210 | 20,580 |",
    ),
    各尺码还有多少库存: markdown(
      "各尺码库存如下，可以左右滑动或全屏查看：",
      "",
      "| 款式 | S | M | L | XL | 2XL | 合计 |",
      "| --- | --- | --- | --- | --- | --- | --- |",
      "| 羊毛开衫 | 36 | 80 | 64 | 22 | 8 | 210 |",
      "| 直筒牛仔裤 | 50 | 96 | 71 | 40 | 15 | 272 |",
      "| 碎花连衣裙 | 12 | 30 | 18 | 0 | 0 | 60 |",
    ),
    给我看一张商机卡片: JSON.stringify({
      type: "card",
      data: { id: "1" },
      title: "新款补货商机",
      rows: [
        { name: "客户", value: "东门小雅女装" },
        { name: "意向", value: "羊毛开衫 120 件" },
        { name: "说明", value: SAMPLE },
      ],
      buttons: [
        { name: "查库存", action: replyAddress("各尺码还有多少库存") },
        { name: "最近通话", action: routeAddress("RecentCallsScreen") },
      ],
    }),
  }),
);

/**
 * Reads the keys of `SCRIPT`, so that map must be built before the call below, which runs while
 * the module loads.
 */
const offerQuestions = (excuse: string) =>
  markdown(
    `这里没有运行 AI，${excuse}。可以试试这些示例问题：`,
    "",
    ...[...SCRIPT.keys()].map((question) => `- [${question}](${replyAddress(question)})`),
  );

export const REASONING = "先看看问的是什么，再到示例脚本里找有没有写好的回答。";

export const ANSWER_ABOUT_PICTURES = offerQuestions("看不懂图片");

/**
 * Drops one closing question mark, half or full width; a second one or a trailing space leads to
 * the offered questions.
 */
export const answerTo = (question: string): string =>
  SCRIPT.get(question.replace(/[?？]$/, "")) ?? offerQuestions("回答不了这个问题");
