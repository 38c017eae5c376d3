/*
 * Shows the editor for a new material and leads on to the choice of the audience. The store made
 * here holds what is written and stays while the next step is open above this screen. Going on
 * first has the store upload the media and build a draft; only with a draft is the next screen
 * pushed. The chosen scope comes back through a callback, so that the next step can begin with it
 * again.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { overlays } from "@/component/overlay/overlays";
import { useLeaveGuard } from "@/component/useLeaveGuard";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { asMomentsDetail } from "../contract";
import { pickAndAddMedia } from "../editor/addMedia";
import { MomentsEditorView } from "../editor/MomentsEditorView";
import { pushFrom } from "../pushFrom";
import { MOMENTS_ROUTES } from "../routeNames";
import { ActionButton } from "../ui/ActionButton";
import { FooterBar } from "../ui/FooterBar";
import { look } from "../ui/look";
import { MomentsCreateStore } from "./MomentsCreateStore";

const REPLACE = { message: "图片和视频不能同时使用，继续会移除当前媒体", confirm: "继续" };

/** Where a material is written, from scratch or from a copy of another. */
export const MomentsCreateScreen = observer((props: ScreenProps<"MomentsCreateScreen">) => {
  const { navigation, route } = props;
  // Checked once, on the first render. A parameter that isn't a valid detail gives undefined, and
  // the screen then starts an empty material.
  const [copySource] = useState(() => asMomentsDetail(route.params.copySource));
  const store = useOwned(() => new MomentsCreateStore(copySource));
  const { model } = store;

  // `void` keeps the promise from being returned, as React would take a returned value for the
  // cleanup function.
  useEffect(() => void store.initialize(), [store]);
  // Asks only while this screen is in front, not when it lies below the next step.
  useLeaveGuard({ asks: () => navigation.isFocused() && model.dirty });

  async function goOn() {
    // Tested before tracking, so that a second press isn't counted as another use.
    if (store.preparing || !navigation.isFocused()) return;
    const operation = trackResultUse(UsageFeature.MOMENTS_CREATE);
    const draft = await store.prepareDraft();
    // Recorded before the check below: a finished draft is a success even if the next step isn't
    // opened.
    trackResult(UsageFeature.MOMENTS_CREATE, operation, draft !== undefined);
    // The next step mustn't cover the question whether to leave.
    const isAsked = overlays.shown.some(({ screen }) => screen === route.key);
    // Stopping here loses no upload: confirmed media keep their reference, and the next press
    // reuses it.
    if (!draft || isAsked) return;
    pushFrom(navigation, MOMENTS_ROUTES.audience, {
      mode: "CREATE",
      draft,
      audienceScope: store.audienceScope,
      // Read again only at the next push.
      onAudienceScope: (scope) => {
        store.audienceScope = scope;
      },
    });
  }

  return (
    <View style={look.screen}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={copySource ? "复制后编辑" : "创建素材"}
      />
      <MomentsEditorView
        model={model}
        disabled={store.preparing}
        onPickImages={() => pickAndAddMedia(model, "IMAGE", { ...REPLACE, title: "改用图片？" })}
        onPickVideo={() => pickAndAddMedia(model, "VIDEO", { ...REPLACE, title: "改用视频？" })}
        footer={
          <FooterBar error={store.errorMessage}>
            <ActionButton
              primary
              label={store.preparing ? "正在处理素材…" : "下一步：选择派发范围"}
              disabled={store.preparing || !model.canContinue}
              onPress={goOn}
            />
          </FooterBar>
        }
      />
    </View>
  );
});
