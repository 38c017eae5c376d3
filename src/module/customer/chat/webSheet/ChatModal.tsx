import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";
import { CopyBtn } from "@/component/button/CopyBtn";
import { ContactAvatar } from "@/component/ContactAvatar";
import { AnimateModal } from "@/component/overlay/AnimateModal";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { Tabs } from "@/component/tab/Tabs";
import { theme } from "@/component/theme";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { asId, asRecord, asText, asTextOrEmpty } from "@/core/reading/answer";
import { HeaderButton } from "../HeaderButton";
import { MessageList } from "../list/MessageList";
import { BLUE } from "../look";
import { Notice } from "../Notice";
import { ChatModalStore } from "./ChatModalStore";

interface ChatModalProps {
  visible: boolean;
  onClose: () => void;
  /** The contact as the page sent it. */
  wxContactInfo: unknown;
}

const readContact = asRecord({
  id: asId,
  wxUserId: asId,
  nickName: asTextOrEmpty,
  avatar: asText,
});

/** For the company's web pages: the chats with one contact, a tab for each staff account. */
export const ChatModal = observer(({ visible, onClose, wxContactInfo }: ChatModalProps) => {
  const { id, wxUserId, nickName, avatar } = readContact(wxContactInfo);
  const [store] = useState(() => new ChatModalStore());
  const [previewUrl, setPreviewUrl] = useState("");
  const title = `${nickName}的聊天记录`;

  useEffect(() => {
    if (!visible || !wxUserId) return;
    void store.open(wxUserId, id);
    return () => {
      store.dispose();
      setPreviewUrl("");
    };
  }, [store, visible, wxUserId, id]);

  return (
    <>
      <AnimateModal
        visible={visible}
        animationType="slide"
        onClose={onClose}
        style={styles.bottom}
        contentStyle={styles.frame}
      >
        <View role="dialog" aria-modal aria-label={title} style={styles.sheet}>
          <GradientContainer>
            <View style={styles.header}>
              <ContactAvatar uri={avatar} size={40} />
              <View style={styles.name}>
                <Text role="heading" numberOfLines={1} style={styles.title}>
                  {title}
                </Text>
                <CopyBtn value={nickName} />
              </View>
              <HeaderButton icon="close" name="关闭聊天记录" onPress={onClose} />
            </View>
            {store.tabs.length > 1 && (
              <Tabs
                tabItems={store.tabs}
                currentTab={store.currentKey}
                showBottomLine
                onPressTab={store.choose}
              />
            )}
            {visible && <Body store={store} onImagePress={setPreviewUrl} />}
          </GradientContainer>
        </View>
      </AnimateModal>
      <ImagePreview
        imageUrl={previewUrl}
        visible={previewUrl !== ""}
        onClose={() => setPreviewUrl("")}
      />
    </>
  );
});

interface BodyProps {
  store: ChatModalStore;
  onImagePress: (url: string) => void;
}

const Body = observer(({ store, onImagePress }: BodyProps) => {
  const { chat } = store;
  if (chat?.loading) {
    return (
      <Notice sign={<ActivityIndicator size="small" color={BLUE} accessibilityLabel="加载中" />} />
    );
  }
  if (!chat?.messages.length) {
    return <Notice text={store.failed ? "聊天记录加载失败" : "暂无聊天记录"} />;
  }
  return (
    <MessageList
      key={store.currentKey}
      store={chat}
      noMoreText="已加载全部聊天记录"
      onImagePress={onImagePress}
    />
  );
});

const styles = StyleSheet.create({
  bottom: { justifyContent: "flex-end" },
  frame: { width: "100%", height: "90%" },
  sheet: {
    flex: 1,
    overflow: "hidden",
    borderTopLeftRadius: theme.radius.sheet,
    borderTopRightRadius: theme.radius.sheet,
    backgroundColor: theme.color.page,
  },
  header: {
    paddingVertical: theme.space.m,
    paddingLeft: theme.space.l,
    paddingRight: theme.space.xs,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
  },
  name: {
    flex: 1,
    paddingRight: 6,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.s,
  },
  title: { flexShrink: 1, fontSize: theme.font.base, fontWeight: "700", color: theme.color.text },
});
