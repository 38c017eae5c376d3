/*
 * Opens each kind of overlay the kit offers, in three ways. Alerts, dialogs, action sheets and
 * toasts are plain function calls that need no state here; the bottom panel follows a flag; and
 * the popups are driven through a ref. Choices made in them are mostly reported with a toast, so
 * the callbacks can be seen to work.
 */
import { useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { Alert } from "@/component/alert/Alert";
import { alert, systemAlert } from "@/component/alert/AppAlert";
import { Dialog } from "@/component/alert/Dialog";
import { TipsModal } from "@/component/alert/TipsModal";
import { DropDown } from "@/component/DropDown";
import { showActionSheetWithOptions } from "@/component/overlay/ActionSheet";
import { BottomModal } from "@/component/overlay/BottomModal";
import { Popup, type PopupHandle, PopupType } from "@/component/overlay/Popup";
import { Text } from "@/component/Text";
import { toast } from "@/core/look/toast";
import { Action, Example } from "../Example";

/**
 * The action sheet's callback gets an index that counts from 0, as `destructiveButtonIndex` does,
 * so the toast adds 1: index 2, the destructive 删除, is reported as item 3.
 */
export function Overlays() {
  // Drives the bottom panel alone. That panel holds a row that calls `alert`, so one overlay can
  // be tried on top of another.
  const [open, setOpen] = useState(false);
  // An index into the DropDown's options, so 0 selects 按天; reordering the options changes what is
  // selected at first.
  const [period, setPeriod] = useState(0);
  return (
    <>
      <Example title="提示框">
        <Action label="一句话" onPress={() => alert("保存成功")} />
        <Action
          label="确认"
          onPress={() =>
            alert("解绑确认", "解绑后不影响其他已绑客户。", [
              { text: "取消" },
              { text: "确定", onPress: () => toast.success("已解绑") },
            ])
          }
        />
        <Action
          label="系统提示"
          onPress={() =>
            systemAlert("拨号限制", "今天已拨打 30 次，是否继续？", [
              { text: "取消" },
              { text: "继续拨打", onPress: () => toast.show("正在拨打") },
            ])
          }
        />
        <Action
          label="输入"
          onPress={() =>
            Alert.alertInput({
              title: "备注",
              placeholder: "请输入备注",
              buttons: [
                { text: "取消" },
                { text: "确定", onPress: (text) => toast.show(`${text}`) },
              ],
            })
          }
        />
        <Action
          label="三个按钮"
          onPress={() =>
            systemAlert("选择卡槽", "用哪张卡拨打？", [
              { text: "卡1" },
              { text: "卡2" },
              { text: "取消" },
            ])
          }
        />
        <Action
          label="对话框"
          onPress={async () => {
            // The dialog answers through a promise, so the handler waits here until it is settled.
            // Any falsy answer is reported as cancelled.
            const confirmed = await Dialog.show({
              type: "confirm",
              title: "发送催办",
              content: "催办后对方会收到消息提醒。",
              pressModalClose: true,
            });
            toast.show(confirmed ? "已确定" : "已取消");
          }}
        />
        <View style={styles.tips}>
          <TipsModal
            labelText="服务客户数"
            title="服务客户数"
            tipsNode={
              <Text style={styles.text}>当天通过微信或电话联系过的客户数，同一客户只计一次。</Text>
            }
          />
        </View>
      </Example>
      <Example title="面板">
        <Action
          label="操作菜单"
          onPress={() =>
            showActionSheetWithOptions(
              {
                title: "13800138000",
                options: ["复制号码", "拨打电话", "删除"],
                destructiveButtonIndex: 2,
              },
              (index) => toast.show(`选择了第 ${index + 1} 项`),
            )
          }
        />
        <Action label="底部面板" onPress={() => setOpen(true)} />
        <BottomModal visible={open} onClose={() => setOpen(false)} title="切换账号">
          <Text>面板的内容</Text>
          <Action label="再问一次" onPress={() => alert("提示", "确定切换吗？")} />
        </BottomModal>
        {panels.map(([label, popupType]) => (
          <Panel key={label} label={label} popupType={popupType} />
        ))}
        <DropDown
          options={["按天", "按周", "按月", "按年"]}
          selected={period}
          onSelect={setPeriod}
          style={styles.dropDown}
        />
      </Example>
      <Example title="轻提示">
        <Action label="文字" onPress={() => toast.show("网络不稳定，请稍后再试")} />
        <Action label="成功" onPress={() => toast.success("操作成功")} />
        <Action
          label="加载中"
          onPress={() => {
            // The loading toast is taken down by a timer, as there is no real work whose end could
            // do it. `dismiss` is passed on without its object, so it must not rely on `this`.
            toast.loading();
            setTimeout(toast.dismiss, 1500);
          }}
        />
      </Example>
    </>
  );
}

/**
 * Stands below the component that maps it, which works because it is read during a render, after
 * the module has finished loading. `as const` makes each entry a pair, so the label and the popup
 * type keep their own types when taken apart. The label is also the React key and must be unique.
 */
const panels = [
  ["上方面板", PopupType.TOP],
  ["下方面板", PopupType.BOTTOM],
  ["右侧面板", PopupType.RIGHT],
  ["居中面板", PopupType.CENTER],
] as const;

/**
 * Each panel has its own ref, so its row opens its own popup and no open flag is kept here. The
 * ref is null until the popup has mounted, hence the `?.`. The closing toast is handed to
 * `dismiss` as a callback, which leaves its timing to the popup.
 */
function Panel({ label, popupType }: { label: string; popupType: PopupType }) {
  const popup = useRef<PopupHandle>(null);
  return (
    <>
      <Action label={label} onPress={() => popup.current?.show()} />
      <Popup ref={popup} popupType={popupType}>
        <Action
          label="完成"
          onPress={() => popup.current?.dismiss(() => toast.show(`${label}已关闭`))}
        />
      </Popup>
    </>
  );
}

/**
 * The fixed width keeps the drop-down the same size whichever option is selected, and 44 is the
 * least height of both the tips row and the drop-down.
 */
const styles = StyleSheet.create({
  tips: { height: 44, paddingLeft: 10, justifyContent: "center" },
  text: { fontSize: 14, lineHeight: 22, paddingVertical: 16 },
  dropDown: { width: 96, minHeight: 44, marginLeft: 16, justifyContent: "center" },
});
