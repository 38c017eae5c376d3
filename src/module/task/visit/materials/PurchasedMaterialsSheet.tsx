/*
 * Opens a sheet with the pictures and texts of the products a customer has bought, loads them when
 * it mounts and offers the way to WeChat. One store, created here, holds the loaded materials, the
 * error and the saving state, and is handed down to the product cards. The footer and the body
 * both follow from it: without materials they show either loading or an error with a retry, and
 * with materials the products and the WeChat button. The suggested reply also goes up to the
 * parent.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { Button } from "@/component/button/Button";
import { Sheet } from "@/component/overlay/Sheet";
import { Text } from "@/component/Text";
import { useOwned } from "@/component/useOwned";
import { ImageViewerModal } from "@/component/viewer/ImageViewerModal";
import type { AiTask } from "../../aiTask";
import { isInitialCare } from "../../card/visit/blockTexts";
import type { PurchaseFollowup } from "../../visitModel/purchaseFollowup";
import { ErrorLine, PrimaryButton } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import { type Materials, MaterialsStore } from "./MaterialsStore";
import { ProductCard } from "./ProductCard";

interface PurchasedMaterialsSheetProps {
  task: AiTask;
  /**
   * Keep its identity stable between renders: it is a dependency of the effect that calls it, so a
   * new function each time would report the same reply again.
   */
  followup: PurchaseFollowup;
  /** Called with the suggested reply once the card has been read again, and with "" before. */
  onSuggestion: (task: AiTask, suggestedReply: string) => void;
  onClose: () => void;
}

/** What the employee copies, saves and then sends by hand in WeChat. */
export const PurchasedMaterialsSheet = observer((props: PurchasedMaterialsSheetProps) => {
  const { task, followup, onSuggestion } = props;
  // Needs a follow-up with at least one node, as the first node's reference is read without a
  // check.
  const store = useOwned(() => new MaterialsStore(task, followup.nodes[0].planTaskRef));
  // `void` drops the promise, because React takes whatever an effect returns for its cleanup
  // function.
  useEffect(() => void store.prepareMaterials(), [store]);
  // An error can stand beside loaded materials. It then appears in the footer above the WeChat
  // button, and the products stay visible.
  const { materials, error } = store;
  // Missing materials and a missing reply both become "", so the parent gets a string in either
  // case.
  const suggestedReply = materials?.suggestedReply ?? "";
  useEffect(() => onSuggestion(task, suggestedReply), [onSuggestion, task, suggestedReply]);

  // Changes only the wording: the sheet's title, the note under the WeChat button and the
  // introduction above the products.
  const isFirstVisit = isInitialCare(followup);
  return (
    <Sheet
      title={isFirstVisit ? "已购产品图文" : "查看已购商品"}
      busy={store.saving}
      onClose={props.onClose}
      footer={
        materials ? (
          <View style={purchaseStyles.stack}>
            <ErrorLine>{error}</ErrorLine>
            <PrimaryButton text="打开微信" disabled={store.saving} onPress={store.openWeChat} />
            {isFirstVisit && (
              <Text style={purchaseStyles.caption}>
                保留已复制的介绍。请自行选择客户、选图并发送；复制、保存和打开微信不计为已联系。
              </Text>
            )}
          </View>
        ) : (
          <PrimaryButton
            text={error ? "重新加载图文" : "正在核实已购图文…"}
            testID="purchase-materials-retry"
            disabled={!error}
            onPress={store.prepareMaterials}
          />
        )
      }
    >
      {materials ? (
        <Products store={store} materials={materials} isFirstVisit={isFirstVisit} />
      ) : error ? (
        <ErrorLine>{error}</ErrorLine>
      ) : (
        <Text style={purchaseStyles.caption}>正在加载已购商品图文…</Text>
      )}
    </Sheet>
  );
});

interface ProductsProps {
  store: MaterialsStore;
  materials: Materials;
  isFirstVisit: boolean;
}

/**
 * Not an observer itself: its content comes in through props when the sheet renders again, and
 * each card observes the store on its own.
 */
function Products({ store, materials: { products, suggestedReply }, isFirstVisit }: ProductsProps) {
  // The pictures in the viewer, the pressed one first. An empty list means that the viewer is
  // closed, so no separate flag can disagree with it; closing it sets the list back to empty.
  const [preview, setPreview] = useState<string[]>([]);
  return (
    <>
      <Text style={purchaseStyles.caption}>
        {isFirstVisit
          ? "图文来自当前可用的已购商品资料。仅发送有事实支持的介绍；缺失资料请向客户说明或补充核实。"
          : "本轮已购商品资料，供回访时参考。"}
      </Text>
      {suggestedReply !== "" && (
        <View style={[purchaseStyles.section, purchaseStyles.card]}>
          <Text style={purchaseStyles.label}>AI建议</Text>
          <Text selectable style={purchaseStyles.body}>
            {suggestedReply}
          </Text>
          <View style={purchaseStyles.links}>
            <Button text="复制建议话术" onPress={store.copySuggestion} />
          </View>
        </View>
      )}
      {products.length === 0 && (
        <Text style={[purchaseStyles.section, purchaseStyles.body]}>
          暂无可用商品素材，请核实已购商品资料。
        </Text>
      )}
      {products.map((product) => (
        <ProductCard
          key={product.productRef}
          store={store}
          product={product}
          onPreview={setPreview}
        />
      ))}
      <ImageViewerModal
        visible={preview.length > 0}
        imageUrls={preview.map((url) => ({ url }))}
        onClose={() => setPreview([])}
      />
    </>
  );
}
