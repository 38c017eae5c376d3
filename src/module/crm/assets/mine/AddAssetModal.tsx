/*
 * Shows the dialog for a new account and writes each edit into an AddAssetStore. The outer
 * component only decides whether the dialog is mounted. Opening creates the store, draws one line
 * for each entry of linesOf, and passes the screenshot's document id to the store. Edits replace
 * the store's form, and the observers then draw again. Confirming hands the two callbacks of the
 * owner to the store, which calls them after the save.
 */
import { observer } from "mobx-react-lite";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { Button } from "@/component/button/Button";
import { DividerLineH } from "@/component/card/DividerLineH";
import { useClearArea } from "@/component/insets";
import { OverlayLayer } from "@/component/overlay/OverlayLayer";
import { ScrollView } from "@/component/ScrollView";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { colors } from "@/core/look/colors";
import { type AccountKind, type AccountLine, linesOf } from "../accounts";
import { EAccountType } from "../enums";
import { FormLine, LineControl } from "../fields/FormLine";
import { ScreenshotField } from "../fields/ScreenshotField";
import { type AddAssetOwner, AddAssetStore } from "./AddAssetStore";

interface OpeningProps extends AddAssetOwner {
  addType: AccountKind;
}

/** The dialog that adds a WeChat or source account. Each opening starts with an empty form. */
export function AddAssetModal({ visible, ...props }: OpeningProps & { visible: boolean }) {
  // Leaving the tree unmounts Opening. Hiding it by style would keep the store, and with it the
  // text typed last time.
  if (!visible) return null;
  // The key mounts the content anew when addType changes, because the store takes its kind only in
  // its constructor. Otherwise a form begun for one kind could stand under the title of the other.
  return (
    <OverlayLayer key={props.addType} onBack={props.onDismiss}>
      <View style={[StyleSheet.absoluteFill, styles.mask]} />
      <Opening {...props} />
    </OverlayLayer>
  );
}

/**
 * After addType is taken out, the rest props are just the two callbacks that confirm() needs.
 */
const Opening = observer(({ addType, ...owner }: OpeningProps) => {
  const store = useOwned(() => new AddAssetStore(addType));
  // `void` makes the effect return undefined; React would take a returned promise for a cleanup
  // function.
  useEffect(() => void store.open(), [store]);
  const { form, saving } = store;
  const title = addType === EAccountType.WX ? "新增微信" : "新增来源账号";

  // useClearArea is a hook although it stands inside the JSX, so no early return may come before
  // it.
  return (
    <View style={[useClearArea(), styles.place]}>
      <View role="dialog" aria-label={title} style={styles.panel}>
        <View style={styles.bar}>
          <Button
            text="取消"
            style={styles.action}
            textStyle={styles.cancel}
            onPress={owner.onDismiss}
          />
          <Text role="heading" style={styles.title}>
            {title}
          </Text>
          <Button
            text="确定"
            disabled={saving.running}
            style={styles.action}
            textStyle={styles.confirm}
            onPress={() => store.confirm(owner)}
          />
        </View>
        <DividerLineH />
        <ScrollView contentContainerStyle={styles.form}>
          <View style={styles.lines}>
            {linesOf(addType, Boolean(form.authenticated)).map((line) => (
              <Line key={line.field} store={store} line={line} />
            ))}
          </View>
          <View style={styles.screenshot}>
            <ScreenshotField
              kind={addType}
              docId={form.friendsNumPic}
              onChange={(docId) => store.setScreenshot(docId)}
            />
          </View>
        </ScrollView>
      </View>
    </View>
  );
});

/**
 * One line of the form, tied to it by `field`. A flag is stored as a number, true as 1 and false
 * as 0, and other values as the control gives them. Once `authenticated` is 1, Opening passes true
 * to linesOf, which picks the lines to show.
 */
const Line = observer(({ store, line }: { store: AddAssetStore; line: AccountLine }) => {
  const { form } = store;
  // The dialog's own caption wins where there is one. It is also put back into the line below, so
  // that FormLine and LineControl get the same text.
  const { field, holds, dialogCaption: caption = line.caption } = line;
  // A platform without a code has sourceId 0 and counts as not chosen: with 0 and "其他" the control
  // gets undefined, just as firstProblem still asks for a platform.
  const platform = form.sourceId ? form.sourceName : undefined;
  return (
    <FormLine caption={caption} required={holds !== "flag"}>
      <LineControl
        line={{ ...line, caption }}
        value={field === "source" ? platform : form[field]}
        width={field === "authenticateUser" || field === "friendsNum" ? 100 : 110}
        autoFocus={field === "assetNumber"}
        onChange={(value) => store.change({ [field]: holds === "flag" ? Number(value) : value })}
        onPressPlatform={() => store.choosePlatform()}
      />
    </FormLine>
  );
});

/**
 * The panel grows with its lines up to the height of the area around it. `lines` takes the width
 * that the screenshot leaves.
 */
const styles = StyleSheet.create({
  mask: { backgroundColor: theme.color.mask },
  place: { alignItems: "center", justifyContent: "center" },
  panel: { width: 335, maxHeight: "100%", borderRadius: 16, backgroundColor: colors.bgWhite },
  bar: { height: 50, flexDirection: "row", alignItems: "center", justifyContent: "space-between" },
  action: { height: 50, paddingHorizontal: 16 },
  cancel: { fontSize: 15, color: colors.fontGray },
  title: { fontSize: 17, color: colors.fontBase },
  confirm: { fontSize: 15, color: colors.businessActive },
  form: { flexDirection: "row", gap: 10, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 20 },
  lines: { flex: 1 },
  screenshot: { paddingTop: 12 },
});
