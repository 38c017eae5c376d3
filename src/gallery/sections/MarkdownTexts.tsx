/*
 * Renders a Markdown sample, whole at first, and can replay it a few characters at a time as if
 * the text were still arriving. The shown length is the only state: pressing the row sets it to 0,
 * and an effect raises it again.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Markdown } from "@/component/markdown/Markdown";
import { theme } from "@/component/theme";
import { toast } from "@/core/look/toast";
import { Action, Example } from "../Example";

/**
 * Lines start at the margin because leading spaces have meaning in Markdown, and backticks are
 * escaped because the text is a template literal.
 */
const SAMPLE = `# 本月销售
销售额 **128,600 元**，比上月*增长* 12%，~~暂估~~已核对。详见[销售明细](wp-resource:销售明细)，款号 \`A1024\`。

### 建议
1. 先回访三十天没有拿货的老客户，问清楚原因，再推荐本周到店的新款
2. 补货
   - 羊毛大衣
   - 加绒卫衣

> 数据截至今天 12:00。

| 门店 | 销售额 | 件数 |
|---|---|---|
| 一号店 | 86,200 | 1,240 |
| 二号店（东区市场三楼） | **42,400** | 610 |

| 款号 | 名称 | 颜色 | 尺码 | 库存 | 销量 |
|---|---|---|---|---|---|
| A1024 | 羊毛大衣 | 驼色 | M | 36 | 210 |

---

\`\`\`
毛利 = 销售额 - 成本
\`\`\`

![色卡](data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAHgAAAAoAQMAAAAPJKxmAAAAA1BMVEXIlmRVAnL/AAAAD0lEQVR42mNgGAWjYOAAAAKAAAHaWrItAAAAAElFTkSuQmCC)
`;

export function MarkdownTexts() {
  const [length, setLength] = useState(SAMPLE.length);
  // Each step adds two characters after 30 ms, and the new length runs the effect again until the
  // sample is complete. The length may pass the end by one, which `slice` accepts. The cleanup
  // cancels a waiting timer on a restart or unmount, so an old step cannot overwrite the new
  // length.
  useEffect(() => {
    if (length >= SAMPLE.length) return;
    const timer = setTimeout(() => setLength(length + 2), 30);
    return () => clearTimeout(timer);
  }, [length]);
  return (
    <Example title="Markdown">
      <Action label="逐字显示" onPress={() => setLength(0)} />
      <View style={styles.text}>
        <Markdown pictures text={SAMPLE.slice(0, length)} onLinkPress={(to) => toast.show(to)} />
      </View>
    </Example>
  );
}

const styles = StyleSheet.create({ text: { padding: theme.space.l } });
