import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { Image, StatusBar, StyleSheet, View } from "react-native";
import { statusBarColor } from "@/component/Header";
import { useInsets } from "@/component/insets";
import { EmptyView } from "@/component/list/EmptyView";
import { useBackStep } from "@/component/overlay/useBackStep";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { EventBus, EventTypes } from "@/core/async/events";
import { onAppStateChange } from "@/core/platform/appState";
import { BindWxModal } from "@/module/customer/bindSheet/BindWxModal";
import { ChatModal } from "@/module/customer/chat/webSheet/ChatModal";
import background from "@/resource/web/work_phone_bg.png";
import { CallFollowUp } from "./CallFollowUp";
import { PageView } from "./PageView";
import { messageReceiver } from "./receiveMessage";
import { WebHeader } from "./WebHeader";
import { type ScreenNavigation, WebScreenStore } from "./WebScreenStore";
import { readParams } from "./webScreenParams";

interface WebScreenProps {
  navigation: ScreenNavigation;
  route: { params?: Record<string, unknown> };
}

/** One of the company's web pages, which can ask the app to do what only a phone can. */
export const WebScreen = observer(({ navigation, route }: WebScreenProps) => {
  const [opened] = useState(() => openPage(navigation, route.params));
  useEffect(() => watch(opened), [opened]);
  const { page, onMessage } = opened;
  useBackStep(true, page.onBack);
  const { url, showNavImg, hideNav } = page.params;
  const { top } = useInsets();

  return (
    <View style={styles.screen}>
      {showNavImg && <Image source={background} style={styles.background} />}
      {hideNav ? (
        <StatusBar
          translucent
          barStyle="dark-content"
          backgroundColor={statusBarColor("dark-content")}
        />
      ) : (
        <WebHeader page={page} title={readParams(route.params).title} />
      )}
      <View style={[styles.page, hideNav && { paddingTop: top }]}>
        {url ? <PageView page={page} onMessage={onMessage} /> : null}
        {!url && route.params?.url ? <EmptyView emptyViewType="ERROR" /> : null}
      </View>
      <ChatModal
        visible={page.visibleWxRecord}
        wxContactInfo={page.wxContactInfo}
        onClose={page.hideWxRecord}
      />
      <BindWxModal
        visible={page.visibleBindWx}
        contact={page.formalDetailData}
        onClose={page.hideBindWx}
        onBindSuccess={page.wxBound}
      />
      <ImagePreview
        imageUrl={page.viewImgUrl}
        visible={page.viewImgUrl !== ""}
        onClose={() => page.viewImage()}
      />
    </View>
  );
});

function openPage(navigation: ScreenNavigation, params: WebScreenProps["route"]["params"]) {
  const page = new WebScreenStore(readParams(params), navigation);
  const calls = new CallFollowUp((result) =>
    page.sendMessageToWebView({ type: "makePhoneSuccess", result }),
  );
  return { page, calls, onMessage: messageReceiver(page, calls) };
}

/** What reaches the page from the rest of the app for as long as the screen is open. */
function watch({ page, calls }: ReturnType<typeof openPage>) {
  const stops = [
    onAppStateChange(calls.handleAppStateChange),
    EventBus.addListener(EventTypes.REFRESH_FORMAL_DETAIL, page.updateHandler),
    () => calls.resetMakePhoneEvent(),
    () => page.uploads.dispose(),
  ];
  return () => {
    for (const stop of stops) stop();
  };
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  background: { position: "absolute", top: 0, width: "100%", height: 300 },
  page: { flex: 1, backgroundColor: "#fff" },
});
