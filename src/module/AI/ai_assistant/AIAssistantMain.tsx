/*
 * Assembles the assistant's chat from a header, message list, quick options and input, around one
 * `AIChatStore`. Route params choose the title and the page type, and a later change of page type
 * is applied to the existing store. Questions reach `store.sendMessage` from the input and from
 * `linkingSvc`, where the screen registers itself while mounted. Links, pictures and tables
 * pressed in a message come back here, and the latter two open above the chat.
 */
import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { StatusBar, View } from "react-native";
import { useInsets } from "@/component/insets";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { useOwned } from "@/component/useOwned";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { linkingSvc } from "@/core/links/linkingSvc";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asOptionalRecord, asRecord, asText } from "@/core/reading/answer";
import background from "@/resource/ai/background.png";
import { EPageFrom } from "../pageTypes";
import { AIChatStore } from "./AIChatStore";
import { ChatHeader } from "./components/ChatHeader";
import { FullScreenTable } from "./components/FullScreenTable";
import { MessageList } from "./components/MessageList";
import { QuickOptionsRow } from "./components/QuickOptionsRow";
import { VoiceInput } from "./components/VoiceInput/VoiceInput";

const readParams = asRecord({
  data: asRecord({ label: asText, subTitle: asText, pageType: asText }),
  config: asOptionalRecord({}),
});

/**
 * Defined outside the component because `useFocusEffect` runs its effect again whenever it
 * receives a new function.
 */
const darkenStatusBar = () => StatusBar.setBarStyle("dark-content", true);

export const AIAssistantMain = observer(({ navigation, route }: ScreenProps<"AIAssistantMain">) => {
  const { data, config } = readParams(route.params);
  const pageType = data.pageType || EPageFrom.AI_ASSISTANT;
  // The factory sees the page type and config of the render that creates the store; the effect
  // below passes on later page types.
  const store = useOwned(() => new AIChatStore(pageType, config));
  // Undefined means closed, here and for `picture`. Both are compared with undefined, so an empty
  // string would still count as open.
  const [table, setTable] = useState<string>();
  const [picture, setPicture] = useState<string>();
  const { top, bottom } = useInsets();

  useFocusEffect(darkenStatusBar);
  // Whatever `applyPageType` returns becomes the effect's cleanup, so it may return only a
  // function or nothing.
  useEffect(() => store.applyPageType(pageType), [store, pageType]);
  useEffect(() => {
    // `sendMessage` is handed over without its store, here and to the input, so it must not depend
    // on how it is called.
    linkingSvc.navigation(navigation).onHandleAiReply(store.sendMessage);
    // Calling without a handler withdraws the registration, so a reply can't reach the store of a
    // screen that has gone. `void` keeps the call's result from being returned by the cleanup.
    return () => void linkingSvc.onHandleAiReply();
  }, [store, navigation]);

  // The table is part of this screen, so closing it causes no focus change and the focus effect
  // doesn't run; the status bar has to be set again by hand.
  const closeTable = () => {
    setTable(undefined);
    darkenStatusBar();
  };

  // With a bottom inset the input gets no extra margin, without one it gets 20.
  return (
    <GradientContainer imgSource={background} style={{ paddingTop: top }}>
      <ChatHeader
        title={data.label || "AI 助手"}
        subTitle={data.subTitle}
        onBack={() => navigation.goBack()}
        onNewConversation={store.startNewConversation}
      />
      <MessageList
        store={store}
        onLinkPress={linkingSvc.onInAppLinking}
        onPreviewImg={setPicture}
        onOpenFullScreen={setTable}
      />
      <QuickOptionsRow pageType={pageType} />
      <View style={{ marginBottom: bottom ? 0 : 20 }}>
        <VoiceInput
          pageType={pageType}
          disabled={store.disabled}
          isReset={store.isReset}
          onSend={store.sendMessage}
        />
      </View>
      {table !== undefined && (
        <FullScreenTable
          text={table}
          onLinkPress={linkingSvc.onInAppLinking}
          onClose={closeTable}
        />
      )}
      <ImagePreview
        imageUrl={picture ?? ""}
        visible={picture !== undefined}
        onClose={() => setPicture(undefined)}
      />
    </GradientContainer>
  );
});
