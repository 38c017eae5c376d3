/*
 * Shows WeChat and source accounts as read-only cards, which differ in their kind and title. The
 * kind decides through linesOf which lines a row has, and AssetRow hands it back when a row is
 * chosen. A row with a screenshot also gets a thumbnail, which can be pressed if the caller wants
 * to open the picture.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { colors } from "@/core/look/colors";
import { getHttpImgUrl } from "@/core/media/documentUrl";
import { type AccountKind, type AccountLine, linesOf } from "../accounts";
import { EAccountType } from "../enums";
import type { AssetRecord } from "../records";
import { AssetCardFrame } from "./AssetCardFrame";
import { AssetRow, type CardProps } from "./AssetRow";
import { Value } from "./Value";

interface AccountCardProps extends CardProps {
  /** Gets the address of the whole screenshot. */
  onPressViewImg?: ((url: string) => void) | undefined;
}

export const WeChatCard = (props: AccountCardProps) => (
  <AccountCard {...props} kind={EAccountType.WX} title="微信号" />
);

export const AccountSourceCard = (props: AccountCardProps) => (
  <AccountCard {...props} kind={EAccountType.ACCOUNT_SOURCE} title="来源账号" />
);

/**
 * Whether onPressAdd is given decides if the add button is shown. A row without an id is keyed by
 * its place, with a # so that "#3" can't be mistaken for id 3. All rows are indented, so their
 * text lines up with or without a checkbox.
 */
function AccountCard(props: AccountCardProps & { kind: AccountKind; title: string }) {
  const { kind, title, dataList, onPressAdd } = props;
  return (
    <AssetCardFrame
      data={{ title, icon: "digital_wechat" }}
      showAdd={onPressAdd !== undefined}
      onPressAdd={onPressAdd}
    >
      {dataList.map((asset, index) => (
        <AssetRow
          key={asset.id ?? `#${index}`}
          asset={asset}
          kind={kind}
          onPressChecked={props.onPressChecked}
          indented
          style={styles.row}
          text={linesOf(kind, asset.authenticated).map((line) => (
            <Line key={line.field} line={line} asset={asset} />
          ))}
        >
          {asset.friendsNumPic ? (
            <Thumbnail docId={asset.friendsNumPic} onPress={props.onPressViewImg} />
          ) : null}
        </AssetRow>
      ))}
    </AssetCardFrame>
  );
}

function Line({ line, asset }: { line: AccountLine; asset: AssetRecord }) {
  const value = asset[line.field];
  // A missing answer isn't turned into 否: it stays undefined, and Value shows it as blank.
  const text = typeof value === "boolean" ? (value ? "是" : "否") : value;
  return (
    <View style={styles.line}>
      <Text style={styles.caption}>{line.caption}：</Text>
      <Value value={text} isPhone={line.holds === "phone"} size={13} />
    </View>
  );
}

function Thumbnail({
  docId,
  onPress,
}: {
  docId: string;
  onPress: AccountCardProps["onPressViewImg"];
}) {
  // The small picture is for the card only; pressing it passes on the address built without the
  // second argument.
  const picture = (
    <Image source={getHttpImgUrl(docId, true)} aria-label="截图" style={styles.thumbnail} />
  );
  // Without a handler the picture stands alone, so no button is announced that would do nothing.
  if (!onPress) return picture;
  return (
    <Pressable role="button" aria-label="查看截图" onPress={() => onPress(getHttpImgUrl(docId))}>
      {picture}
    </Pressable>
  );
}

/**
 * The caption keeps its width, so a long value gives way instead. Rows align at the top because an
 * account can have several lines beside its check mark and thumbnail.
 */
const styles = StyleSheet.create({
  row: { alignItems: "flex-start", paddingTop: 14, paddingBottom: 4 },
  line: { flexDirection: "row", marginBottom: 10 },
  caption: { flexShrink: 0, fontSize: 13, color: colors.fontLabel },
  thumbnail: { width: 80, height: 80, borderRadius: 4 },
});
