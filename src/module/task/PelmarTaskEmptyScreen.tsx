/*
 * Draws the frame of the task tab around an empty view, with a caller's text or the default one.
 * It loads nothing and keeps no state.
 */
import { StatusBar, View } from "react-native";
import { useInsets } from "@/component/insets";
import { EmptyView } from "@/component/list/EmptyView";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { CategoryBar } from "./categories/CategoryBar";

/**
 * The only category and already the selected one, so choosing it has nothing to do.
 */
const ALL = { key: "all", title: "全部" };

/** The task tab of a Pelmar account: that business system hands out no tasks. */
export const PelmarTaskEmptyScreen = ({ description = "暂无任务" }: { description?: string }) => (
  <GradientContainer>
    <StatusBar translucent barStyle="dark-content" backgroundColor="transparent" />
    <View style={{ paddingTop: useInsets().top + 12 }}>
      <CategoryBar options={[ALL]} selectedKey={ALL.key} onSelect={() => {}} />
    </View>
    <EmptyView desc={description} />
  </GradientContainer>
);
