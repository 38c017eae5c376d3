/*
 * Draws a filter panel that slides in from the right and shows one option page at a time over its
 * list of items. The state sits in a single `SlideFilterPanel`, created with the component and
 * disposed of with it. The parent opens the panel through the ref; `Pages` then redraws from the
 * panel's observable state and sends taps back to its methods. Confirming also goes through the
 * panel, which receives the function that closes the popup.
 */
import { observer } from "mobx-react-lite";
import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { Button } from "../button/Button";
import { LinearGradientButton } from "../button/LinearGradientButton";
import { outOfReach } from "../overlay/outOfReach";
import { Popup, type PopupHandle, PopupType } from "../overlay/Popup";
import { useBackStep } from "../overlay/useBackStep";
import { ScrollView } from "../ScrollView";
import { Text } from "../Text";
import { FilterItemRow } from "./FilterItemRow";
import { PANEL_WIDTH } from "./gridLayout";
import { SlideFilterChild } from "./SlideFilterChild";
import { type PanelOwner, SlideFilterPanel } from "./SlideFilterPanel";
import type { SlideFilterItem } from "./types";

export interface SlideFilterHandle {
  show(): void;
}

/**
 * Every prop except the three below reaches the panel as its `owner`.
 */
interface SlideFilterViewComponentProps extends PanelOwner {
  dataSource: SlideFilterItem[];
  ref?: Ref<SlideFilterHandle>;
  onDismiss?: (() => void) | undefined;
}

/** The filter panel at the right edge: all items on one page, and an option page for long lists. */
export function SlideFilterViewComponent({
  dataSource,
  ref,
  onDismiss,
  ...owner
}: SlideFilterViewComponentProps) {
  const popup = useRef<PopupHandle>(null);
  // The initializer runs only on mount, so a later `dataSource` prop is ignored. To show other
  // items, the parent has to mount the component anew, for example with another `key`.
  const [panel] = useState(() => new SlideFilterPanel(dataSource, owner));
  // Has no dependency list on purpose: after each render the panel gets the newest callbacks,
  // while its own state is kept.
  useLayoutEffect(() => {
    panel.owner = owner;
  });
  // The method itself is returned as the cleanup, so React calls it without a receiver; `dispose`
  // has to stay bound.
  useEffect(() => panel.dispose, [panel]);
  // Opening the popup is handed over as a callback, which leaves the moment of opening to the
  // panel.
  useImperativeHandle(ref, () => ({ show: () => panel.show(() => popup.current?.show()) }), [
    panel,
  ]);

  return (
    <Popup
      ref={popup}
      popupType={PopupType.RIGHT}
      width={PANEL_WIDTH}
      contentBackgroundColor={colors.bgWhite}
      onDismiss={() => {
        panel.leaveSearch();
        onDismiss?.();
      }}
    >
      <Pages
        panel={panel}
        onConfirm={() => panel.confirm((done) => popup.current?.dismiss(done))}
      />
    </Popup>
  );
}

/**
 * Being an observer, it redraws on changes of the panel's state without a render of the popup
 * around it.
 */
const Pages = observer(({ panel, onConfirm }: PagesProps) => {
  const { item } = panel;
  useBackStep(panel.last, panel.backParent);
  return (
    <View style={styles.panel}>
      {/* Stays mounted under the option page, to keep its scroll position. */}
      <View style={styles.panel} {...outOfReach(panel.last)}>
        <ItemList panel={panel} onConfirm={onConfirm} />
      </View>
      {panel.last && item && (
        <View style={styles.optionPage}>
          <SlideFilterChild
            item={item}
            items={item.datas ?? NO_OPTIONS}
            refreshState={panel.refreshState}
            onHeaderRefresh={panel.onHeaderRefresh}
            setFilterText={panel.setFilterText}
            itemSelectedHandler={panel.pick}
            backParent={panel.backParent}
          />
        </View>
      )}
      {panel.toastText !== "" && (
        <View style={styles.toastLayer}>
          <Text role="status" style={styles.toast}>
            {panel.toastText}
          </Text>
        </View>
      )}
    </View>
  );
});

interface PagesProps {
  panel: SlideFilterPanel;
  onConfirm: () => void;
}

/**
 * Each `item.key` is also the React key of its row, so keys must be unique within a panel.
 */
const ItemList = ({ panel, onConfirm }: PagesProps) => (
  <>
    <ScrollView style={styles.items}>
      {panel.dataSource.map((item) => (
        <View key={item.key} style={styles.item}>
          <FilterItemRow item={item} panel={panel} />
        </View>
      ))}
    </ScrollView>
    <View style={styles.footer}>
      <Button look="outlined" text="重置" style={styles.reset} onPress={panel.reset} />
      <LinearGradientButton style={styles.confirm} onPress={onConfirm} />
    </View>
  </>
);

/**
 * One shared array, so that an item without options gets the same `items` prop on every render
 * instead of a new empty list.
 */
const NO_OPTIONS: never[] = [];

/**
 * The toast layer lets touches through to the page below. Its bottom padding of 80 lifts the
 * centred toast by 40.
 */
const styles = StyleSheet.create({
  panel: { flex: 1 },
  optionPage: { ...StyleSheet.absoluteFill, backgroundColor: colors.bgWhite },
  items: { flex: 1 },
  item: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.borderE },
  footer: {
    height: 44,
    marginVertical: 8,
    paddingHorizontal: 15,
    flexDirection: "row",
    alignItems: "center",
    gap: 30,
  },
  reset: { width: 90, minHeight: 40 },
  confirm: { flex: 1, minHeight: 40 },
  toastLayer: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    paddingBottom: 80,
    pointerEvents: "none",
  },
  toast: {
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderRadius: 6,
    overflow: "hidden",
    fontSize: 12,
    color: colors.bgWhite,
    backgroundColor: "rgba(0, 0, 0, .6)",
  },
});
