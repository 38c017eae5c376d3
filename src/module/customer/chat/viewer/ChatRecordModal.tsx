/*
 * Opens the chat record of one contact in a bottom sheet. The route's params are read through a
 * checked reader, then `Chat` creates a store for them and loads its first page. Depending on the
 * store's state the body shows either a notice or the `MessageList`, which reports back when the
 * anchor has come into view and when an image is pressed. The image viewer lies over the rest
 * while a url is set.
 */
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { ImageViewerModal } from "@/component/viewer/ImageViewerModal";
import { copyWxAccount } from "@/core/links/wxAccount";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asFlag, asId, asRecord, asText, type Checked, withDefault } from "@/core/reading/answer";
import { UsageFeature } from "@/core/usage/usageFeature";
import { trackResult, trackResultUse } from "@/core/usage/usageTracker";
import { ChatIcon } from "../ChatIcon";
import { ChatRecordStore } from "../ChatRecordStore";
import { HeaderButton } from "../HeaderButton";
import { MessageList } from "../list/MessageList";
import { BLUE, GREY } from "../look";
import { Notice } from "../Notice";
import { AnchorStatus } from "./AnchorStatus";
import { CustomBottomSheet } from "./CustomBottomSheet";

/**
 * The contact id and the label have defaults, so the code below needs no check for their absence.
 */
const readParams = asRecord({
  wxContactId: withDefault(asId, 0),
  wxAccount: asText,
  nickname: asText,
  hideCopy: asFlag,
  isGroup: asFlag,
  anchorMessageId: asId,
  anchorLabel: withDefault(asText, "拿货原文"),
});

/** The chat with a friend or a group, in a sheet over the screen that opened it. */
export function ChatRecordModal({ navigation, route }: ScreenProps<"ChatRecordModal">) {
  const params = readParams(route.params);
  // Only a group's nickname becomes the title. A friend's chat, or a group without a nickname,
  // gets "聊天记录". The sheet uses the same text as its name for screen readers.
  const title = (params.isGroup && params.nickname) || "聊天记录";
  // Otherwise a double tap would close the screen underneath too.
  const close = () => navigation.isFocused() && navigation.goBack();
  return (
    <CustomBottomSheet visible name={title} onClose={close}>
      <View style={styles.header}>
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {!params.hideCopy && (
          <HeaderButton
            icon="copy"
            name="复制微信号"
            onPress={() => copyWxAccount(params.wxAccount)}
          />
        )}
        <HeaderButton icon="close" name="关闭聊天记录" onPress={close} />
      </View>
      <Chat key={`${params.wxContactId}/${params.anchorMessageId}`} params={params} />
    </CustomBottomSheet>
  );
}

/**
 * Its key joins contact and anchor, so a change of either mounts a new `Chat`, with its own store
 * and `isLocated` back at false.
 */
const Chat = observer(({ params }: { params: Checked<typeof readParams> }) => {
  const { wxContactId, anchorMessageId, anchorLabel } = params;
  const store = useOwned(() => new ChatRecordStore(wxContactId, anchorMessageId));
  // Never goes back to false within one `Chat`, so the chip keeps saying the anchor was found
  // after the user scrolls away from it.
  const [isLocated, setLocated] = useState(false);
  // The setter goes to `MessageList` as it is: React keeps it the same function, which
  // `onImagePress` requires. Wrapped in a new arrow function, it would re-render every bubble.
  const [imageUrl, setImageUrl] = useState("");

  // Loads the first page and tracks how that went. The retry button calls `store.reload` directly,
  // so a retry isn't tracked here.
  useEffect(() => {
    let isShown = true;
    const operation = trackResultUse(UsageFeature.CHAT_RECORD);
    void store.reload().then(() => {
      // Success is read from `loadFailed` after the promise resolves. Once the chat is closed, or
      // has got another store, the result is no longer reported.
      if (isShown) trackResult(UsageFeature.CHAT_RECORD, operation, !store.loadFailed);
    });
    return () => {
      isShown = false;
    };
  }, [store]);

  return (
    <>
      {store.isAnchorMode && (
        <AnchorStatus
          label={anchorLabel}
          isMissing={store.anchorUnavailable}
          isLocated={isLocated}
        />
      )}
      <View style={styles.body}>
        {noticeOf(store) ?? (
          <MessageList
            store={store}
            noMoreText="已加载全部"
            anchorLabel={anchorLabel}
            onLocated={() => setLocated(true)}
            onPull={store.refresh}
            onImagePress={setImageUrl}
          />
        )}
      </View>
      {imageUrl !== "" && (
        <ImageViewerModal visible imageUrls={[{ url: imageUrl }]} onClose={() => setImageUrl("")} />
      )}
    </>
  );
});

/** What is shown instead of the messages, if anything. */
function noticeOf(store: ChatRecordStore): ReactNode {
  // The order of these checks matters: a failed load also leaves no messages to show, and must
  // offer the retry instead of "暂无聊天记录".
  if (store.loadFailed) {
    return (
      <Notice text="加载失败">
        <Button
          look="filled"
          text="重试"
          style={styles.retry}
          textStyle={styles.retryText}
          onPress={store.reload}
        />
      </Notice>
    );
  }
  // The first render comes before the effect has called `reload`. `firstPages` being 0 covers it,
  // so an empty chat isn't announced before anything was asked for.
  if (store.loading || store.firstPages === 0) {
    return <Notice sign={<ActivityIndicator size="small" color={BLUE} />} text="加载中…" />;
  }
  // Stands before the check for messages, so a chat whose anchor is unavailable shows this notice
  // even if the store holds messages.
  if (store.anchorUnavailable) {
    return (
      <Notice
        sign={<ChatIcon name="location" size={36} color={GREY} />}
        text="该条拿货原文暂不可定位"
      >
        <Text style={styles.aside}>未跳转到最新消息</Text>
      </Notice>
    );
  }
  // `undefined` lets the `??` in `Chat` go on to the `MessageList`.
  return store.messages.length === 0 ? <Notice text="暂无聊天记录" /> : undefined;
}

const styles = StyleSheet.create({
  header: {
    height: 52,
    paddingLeft: theme.space.l,
    paddingRight: theme.space.xs,
    flexDirection: "row",
    alignItems: "center",
  },
  title: { flex: 1, fontSize: theme.font.heading, fontWeight: "700", color: theme.color.text },
  body: { flex: 1, backgroundColor: theme.color.inset },
  retry: { paddingHorizontal: 32, backgroundColor: BLUE },
  retryText: { fontSize: theme.font.body },
  aside: { fontSize: theme.font.caption, color: GREY },
});
