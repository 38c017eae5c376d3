/*
 * Shows one purchased product as a card with its words, pictures and notes on missing data, and
 * lets the employee copy the text or save the pictures. The product arrives ready for display,
 * while progress and results are read from the shared store, so the card redraws as a save or copy
 * moves on. Presses go back to that store, except that a pressed picture goes to the parent
 * through `onPreview`.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { look } from "../../card/look";
import { Control } from "../purchaseControls";
import { purchaseStyles } from "../purchaseStyles";
import type { MaterialsStore } from "./MaterialsStore";
import type { PresentedProduct } from "./presentMaterials";

interface ProductCardProps {
  /**
   * Shared by the cards of one sheet, so a save started on one card disables the buttons on the
   * others too.
   */
  store: MaterialsStore;
  product: PresentedProduct;
  /** The pressed picture comes first. */
  onPreview: (urls: string[]) => void;
}

export const ProductCard = observer(({ store, product, onPreview }: ProductCardProps) => {
  const { title, body, text, imageUrls, issues } = product;
  // Each outcome carries the position of its picture in `imageUrls`. A picture that hasn't been
  // tried has no outcome and counts neither as saved nor as failed.
  const outcomes = store.outcomesOf(product);
  const failed = outcomes.filter((outcome) => outcome.status === "FAILED");
  const savedCount = outcomes.length - failed.length;
  // Compared with the number of pictures, not of outcomes: with 3 pictures, 2 saved and 1 failed,
  // `savedCount` is 2 and the button stays enabled for a retry. Without pictures this is true as
  // well, but then the button isn't rendered.
  const isAllSaved = savedCount === imageUrls.length;
  // The order matters: a running save hides the failures of the previous try, and failures come
  // before the plain label.
  const saveLabel = () => {
    if (store.saving) return "保存中…";
    if (failed.length > 0) return "重试未保存图片";
    return isAllSaved ? "图片已保存" : "保存商品图片";
  };
  return (
    <View testID="purchase-product" style={[purchaseStyles.section, purchaseStyles.card]}>
      {title !== "" && <Text style={purchaseStyles.label}>{title}</Text>}
      {body !== "" && (
        <Text selectable style={purchaseStyles.body}>
          {body}
        </Text>
      )}
      <View style={[purchaseStyles.row, styles.pictures]}>
        {imageUrls.map((url, index) => (
          <Control
            key={url}
            aria-label={`预览${title}第${index + 1}张图片`}
            onPress={() => onPreview([url, ...imageUrls.filter((other) => other !== url)])}
          >
            <Image source={url} style={styles.picture} />
          </Control>
        ))}
        {imageUrls.length === 0 && <Text style={purchaseStyles.caption}>暂无商品图片</Text>}
      </View>
      {issues.map(({ code, message }) => (
        <Text key={`${code} ${message}`} style={purchaseStyles.caption}>
          {message}
        </Text>
      ))}
      <View style={purchaseStyles.links}>
        <Button
          text="复制文字介绍"
          disabled={store.saving || text === ""}
          onPress={() => store.copyIntroduction(product)}
        />
        {imageUrls.length > 0 && (
          <Button
            text={saveLabel()}
            disabled={store.saving || isAllSaved}
            onPress={() => store.saveImages(product)}
          />
        )}
      </View>
      {store.copiedRef === product.productRef && (
        <Text role="alert" style={purchaseStyles.caption}>
          商品介绍已复制，可到微信粘贴发送
        </Text>
      )}
      {outcomes.length > 0 && (
        <Text style={purchaseStyles.caption}>
          已保存{savedCount}张{failed.length > 0 && `，${failed.length}张未保存`}
        </Text>
      )}
      {failed.map(({ index, message }) => (
        <Text key={index} style={look.error}>{`第${index + 1}张：${message}`}</Text>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  pictures: { marginTop: theme.space.xs },
  picture: { width: 68, height: 68, borderRadius: theme.radius.m },
});
