/*
 * Shows the phone numbers of a customer's or user's assets as a card, with a copy button and a way
 * to choose the default number. A choice is sent to the server first, and only after that does the
 * caller's callback reload the assets; nothing is changed in the rows here.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet } from "react-native";
import { CopyBtn } from "@/component/button/CopyBtn";
import { useOwned } from "@/component/useOwned";
import { OneWrite } from "@/core/async/oneWrite";
import { setDefaultAssetMobile } from "@/session/api/gateway";
import { accepted } from "@/session/api/request";
import { EAccountType } from "../enums";
import type { AssetRecord } from "../records";
import { AssetCardFrame } from "./AssetCardFrame";
import { AssetRow, type CardProps } from "./AssetRow";
import { DefaultMark } from "./DefaultMark";
import { Value } from "./Value";

interface PhoneCardProps extends CardProps {
  showCopy?: boolean;
  /** Reloads the assets after a new default was chosen. If absent, the default isn't shown. */
  setDefaultPhoneNumberCallback?: () => unknown;
}

export const PhoneCard = observer((props: PhoneCardProps) => {
  const { dataList, onPressAdd, showCopy = true, setDefaultPhoneNumberCallback } = props;
  // One for the whole card and not one per row: while a choice is being sent, the button is
  // disabled on every row, so two numbers can't compete to be the default.
  const choosing = useOwned(() => new OneWrite());
  const makeDefault = ({ id }: AssetRecord) =>
    choosing.run({
      send: () => setDefaultAssetMobile({ id }).then(accepted),
      done: () => setDefaultPhoneNumberCallback?.(),
      // No message: the tag stays on the old number, which says enough.
      failed: () => {},
    });

  // The copy button and the mark are children of the row, not part of its text, because AssetRow
  // lets no presses through to the text. Rows without an id are keyed by their place.
  return (
    <AssetCardFrame
      data={{ title: "手机卡", icon: "digital_phone" }}
      showAdd={onPressAdd !== undefined}
      onPressAdd={onPressAdd}
    >
      {dataList.map((asset, index) => (
        <AssetRow
          key={asset.id ?? `#${index}`}
          asset={asset}
          kind={EAccountType.PHONE}
          onPressChecked={props.onPressChecked}
          style={styles.row}
          text={<Value isPhone value={asset.assetNumber} size={15} />}
        >
          {showCopy && <CopyBtn value={asset.assetNumber ?? ""} />}
          {setDefaultPhoneNumberCallback && (
            <DefaultMark
              isDefault={asset.defaultMobile}
              disabled={choosing.running}
              onPress={() => makeDefault(asset)}
            />
          )}
        </AssetRow>
      ))}
    </AssetCardFrame>
  );
});

/**
 * High enough for the press area of DefaultMark, which is 44.
 */
const styles = StyleSheet.create({ row: { height: 50, alignItems: "center" } });
