/*
 * Loads one material by the ids in the route and shows its text, its media and the actions open to
 * the viewer. The store holds the loading state, and the screen picks one of three views from it:
 * the material, a failure with a retry, or the loading sign. Figures appear for the creator alone,
 * and only if the answer has them. The media card keeps the state of the image viewer and the
 * video preview to itself.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { maybe, record, text } from "@/core/reading/answer";
import type { MomentsDetailResponse, MomentsMediaView, MomentsMetrics } from "../contract";
import { pushFrom } from "../pushFrom";
import { ActionButton } from "../ui/ActionButton";
import { FooterBar } from "../ui/FooterBar";
import { look } from "../ui/look";
import { Loading, Notice } from "../ui/Notice";
import { useVideoPreview } from "../videoPreview";
import { detailActions } from "./detailActions";
import { MediaGallery } from "./MediaGallery";
import { MomentsDetailStore } from "./MomentsDetailStore";
import { MomentsImageViewer } from "./MomentsImageViewer";

/**
 * The order here is the order on the screen, from left to right. The keys are checked against
 * MomentsMetrics, so a misspelt name doesn't compile.
 */
const FIGURES: [keyof MomentsMetrics, label: string][] = [
  ["deliveredCount", "派发"],
  ["openedCount", "打开"],
  ["shareActorCount", "使用人数"],
  ["shareInvokedCount", "使用次数"],
];

/** The request refuses what isn't exactly one id, and the screen then shows its failure. */
const readLocator = record({ materialId: maybe(text), deliveryId: maybe(text) });

/** One material, with what its viewer may do with it. */
export const MomentsDetailScreen = observer((props: ScreenProps<"MomentsDetailScreen">) => {
  const { navigation, route } = props;
  // The route's parameters pass through readLocator before the store gets them. Either id may be
  // absent at this point.
  const store = useOwned(() => new MomentsDetailStore(readLocator(route.params)));
  // These are read during the observer's render, which is what makes the screen render again when
  // the store changes them.
  const { detail, errorMessage } = store;

  // An effect may return only a cleanup function, so void drops the promise of load.
  useEffect(() => void store.load(), [store]);

  // A loaded detail goes before an error message. A retry clears the message at its start, so the
  // loading sign comes back until the answer is there.
  return (
    <View style={look.screen}>
      <NavigationHeader navigation={navigation} navigationTitleItem="素材详情" />
      {detail ? (
        <>
          <ScrollView contentContainerStyle={look.page}>
            <MaterialCard detail={detail} />
            {detail.accessRole === "CREATOR" && detail.metrics && (
              <Figures metrics={detail.metrics} />
            )}
          </ScrollView>
          <FooterBar>
            {detailActions(detail, store.locator.deliveryId).map(({ label, primary, target }) => (
              <ActionButton
                key={label}
                label={label}
                primary={primary}
                onPress={() => pushFrom(navigation, ...target)}
              />
            ))}
          </FooterBar>
        </>
      ) : errorMessage ? (
        <Notice text={errorMessage} retry={{ label: "重新加载", onPress: () => store.load() }} />
      ) : (
        <Loading />
      )}
    </View>
  );
});

function MaterialCard({ detail: { material, media } }: { detail: MomentsDetailResponse }) {
  // Undefined means closed. Position 0 is the first picture, so visibility is tested against
  // undefined and not by truthiness. The gallery counts positions in the whole media list and the
  // viewer counts pictures alone, which agree as long as no video stands before a picture.
  const [viewed, setViewed] = useState<number>();
  const preview = useVideoPreview("视频加载失败或手机没有可用的播放器，请检查网络后重试。");
  // The media id is passed as localId. The gallery compares openingId with the media ids to find
  // the card that is busy.
  const previewVideo = ({ url, mediaId, metadata }: MomentsMediaView) =>
    preview.open({
      source: url,
      localId: mediaId,
      mime: metadata.mimeType,
      fileSize: metadata.fileSize,
    });
  return (
    <View style={[look.card, styles.card]}>
      <Text style={look.note}>{material.creatorName} 创建</Text>
      {material.content ? <Text style={styles.content}>{material.content}</Text> : null}
      <MediaGallery
        media={media}
        onPreviewImage={setViewed}
        onPreviewVideo={previewVideo}
        previewingVideoId={preview.openingId}
      />
      <MomentsImageViewer
        visible={viewed !== undefined}
        imageUrls={media.filter(({ kind }) => kind === "IMAGE")}
        index={viewed}
        onClose={() => setViewed(undefined)}
      />
    </View>
  );
}

/**
 * Each figure is one accessible group with its label before its number, such as 打开 3, so a screen
 * reader announces them together instead of as two separate texts.
 */
const Figures = ({ metrics }: { metrics: MomentsMetrics }) => (
  <View style={[look.card, styles.card]}>
    <Text role="heading" style={look.cardTitle}>
      派发数据
    </Text>
    <View style={styles.figures}>
      {FIGURES.map(([name, label]) => (
        <View
          key={name}
          accessible
          role="group"
          aria-label={`${label} ${metrics[name]}`}
          style={styles.figure}
        >
          <Text style={styles.number}>{metrics[name]}</Text>
          <Text style={look.note}>{label}</Text>
        </View>
      ))}
    </View>
  </View>
);

/**
 * With flex 1 the figures share the row equally, however long their numbers are.
 */
const styles = StyleSheet.create({
  card: { gap: theme.space.m },
  content: { fontSize: theme.font.base, lineHeight: 24, color: theme.color.text },
  figures: { flexDirection: "row" },
  figure: { flex: 1, alignItems: "center", gap: theme.space.xs },
  number: { fontSize: 22, fontWeight: "700", color: theme.color.text },
});
