import { observer } from "mobx-react-lite";
import { useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, View } from "react-native";
import { useInsets } from "@/component/insets";
import { BottomModal } from "@/component/overlay/BottomModal";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { AccountSwitch } from "./AccountSwitch";

/**
 * Small and pale, so that only the presenter finds it; a long press shows the demo accounts. It
 * blocks presses on what lies under it, which on every screen is at most a button's edge.
 */
export const DemoAccountSwitcher = observer(() => {
  const [accountSwitch] = useState(() => new AccountSwitch());
  const { right } = useInsets();
  return (
    <>
      <Pressable
        style={[styles.hotspot, { right }]}
        role="button"
        aria-label="切换演示账号"
        delayLongPress={600}
        onLongPress={accountSwitch.open}
      >
        <Text style={styles.sign}>切</Text>
      </Pressable>
      <BottomModal
        visible={accountSwitch.visible}
        title="切换演示账号"
        onClose={accountSwitch.close}
      >
        <Accounts accountSwitch={accountSwitch} />
      </BottomModal>
    </>
  );
});

const Accounts = observer(({ accountSwitch }: { accountSwitch: AccountSwitch }) => {
  const { accounts, loading, switching } = accountSwitch;
  if (loading) {
    return (
      <ActivityIndicator
        style={styles.state}
        color={theme.color.accent}
        accessibilityLabel="加载中"
      />
    );
  }
  if (accounts.length === 0) return <Text style={styles.state}>未获取到演示账号</Text>;
  return (
    <View>
      {accounts.map((account) => (
        <Pressable
          key={account.mobile}
          style={({ pressed }) => [styles.row, (pressed || switching) && styles.dimmed]}
          role="button"
          disabled={switching}
          onPress={() => accountSwitch.choose(account)}
        >
          <Text style={styles.name} numberOfLines={1}>
            {account.name}
          </Text>
          <Text style={styles.mobile}>{account.mobile}</Text>
        </Pressable>
      ))}
    </View>
  );
});

const styles = StyleSheet.create({
  hotspot: {
    position: "absolute",
    bottom: 180,
    zIndex: 1,
    width: 14,
    height: 56,
    alignItems: "center",
    justifyContent: "center",
    borderTopLeftRadius: 7,
    borderBottomLeftRadius: 7,
    backgroundColor: "#7F7F7F1A",
  },
  sign: { fontSize: 10, lineHeight: 14, color: "#7F7F7F80" },
  state: {
    paddingVertical: 32,
    fontSize: theme.font.body,
    textAlign: "center",
    color: theme.color.textHint,
  },
  row: {
    minHeight: 52,
    flexDirection: "row",
    alignItems: "center",
    gap: theme.space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  dimmed: { opacity: 0.5 },
  name: { flex: 1, fontSize: theme.font.base, color: theme.color.text },
  mobile: { fontSize: theme.font.body, color: theme.color.textHint },
});
