import { useCallback, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { asText } from "@/core/reading/answer";
import { NavigationHeader } from "../Header";
import { EmptyView } from "../list/EmptyView";
import { Text } from "../Text";
import { theme } from "../theme";
import { OptionPage } from "./OptionPage";
import type { FilterOption, OptionValue } from "./option";
import type { Grouping } from "./sections";

/** A dictionary value; `selected` marks it. The records belong to the caller. */
export type DictOption = FilterOption & { selected?: boolean };

export interface DictDataSelectRoute {
  dataSource: DictOption[];
  /** "cityId" and "industryId" show a grid in sections, any other key a list. */
  itemKey: string;
  title?: string;
  isMulti?: boolean;
  /** Gets the value and name, joined by "," if there are several, and has to close the picker. */
  onConfirm(key: string, value: OptionValue, name: string): void;
}

interface DictDataSelectViewProps {
  navigation: { goBack(): void };
  route: { params?: Partial<DictDataSelectRoute> };
}

/** A list with more values than this can be searched. */
const LONG_LIST = 15;
const SEARCH = { placeholder: "输入内容搜索", delay: 500 };

const GROUPING: Record<string, Grouping> = { cityId: "letter", industryId: "industry" };

/** Picks one or several values from a dictionary that the caller passes in full. */
export function DictDataSelectView({ navigation, route }: DictDataSelectViewProps) {
  const { dataSource, itemKey = "", title, isMulti, onConfirm } = route.params ?? {};
  const isUsable = Array.isArray(dataSource) && typeof onConfirm === "function";

  const confirmMarked = () => {
    const marked = dataSource?.filter(({ selected }) => selected) ?? [];
    const joined = (field: "codeValue" | "codeName") => marked.map((one) => one[field]).join(",");
    onConfirm?.(itemKey, joined("codeValue"), joined("codeName"));
  };
  return (
    <View style={styles.page}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem={isUsable ? asText(title) : undefined}
        navigationRightItems={
          isUsable && isMulti ? [<ConfirmButton key="confirm" onPress={confirmMarked} />] : []
        }
      />
      {isUsable ? (
        <Values {...{ dataSource, itemKey, isMulti, onConfirm }} />
      ) : (
        <EmptyView emptyViewType="ERROR" />
      )}
    </View>
  );
}

type ValuesProps = Pick<DictDataSelectRoute, "dataSource" | "itemKey" | "onConfirm"> & {
  isMulti: boolean | undefined;
};

function Values({ dataSource, itemKey, isMulti, onConfirm }: ValuesProps) {
  const [marks, setMarks] = useState(0);
  const grouping = GROUPING[itemKey];

  // biome-ignore lint/correctness/useExhaustiveDependencies: the marks are on the caller's records
  const isChosen = useCallback(
    (option: DictOption) => Boolean((isMulti || grouping) && option.selected),
    [isMulti, grouping, marks],
  );
  const pick = useCallback(
    (option: DictOption) => {
      option.selected = !option.selected;
      setMarks((count) => count + 1);
      if (!isMulti) onConfirm(itemKey, option.codeValue, option.codeName);
    },
    [isMulti, itemKey, onConfirm],
  );
  return (
    <OptionPage
      options={dataSource}
      grid={grouping !== undefined}
      grouping={grouping}
      isChosen={isChosen}
      isMulti={isMulti}
      onPick={pick}
      search={dataSource.length > LONG_LIST ? SEARCH : undefined}
    />
  );
}

function ConfirmButton({ onPress }: { onPress(): void }) {
  return (
    <Pressable role="button" style={styles.confirm} onPress={onPress}>
      <Text style={styles.confirmText}>确定</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bgWhite },
  confirm: { height: 44, minWidth: 44, justifyContent: "center", paddingHorizontal: theme.space.m },
  confirmText: { fontSize: theme.font.base, color: theme.color.accent },
});
