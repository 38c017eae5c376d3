/*
 * Shows one request and lets the user act on it. The route's params give the id and the type, the
 * store loads the detail, and the observed screen fills in when the answer arrives. Until then the
 * same layout is drawn from a blank record, with a loading or error view beneath. A pressed button
 * goes to the store along with the opener's callback, and a pressed picture goes into `url`, which
 * opens the viewer.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { Image } from "@/component/Image";
import { ScrollView } from "@/component/ScrollView";
import { useOwned } from "@/component/useOwned";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { ImageViewerModal } from "@/component/viewer/ImageViewerModal";
import { formatUtils } from "@/core/date/format";
import { colors } from "@/core/look/colors";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { asCallback, asId, asNumber, asRecord, withDefault } from "@/core/reading/answer";
import { AccountSourceCard, WeChatCard } from "../cards/AccountCards";
import { PhoneCard } from "../cards/PhoneCard";
import { Value } from "../cards/Value";
import { EAccountType, EAuditBizType } from "../enums";
import { InfoPanel, InfoRow } from "../InfoPanel";
import { look } from "../look";
import { NotLoaded } from "../NotLoaded";
import { splitByKind } from "../records";
import { ActionBar } from "./ActionBar";
import { ApprovalDetailStore } from "./ApprovalDetailStore";
import { type FlowDetail, stepContent } from "./flow";
import { Steps } from "./Steps";

/**
 * A request opened without a type counts as a transfer. The id may stay undefined, and then the
 * store requests nothing.
 */
const readParams = asRecord({
  id: asId,
  bizType: withDefault(asNumber, EAuditBizType.TRANSFER),
  submitCallback: asCallback,
});

type Props = ScreenProps<"ApprovalDetailScreen">;

/** One request with its history, and what the user may do about it. */
export const ApprovalDetailScreen = observer(({ navigation, route }: Props) => {
  const { id, bizType, submitCallback } = readParams(route.params);
  const store = useOwned(() => new ApprovalDetailStore(id));
  // `void` discards the promise, since an effect may return nothing but a cleanup function.
  useEffect(() => void store.load(), [store]);
  // One string tells both which picture is shown and whether the viewer is open: the empty string
  // means closed, so closing is just a reset.
  const [url, setUrl] = useState("");
  const viewer = { visible: url !== "", onClose: () => setUrl("") };

  // `detail` is a blank record until the load succeeds, so the code below reads its fields without
  // checking for undefined.
  const { detail, loaded } = store;
  // The floor map has its own test further down, so a request of a third type would show neither
  // assets nor a map, only the common rows and the steps.
  const isHandOver = bizType === EAuditBizType.TRANSFER;
  // Renames the fields of the history to those that `Steps` takes.
  const steps = detail.stepList.map((step) => ({
    title: step.stepName,
    content: stepContent(step),
    operateTime: step.auditDate,
  }));

  // While no detail is known, a load in progress shows as loading, and one that has ended as an
  // error with a retry. The buttons stay disabled as long as an action runs. Both viewers share
  // the same open state, but only the one that fits the type is mounted.
  return (
    <View style={look.page}>
      <NavigationHeader navigation={navigation} navigationTitleItem="审批详情" />
      <ScrollView contentContainerStyle={look.scrolled}>
        <InfoPanel>
          <InfoRow label="发起人">
            <Value value={detail.ownerName} />
          </InfoRow>
          {isHandOver && (
            <InfoRow label="接收人">
              <Value value={detail.context.recipientName} />
            </InfoRow>
          )}
          <InfoRow label="发起时间">
            <Value value={formatUtils.dateStr(detail.createdDate, "YY-MM-DD HH:mm")} />
          </InfoRow>
        </InfoPanel>
        {isHandOver && <Assets detail={detail} onView={setUrl} />}
        {bizType === EAuditBizType.FLOOR_MAP && <FloorMap detail={detail} onView={setUrl} />}
        <Steps data={steps} />
        {loaded.isUnknown && (
          <NotLoaded hasFailed={!loaded.isLoading} onRetry={() => store.load()} />
        )}
      </ScrollView>
      <ActionBar
        buttons={detail.buttonList}
        disabled={store.action.running}
        onPress={(code) => store.onPressBtn(code, submitCallback)}
      />
      {isHandOver ? (
        <ImagePreview {...viewer} imageUrl={url} />
      ) : (
        <ImageViewerModal {...viewer} imageUrls={[{ url }]} />
      )}
    </View>
  );
});

/**
 * Both sections only report the address of a pressed picture; the screen owns the viewer.
 */
interface ContentProps {
  detail: FlowDetail;
  onView: (url: string) => void;
}

/**
 * Splits the mixed list by asset type and draws one card for each kind that occurs. Two phones and
 * one WeChat account, for example, give a phone card with two entries and a WeChat card with one.
 * The phone card gets no `onView`.
 */
function Assets({ detail, onView }: ContentProps) {
  const {
    [EAccountType.PHONE]: phones,
    [EAccountType.WX]: weChats,
    [EAccountType.ACCOUNT_SOURCE]: sources,
  } = splitByKind(detail.context.assets, "assetType");
  return (
    <>
      {phones.length > 0 && <PhoneCard dataList={phones} />}
      {weChats.length > 0 && <WeChatCard dataList={weChats} onPressViewImg={onView} />}
      {sources.length > 0 && <AccountSourceCard dataList={sources} onPressViewImg={onView} />}
    </>
  );
}

function FloorMap({ detail, onView }: ContentProps) {
  // Without an address for the picture the whole card is dropped, and the remark with it.
  const url = getHttpImgUrl(detail.context.docId);
  if (!url) return null;
  return (
    <View style={styles.card}>
      <Pressable role="button" aria-label="查看平面图" onPress={() => onView(url)}>
        <Image source={url} style={styles.map} />
      </Pressable>
      <Value value={detail.remark} />
    </View>
  );
}

/**
 * The map needs a fixed height, because React Native doesn't size a remote image by its content.
 */
const styles = StyleSheet.create({
  card: {
    gap: 10,
    marginBottom: 10,
    padding: 12,
    borderRadius: 12,
    backgroundColor: colors.bgWhite,
  },
  map: { width: "100%", height: 160 },
});
