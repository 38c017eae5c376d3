/*
 * Shows the editor for a received material and hands the edited copy over to be shared. The outer
 * screen checks the route's parameters and shows a notice if they are unusable. Otherwise the
 * inner editor creates a store, whose model takes the edits and whose share gives the outcome that
 * is tracked and then shown in a dialog.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { useLeaveGuard } from "@/component/useLeaveGuard";
import { useOwned } from "@/component/useOwned";
import { isRouteMounted } from "@/core/navigation/NavigationService";
import type { GivenParams, ScreenProps } from "@/core/navigation/routeTable";
import { isId64 } from "@/core/reading/ids";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { asMomentsDetail, type MomentsDetailResponse } from "../contract";
import { DETAIL_FAILED } from "../detail/MomentsDetailStore";
import { pickAndAddMedia } from "../editor/addMedia";
import { MomentsEditorView } from "../editor/MomentsEditorView";
import { ActionButton } from "../ui/ActionButton";
import { FooterBar } from "../ui/FooterBar";
import { look } from "../ui/look";
import { Notice } from "../ui/Notice";
import { MomentsUseEditorStore } from "./MomentsUseEditorStore";
import { showShareDialog } from "./shareDialog";

const REPLACE = { title: "替换当前媒体？", message: "图片和视频不能同时使用", confirm: "替换" };

/**
 * Both the material and the delivery id must be valid, as the store needs the two for a share.
 */
function readParams({ source, deliveryId }: GivenParams<"MomentsUseEditorScreen">) {
  const detail = asMomentsDetail(source);
  return detail && isId64(deliveryId) ? { detail, deliveryId } : undefined;
}

/** Where a receiver makes a post of their own out of a material. */
export function MomentsUseEditorScreen(props: ScreenProps<"MomentsUseEditorScreen">) {
  const { navigation, route } = props;
  // Read just once, so a later render can't replace the material under edits that have begun.
  const [given] = useState(() => readParams(route.params));
  return (
    <View style={look.screen}>
      <NavigationHeader navigation={navigation} navigationTitleItem="使用素材" />
      {given ? <CopyEditor {...given} routeKey={route.key} /> : <Notice text={DETAIL_FAILED} />}
    </View>
  );
}

interface CopyEditorProps {
  detail: MomentsDetailResponse;
  deliveryId: string;
  routeKey: string;
}

/**
 * As an observer it renders again when the store's `sharing` or `errorMessage` changes, which
 * updates the button and the footer.
 */
const CopyEditor = observer(({ detail, deliveryId, routeKey }: CopyEditorProps) => {
  const store = useOwned(() => new MomentsUseEditorStore(detail, deliveryId));
  const { model } = store;
  useLeaveGuard({
    asks: () => model.dirty,
    title: "放弃本次修改？",
    message: "这些修改只保存在当前页面",
  });

  async function share() {
    // The store would refuse a second share too, but with undefined, which would be tracked below
    // as a failure.
    if (store.sharing) return;
    const operation = trackResultUse(UsageFeature.MOMENTS_SHARE);
    const outcome = await store.share();
    // A cancelled share gets no result in the tracking. Undefined is tracked as false and every
    // other outcome as true.
    if (outcome?.result !== "CANCELLED") {
      trackResult(UsageFeature.MOMENTS_SHARE, operation, outcome !== undefined);
    }
    // The share may end after the user has left, and its dialog must not appear over another
    // screen.
    if (outcome && isRouteMounted(routeKey)) showShareDialog(outcome, model.content);
  }

  return (
    <MomentsEditorView
      localOnlyHint
      model={model}
      disabled={store.sharing}
      onPickImages={() => pickAndAddMedia(model, "IMAGE", REPLACE)}
      onPickVideo={() => pickAndAddMedia(model, "VIDEO", REPLACE)}
      footer={
        <FooterBar error={store.errorMessage}>
          <ActionButton
            primary
            label="去发朋友圈"
            disabled={store.sharing || !model.canContinue}
            onPress={share}
          />
        </FooterBar>
      }
    />
  );
});
