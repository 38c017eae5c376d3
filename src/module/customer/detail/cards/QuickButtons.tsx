/*
 * Offers WeChat and phone buttons for a contact, as far as the policy allows them. A button that
 * is allowed but can't work yet is shown disabled, not hidden.
 */
import { StyleSheet } from "react-native";
import { PressStop } from "@/component/button/PressStop";
import { QuickButton } from "@/component/button/QuickButton";
import { callPhoneNumber } from "@/core/links/callPhoneNumber";
import { openWeChat } from "@/core/links/wxAccount";
import type { ContactView } from "../contactView";

export function QuickButtons({ view: { policy, detail, friend } }: { view: ContactView }) {
  // The default turns a missing number into an empty one, which disables the call button.
  const { wxAccount, mobile = "" } = friend;
  return (
    <PressStop style={styles.buttons}>
      {policy.allowWxAccountAction && (
        <QuickButton kind="wechat" disabled={!detail} onPress={() => openWeChat(wxAccount)} />
      )}
      {policy.allowPhoneAction && (
        <QuickButton kind="call" disabled={!mobile} onPress={() => callPhoneNumber(mobile)} />
      )}
    </PressStop>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: "row" } });
