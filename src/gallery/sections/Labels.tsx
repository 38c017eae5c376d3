/*
 * Shows labels, figures and buttons in cards, with sample values that cover their different looks.
 * The label rows and the figures come from tables that are mapped to components, while the buttons
 * are written out. It holds no state, and presses handled here answer with a toast.
 */
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { CommentBtn } from "@/component/button/CommentBtn";
import { CopyBtn } from "@/component/button/CopyBtn";
import { LinearGradientButton } from "@/component/button/LinearGradientButton";
import { PageBottomButton } from "@/component/button/PageBottomButton";
import { CardBox } from "@/component/card/CardBox";
import { DividerLineH } from "@/component/card/DividerLineH";
import { ViewMore } from "@/component/card/ViewMore";
import { globalStyles } from "@/component/globalStyles";
import { FigureText } from "@/component/label/FigureText";
import { Label } from "@/component/label/Label";
import { Text } from "@/component/Text";
import { toast } from "@/core/look/toast";

/**
 * `title` is both the caption and the React key, so it must be unique. The other properties are
 * spread into Label, so whatever is added to a row becomes a prop. `as const` keeps each `type` as
 * its exact word instead of widening it to string.
 */
const rows = [
  { title: "手机号", value: "13812345678", type: "phone" },
  { title: "保密号码", value: "13812345678", type: "phone", secret: true },
  { title: "欠款", value: 12680.456, type: "amount" },
  { title: "上次拿货", value: "2026-05-10 09:30:00", type: "date" },
  { title: "上次跟进", value: "2026-05-10 09:30:00", type: "dateTime" },
  { title: "客户", value: "四季青李敏女装批发", hightLightText: "李敏" },
] as const;

/** Each in a third of the row. */
const figures = [
  { text: "3,059,000", unit: " 元" },
  { text: "12.333333333333334", unit: " 秒" },
  { text: "119146/7648146", unit: "" },
];

/**
 * The fixed colour comes after the spread row, so it would win over a `color` given in the table.
 * Each figure uses its text as the key, so no two figures may have the same text. The outlined and
 * filled buttons have no press handler, as they are there for their looks, and one of them is
 * disabled.
 */
export function Labels() {
  return (
    <View style={styles.page}>
      <CardBox>
        <View style={globalStyles.flexRowBetween}>
          <Text style={globalStyles.titleT}>客户资料</Text>
          <ViewMore onPress={() => toast.show("查看更多")} />
        </View>
        {rows.map(({ title, ...label }) => (
          <View key={title}>
            <View style={[globalStyles.flexRowBetween, styles.row]}>
              <Text style={globalStyles.descT}>{title}</Text>
              <Label {...label} color="#1D2125" />
            </View>
            <DividerLineH />
          </View>
        ))}
        <View style={[globalStyles.flexRowBetween, styles.row]}>
          <CommentBtn onPress={() => toast.show("评论")} />
          <CopyBtn value="四季青李敏女装批发" txt="复制名称" />
          <CopyBtn value="四季青李敏女装批发" />
        </View>
      </CardBox>
      <CardBox style={styles.figures}>
        {figures.map((figure) => (
          <FigureText
            key={figure.text}
            {...figure}
            style={styles.figure}
            unitStyle={globalStyles.descT}
          />
        ))}
      </CardBox>
      <CardBox style={[globalStyles.flexRowBetween, styles.buttons]}>
        <Button text="查看全部" onPress={() => toast.show("查看全部")} />
        <Button look="outlined" text="重置" style={styles.button} />
        <Button look="filled" text="重试" style={styles.button} />
        <Button look="filled" text="已保存" disabled style={styles.button} />
      </CardBox>
      <CardBox style={[globalStyles.flexRowBetween, styles.buttons]}>
        <LinearGradientButton onPress={() => toast.success("操作成功")} />
        <LinearGradientButton enable={false} text="提交" />
      </CardBox>
      <PageBottomButton text="保存" onPress={() => toast.success("操作成功")} />
    </View>
  );
}

/**
 * `buttons` follows the shared row style in the style arrays, and the later entry wins, so its
 * `space-evenly` replaces any `justifyContent` set there. `flex: 1` gives the three figures equal
 * widths whatever the length of their text, and `minHeight` lets a row grow with a tall value.
 */
const styles = StyleSheet.create({
  page: { padding: 12, gap: 12 },
  row: { minHeight: 44 },
  figures: { flexDirection: "row", gap: 8 },
  figure: { flex: 1, fontSize: 20, fontWeight: "700", textAlign: "center" },
  buttons: { justifyContent: "space-evenly" },
  button: { width: 76 },
});
