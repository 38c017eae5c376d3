/*
 * Draws the card that leads a manager to the customers of departed staff. A count of 0 hides it,
 * and as ManagerStore starts with 0, the card stays hidden until a first count arrives.
 */
import { Pressable, StyleSheet, View } from "react-native";
import { CommentBtn } from "@/component/button/CommentBtn";
import { CardBox } from "@/component/card/CardBox";
import { CardTitle } from "@/component/card/CardTitle";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { NavigationService } from "@/core/navigation/NavigationService";
import { cardStyles } from "../cardStyles";

/**
 * Shared by the statement and the button, so both lead to the same list.
 */
const openList = () => NavigationService.navigate("ResignationListScreen");

/** Shows how many staff have left whose customers still have to be reassigned. */
export const ResignationCard = ({ staffNum }: { staffNum: number }) => (
  <CardBox visible={staffNum !== 0}>
    <CardTitle title="离职继承" />
    <View style={cardStyles.line}>
      <Pressable
        role="button"
        style={({ pressed }) => [cardStyles.line, styles.waiting, pressed && cardStyles.pressed]}
        onPress={openList}
      >
        <Text numberOfLines={1} style={cardStyles.statement}>{`${staffNum} 个人员待分配`}</Text>
      </Pressable>
      <CommentBtn txt="去分配" onPress={openList} />
    </View>
  </CardBox>
);

/**
 * The statement takes the width that the button leaves, and its minimum height keeps the single
 * line of text easy to hit.
 */
const styles = StyleSheet.create({ waiting: { flex: 1, minHeight: theme.touch } });
