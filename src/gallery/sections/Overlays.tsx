import { useState } from "react";
import { alert, systemAlert } from "../../component/alert/AppAlert";
import { showActionSheetWithOptions } from "../../component/overlay/ActionSheet";
import { BottomModal } from "../../component/overlay/BottomModal";
import { Text } from "../../component/Text";
import { toast } from "../../core/toast";
import { Action, Example } from "../Example";

export function Overlays() {
  const [open, setOpen] = useState(false);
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
      </Example>
      <Example title="轻提示">
        <Action label="文字" onPress={() => toast.show("网络不稳定，请稍后再试")} />
        <Action label="成功" onPress={() => toast.success("操作成功")} />
        <Action
          label="加载中"
          onPress={() => {
            toast.loading();
            setTimeout(toast.dismiss, 1500);
          }}
        />
      </Example>
    </>
  );
}
