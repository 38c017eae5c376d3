import { useNavigation } from "@react-navigation/native";
import { StyleSheet, View } from "react-native";
import { NavigationHeader } from "@/component/Header";
import { EmptyView } from "@/component/list/EmptyView";

/** Stands under a route's name until its feature is there. */
export function UpcomingScreen() {
  return (
    <View style={styles.screen}>
      <NavigationHeader navigation={useNavigation()} />
      <EmptyView desc="暂无内容" />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
