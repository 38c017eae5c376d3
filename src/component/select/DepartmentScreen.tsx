/*
 * Loads the department tree, shows it one level at a time, and hands the tapped department to the
 * caller before going back. `useDepartments` owns the tree and the shown level, while the screen
 * owns the search text. With no text, the list shows the level's nodes, and breadcrumbs and rows
 * replace the level; with text, it shows matches from the whole tree. Choosing a department and
 * "清除" both leave through `choose`.
 */
import { Fragment, useCallback, useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { LatestLoads } from "@/core/async/latest";
import type { DepartmentNode } from "@/core/list/dictionary";
import { colors } from "@/core/look/colors";
import { toast } from "@/core/look/toast";
import { failureText } from "@/core/reading/failureText";
import { fetchDepTree } from "@/session/api/gateway";
import { readDepartments, rowsOf } from "@/session/referenceRows";
import { NavigationHeader } from "../Header";
import { Icon } from "../Icon";
import { EmptyView } from "../list/EmptyView";
import { FlatList } from "../list/FlatList";
import { ScrollView } from "../ScrollView";
import { SearchBar } from "../search/SearchBar";
import { Text } from "../Text";
import { theme } from "../theme";
import { useOwned } from "../useOwned";
import {
  type Crumb,
  levelAt,
  levelBelow,
  levelOf,
  searchTreeByName,
  topLevel,
} from "./departmentTree";

export interface DepartmentRoute {
  /** Gets the chosen department; for "清除", one whose id and name are empty. */
  handleSelectCallback?: (department: DepartmentNode) => void;
  /** Chosen earlier: the screen opens at its level. */
  depId?: DepartmentNode["id"];
}

interface DepartmentScreenProps {
  navigation: { goBack(): void };
  route: { params?: DepartmentRoute };
  /**
   * Has to stay the same function between renders: a new one makes a new `retry`, whose effect
   * loads the tree again.
   */
  loadTree?: () => Promise<DepartmentNode[]>;
}

/**
 * One shared object goes to the callback at each "清除", so a receiver must not change it.
 */
const NO_DEPARTMENT: DepartmentNode = { id: "", depName: "" };

/**
 * Catches nothing itself: a failed request or unreadable answer rejects, and `useDepartments`
 * turns that into the toast and the error view.
 */
async function loadDepartments(): Promise<DepartmentNode[]> {
  return readDepartments(rowsOf(await fetchDepTree()));
}

/** Picks one department, level by level or by its name. */
export function DepartmentScreen({
  navigation,
  route: { params },
  loadTree = loadDepartments,
}: DepartmentScreenProps) {
  const { tree, level, setLevel, emptyAs, retry } = useDepartments(loadTree, params?.depId);
  const [text, setText] = useState("");
  // `SearchBar` passes trimmed text, so typing only spaces still counts as browsing.
  const isBrowsing = text === "";

  const search = (typed: string) => {
    setText(typed);
    // `isBrowsing` is still the value from before this change, so this runs just when a search is
    // cleared: "ab" to "" returns to the top level, while "" to "" keeps the level.
    if (!isBrowsing && typed === "") setLevel(topLevel(tree));
  };
  // A ref changes at once; state would still be false for a second tap that comes before the next
  // render.
  const isLeaving = useRef(false);
  const choose = (department: DepartmentNode) => {
    // A second tap while the screen closes would go back twice.
    if (isLeaving.current) return;
    isLeaving.current = true;
    // Runs before `goBack`, so the caller has the department when its screen returns. Route params
    // aren't checked at run time, and without a function the screen just closes.
    if (typeof params?.handleSelectCallback === "function") params.handleSelectCallback(department);
    navigation.goBack();
  };

  // One list serves both modes. Only browsing offers `onOpen`, because `levelBelow` extends the
  // trail of the shown level, and a match may lie on another branch.
  return (
    <View style={styles.page}>
      <NavigationHeader
        navigation={navigation}
        navigationTitleItem="选择部门"
        navigationRightItem="清除"
        onRightClickHandler={() => choose(NO_DEPARTMENT)}
      />
      <SearchBar
        value={text}
        placeholder="输入部门"
        placeholderTextColor={colors.fontGray}
        inputColor={colors.fontBase}
        style={styles.search}
        onChangeText={search}
      />
      {isBrowsing && (
        <DepartmentBreadcrumbs
          items={level.trail}
          onItemPress={(_, index) => setLevel(levelAt(tree, level, index))}
        />
      )}
      <FlatList
        data={isBrowsing ? level.nodes : searchTreeByName(tree, text)}
        keyExtractor={({ id }) => String(id)}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={emptyAs === "ERROR" && styles.failed}
        ListEmptyComponent={
          <EmptyView
            emptyViewType={emptyAs}
            containReload={emptyAs === "ERROR"}
            onReloadHandler={retry}
          />
        }
        renderItem={({ item }) => (
          <Department
            department={item}
            onOpen={
              isBrowsing && item.childList?.length
                ? () => setLevel(levelBelow(level, item))
                : undefined
            }
            onChoose={() => choose(item)}
          />
        )}
      />
    </View>
  );
}

/** The tree, and the level that is shown, at first that of the department chosen earlier. */
function useDepartments(
  loadTree: () => Promise<DepartmentNode[]>,
  depId: DepartmentRoute["depId"],
) {
  const [tree, setTree] = useState<DepartmentNode[]>([]);
  // A level holds nodes of the tree, so it starts from an empty tree and is replaced together with
  // the tree.
  const [level, setLevel] = useState(() => topLevel([]));
  // What the list shows when it has no rows. "NODATA" therefore also follows a successful load
  // with departments, and appears when a search matches none.
  const [emptyAs, setEmptyAs] = useState<"LOADING" | "ERROR" | "NODATA">("LOADING");
  const loads = useOwned(() => new LatestLoads());
  const retry = useCallback(() => {
    const load = loads.begin();
    setEmptyAs("LOADING");
    loadTree()
      .then((loaded) => {
        // A late load changes nothing, here or in the failure branch, so an outdated answer can't
        // replace a newer tree or show its toast.
        if (load.late) return;
        setTree(loaded);
        // Uses `loaded`, since `tree` still holds the old value in this closure. A reload opens at
        // the level of `depId` again, not where the user was.
        setLevel(levelOf(loaded, depId));
        setEmptyAs("NODATA");
      })
      .catch((error) => {
        // As the last link of the chain, this also receives errors thrown in the handler above,
        // such as from `levelOf`.
        if (load.late) return;
        toast.show(failureText(error, "获取部门失败"));
        setEmptyAs("ERROR");
      });
  }, [loads, loadTree, depId]);
  // `retry` can be the effect itself because it returns nothing, which React would take for a
  // cleanup. It runs on mount and when `loadTree` or `depId` changes.
  useEffect(retry, [retry]);
  return { tree, level, setLevel, emptyAs, retry };
}

interface DepartmentProps {
  department: DepartmentNode;
  /**
   * If undefined, the row has no button for sub-departments.
   */
  onOpen: (() => void) | undefined;
  onChoose: () => void;
}

function Department({ department: { depName }, onOpen, onChoose }: DepartmentProps) {
  return (
    <View style={styles.row}>
      <Text numberOfLines={1} style={styles.name}>
        {depName}
      </Text>
      {onOpen && <RowButton text="选择子部门" label={`${depName}，选择子部门`} onPress={onOpen} />}
      <RowButton primary text="选择本部门" label={`${depName}，选择本部门`} onPress={onChoose} />
    </View>
  );
}

/**
 * The visible text is the same in each row, so `label` adds the department's name for screen
 * readers.
 */
function RowButton(props: { text: string; label: string; primary?: boolean; onPress(): void }) {
  return (
    <Pressable role="button" aria-label={props.label} style={styles.button} onPress={props.onPress}>
      <Text style={[styles.buttonText, props.primary && styles.primary]}>{props.text}</Text>
    </Pressable>
  );
}

interface BreadcrumbProps {
  items: Crumb[];
  onItemPress: (crumb: Crumb, index: number) => void;
}

/** The way down to the level that is shown; the last crumb is that level. */
export function DepartmentBreadcrumbs({ items, onItemPress }: BreadcrumbProps) {
  // A deeper level widens the content, and the handler then scrolls to the end to keep the current
  // crumb visible. The jump isn't animated.
  const trail = useRef<ScrollView>(null);
  return (
    <View style={styles.trail}>
      <ScrollView
        ref={trail}
        horizontal
        showsHorizontalScrollIndicator={false}
        onContentSizeChange={() => trail.current?.scrollToEnd({ animated: false })}
      >
        {items.map((crumb, index) => {
          // With three crumbs, 0 and 1 lead back up and 2 is grey and disabled, as its level is
          // already shown. A single crumb is the last one and has no arrow.
          const isLast = index === items.length - 1;
          return (
            <Fragment key={crumb.value}>
              {index > 0 && <Icon name="right" size={12} style={styles.arrow} />}
              <Pressable
                role="button"
                disabled={isLast}
                style={styles.crumb}
                onPress={() => onItemPress(crumb, index)}
              >
                <Text style={[styles.crumbText, isLast && styles.lastCrumb]}>{crumb.label}</Text>
              </Pressable>
            </Fragment>
          );
        })}
      </ScrollView>
    </View>
  );
}

/**
 * Buttons and crumbs are 44 high for easy tapping; the row's minimum of 50 and the trail's height
 * of 44 have to leave room for them.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bgWhite },
  /** The error view has its button at its lower end, and needs the whole height. */
  failed: { flexGrow: 1 },
  search: { marginVertical: 8, backgroundColor: colors.bgF7 },
  trail: {
    height: 44,
    paddingHorizontal: theme.space.m,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  crumb: { height: 44, minWidth: 44, alignItems: "center", justifyContent: "center" },
  crumbText: { fontSize: theme.font.body, color: theme.color.accent },
  lastCrumb: { color: colors.fontGray },
  arrow: { marginHorizontal: 6, alignSelf: "center" },
  row: {
    minHeight: 50,
    flexDirection: "row",
    alignItems: "center",
    paddingLeft: theme.space.l,
    paddingRight: theme.space.s,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: theme.color.line,
  },
  name: { flex: 1, fontSize: theme.font.body, color: colors.fontBase },
  button: { height: 44, justifyContent: "center", paddingHorizontal: theme.space.s },
  buttonText: { fontSize: theme.font.subhead, color: theme.color.textSecondary },
  primary: { color: theme.color.accent },
});
