/*
 * Draws the list of assistants and opens the chat with the one that is pressed. The entries come
 * from the constant `ASSISTANTS`, so there is nothing to load and no state here. The whole entry
 * travels as the `data` param of the route, from which the chat screen takes its title, subtitle
 * and page type.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { RefreshListView } from "@/component/list/RefreshListView";
import { Text } from "@/component/Text";
import { GradientContainer } from "@/component/tab/GradientContainer";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import type { ScreenProps } from "@/core/navigation/routeTable";
import { AiIcon } from "./AiIcon";
import { ASSISTANTS, type AssistantEntry } from "./pageTypes";

/** Lists the assistants. A chat that is already open switches to the chosen one. */
export function AIChatScreen({ navigation }: ScreenProps<"AIChatScreen">) {
  // Labels serve as list keys, so two assistants can't have the same one. The wrapper around the
  // list takes the height that the header leaves.
  return (
    <GradientContainer>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem="对话"
        backgroundColor="transparent"
      />
      <View style={styles.list}>
        <RefreshListView
          data={ASSISTANTS}
          keyExtractor={({ label }) => label}
          renderItem={drawEntry}
          showsVerticalScrollIndicator={false}
        />
      </View>
    </GradientContainer>
  );
}

/**
 * Stands outside the component, so the list gets the same `renderItem` on each render and needn't
 * redraw rows for a new function. The row is announced as one button with label and description
 * together, because the icon says nothing about the assistant.
 */
const drawEntry = ({ item }: { item: AssistantEntry }) => (
  <Pressable
    role="button"
    aria-label={`${item.label}，${item.desc}`}
    style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    onPress={() => NavigationService.navigate("AIAssistantMain", { data: item })}
  >
    <View style={[styles.disc, { backgroundColor: item.bgColor }]}>
      <AiIcon name="bubble" color="#fff" />
    </View>
    <View>
      <Text style={styles.label}>{item.label}</Text>
      <Text style={styles.desc}>{item.desc}</Text>
    </View>
  </Pressable>
);

/**
 * The disc's radius is half its side of 44, which makes it a circle.
 */
const styles = StyleSheet.create({
  list: { flex: 1, paddingBottom: 70 },
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    marginTop: 10,
    marginHorizontal: 16,
    padding: 14,
    borderRadius: theme.radius.l,
    backgroundColor: theme.color.surface,
  },
  pressed: { opacity: 0.7 },
  disc: { width: 44, height: 44, borderRadius: 22, alignItems: "center", justifyContent: "center" },
  label: { fontSize: 16, color: theme.color.text },
  desc: { marginTop: 2, fontSize: 12, color: theme.color.textSecondary },
});
