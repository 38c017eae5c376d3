import { cloneElement, lazy, type ReactElement, Suspense, useRef, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { Popup, type PopupHandle, PopupType } from "../../overlay/Popup";
import { TabsView } from "../../tab/TabsView";
import { theme } from "../../theme";
import { PanelHeader } from "../wheel/PanelHeader";
import { DateWheel } from "./DateWheel";
import { withinRange } from "./dateParts";

const LunarWheel = lazy(() => import("./LunarWheel"));

const TABS = [
  { key: "gregorian", item: { title: "阳历" } },
  { key: "lunar", item: { title: "农历" } },
];

/** New year of the first lunar year on offer. */
const EARLIEST = new Date(1900, 0, 31);
const LATEST = new Date(2031, 1, 1, 23, 59);
/** The lunar tab ends here and shows this day for a later one. */
const LAST_LUNAR_DAY = new Date(2031, 0, 22);

interface PanelProps {
  title?: string;
  /** The date to start from; by default today. */
  value?: Date | undefined;
  mode?: "date" | "time";
  minDate?: Date;
  maxDate?: Date;
  /** Shows "清除" instead of "取消"; it reports "". */
  showClear?: boolean;
  /** Offers the lunar tab. */
  containLunar?: boolean;
  defaultType?: "gregorian" | "lunar";
  onChange?: (date: Date, lunarText?: string) => void;
}

interface DatePickerProps extends PanelProps {
  /** The element that opens the chooser: it gets an `onClick` to call when pressed. */
  children: ReactElement<{ onClick?: () => void }>;
  /** The lunar text comes from the lunar tab only. */
  onOk?: (date: Date | "", lunarText?: string) => void;
  onDismiss?: () => void;
}

/** A date chooser behind any element that can be pressed. */
export function DatePicker({ children, onOk, onDismiss, ...panel }: DatePickerProps) {
  const popup = useRef<PopupHandle>(null);
  const { width } = useWindowDimensions();
  const close = (then?: () => void) => popup.current?.dismiss(then);
  return (
    <>
      {cloneElement(children, { onClick: () => popup.current?.show() })}
      <Popup
        ref={popup}
        popupType={PopupType.BOTTOM}
        width={width}
        height={300}
        contentBackgroundColor={theme.color.surface}
      >
        <DatePanel
          {...panel}
          onClear={() => close(() => onOk?.(""))}
          onCancel={() => close(onDismiss)}
          onOk={(date, lunarText) => close(() => onOk?.(date, lunarText))}
        />
      </Popup>
    </>
  );
}

interface DatePanelProps extends PanelProps {
  onClear: () => void;
  onCancel: () => void;
  onOk: (date: Date, lunarText?: string) => void;
}

/** Mounted only while the chooser is open, so that each opening starts from the value again. */
function DatePanel(props: DatePanelProps) {
  const { mode = "date", minDate = EARLIEST, maxDate = LATEST, onChange } = props;
  const [date, setDate] = useState(() => withinRange(props.value ?? new Date(), minDate, maxDate));
  const [tab, setTab] = useState(props.defaultType ?? "gregorian");
  const isLunar = tab !== "gregorian";

  const change = (next: Date, lunarText?: string) => {
    setDate(next);
    onChange?.(next, lunarText);
  };
  /** Each tab has its own limits, and a date chosen on the other tab may be outside them. */
  const shown = isLunar
    ? withinRange(date, EARLIEST, LAST_LUNAR_DAY)
    : withinRange(date, minDate, maxDate);
  const confirm = async () => {
    if (!isLunar) return props.onOk(shown);
    const { lunarText } = await import("./lunar");
    props.onOk(shown, lunarText(shown));
  };

  return (
    <View style={styles.panel}>
      <PanelHeader
        left={
          props.showClear
            ? { text: "清除", onPress: props.onClear }
            : { text: "取消", onPress: props.onCancel }
        }
        onOk={confirm}
      >
        {props.containLunar ? (
          <TabsView
            items={TABS}
            activeItemIndex={isLunar ? 1 : 0}
            onTabItemClick={(index) => setTab(index === 1 ? "lunar" : "gregorian")}
          />
        ) : (
          props.title
        )}
      </PanelHeader>
      <View style={styles.wheel}>
        {isLunar ? (
          <Suspense fallback={null}>
            <LunarWheel date={shown} onChange={change} />
          </Suspense>
        ) : (
          <DateWheel date={shown} mode={mode} min={minDate} max={maxDate} onChange={change} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1 },
  wheel: { flex: 1, justifyContent: "center" },
});
