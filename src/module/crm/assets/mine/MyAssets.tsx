/*
 * Loads the user's assets, splits them by kind into three cards, and opens a picture or the add
 * dialog over them. A new default phone number and an added account both lead to the same reload,
 * so the cards show what the server holds rather than a local edit. Two states decide which
 * overlay is open.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useState } from "react";

import { ScrollView } from "@/component/ScrollView";
import { useOwned } from "@/component/useOwned";
import { ImagePreview } from "@/component/viewer/ImagePreview";
import { LoadedValue } from "@/core/async/LoadedValue";
import { LatestLoads } from "@/core/async/latest";
import type { AccountKind } from "../accounts";
import { loadMyAssets } from "../api";
import { AccountSourceCard, WeChatCard } from "../cards/AccountCards";
import { PhoneCard } from "../cards/PhoneCard";
import { EAccountType } from "../enums";
import { look } from "../look";
import { NotLoaded } from "../NotLoaded";
import { type AssetRecord, splitByKind } from "../records";
import { AddAssetModal } from "./AddAssetModal";

const { PHONE, WX, ACCOUNT_SOURCE } = EAccountType;

/** The assets in the employee's hands. */
export const MyAssets = observer(() => {
  const assets = useOwned(() => new LoadedValue<AssetRecord[]>({ underToast: true }));
  const visits = useOwned(() => new LatestLoads());
  // Joined once, on the first render, and kept: it stands for this stay on the page and not for a
  // single load.
  const [visit] = useState(() => visits.join());
  // An empty text means that no picture is open.
  const [previewUrl, setPreviewUrl] = useState("");
  // Undefined means closed. The fallback to WX below only fills the required prop while the dialog
  // is hidden.
  const [addType, setAddType] = useState<AccountKind>();

  // A write that ends after the page has closed mustn't show a loading toast on another screen.
  const reload = useCallback(async () => {
    if (!visit.late) await assets.load(loadMyAssets());
  }, [assets, visit]);
  // Runs once per mounting, since reload changes only with `assets` or `visit`.
  useEffect(() => void reload(), [reload]);

  // An empty list is still a value, so a user without assets gets the cards and not this view.
  if (!assets.value) return <NotLoaded hasFailed={!assets.isLoading} onRetry={reload} />;
  // Each kind gets an array, if need be an empty one, so the cards needn't handle undefined.
  const lists = splitByKind(assets.value, "assetType");
  return (
    <>
      <ScrollView contentContainerStyle={look.scrolled}>
        <PhoneCard dataList={lists[PHONE]} setDefaultPhoneNumberCallback={reload} />
        <WeChatCard
          dataList={lists[WX]}
          onPressAdd={() => setAddType(WX)}
          onPressViewImg={setPreviewUrl}
        />
        <AccountSourceCard
          dataList={lists[ACCOUNT_SOURCE]}
          onPressAdd={() => setAddType(ACCOUNT_SOURCE)}
          onPressViewImg={setPreviewUrl}
        />
      </ScrollView>
      <ImagePreview
        visible={previewUrl !== ""}
        imageUrl={previewUrl}
        onClose={() => setPreviewUrl("")}
      />
      <AddAssetModal
        visible={addType !== undefined}
        addType={addType ?? WX}
        onDismiss={() => setAddType(undefined)}
        onAddSuccessCallback={reload}
      />
    </>
  );
});
